/*
 * Keeps one cell of a larger block inactive and remembers the index and type of its parent. Remove
 * sends a hit on to the parent through BlockRemovalManager, slides this cell away alone, or does
 * nothing. Clear drops the link, so SetParetBlockIndex has to be called again before Remove can
 * have an effect.
 */
#include "puzzle/blocks/EmptyChildBlock.h"

#include "engine/objects/ComponentClasses.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalInfo.h"
#include "puzzle/cycle/BlockRemovalManager.h"

COMPONENT(EmptyChildBlock);

void EmptyChildBlock::Init(int index, int type) { InitData(index, type); }
void EmptyChildBlock::ReInit(int index, int type) { InitData(index, type); }

void EmptyChildBlock::InitData(int index, int type) {
    Block::InitData(index, type);
    gameObject->SetActive(false);
}

void EmptyChildBlock::Clear() {
    Block::Clear();
    SetParetBlockIndex(-1, EBlockType::NOT_DEFINED);
}

void EmptyChildBlock::SetParetBlockIndex(int index, int parentType) {
    _parentBlockIndex = index;
    _parentBlockType = parentType;
}

// For an EMPTY_BLOCK a null record means no; other types answer yes even without a record.
bool EmptyChildBlock::IsRemovableNow(const RemovalRecord& source) const {
    return Type() != EBlockType::EMPTY_BLOCK || (source && EBlockRemovalTypeUtil::IsRemovableEmptyBlock(source->type));
}

void EmptyChildBlock::Remove(const RemovalRecord& source) {
    const bool goesWithParent = EBlockTypeUtil::IsChildBlockRemovedByParent(Type()) ||
                                (Type() == EBlockType::EMPTY_BLOCK && IsRemovableNow(source));
    if (!goesWithParent || _parentBlockIndex < 0) return;

    // A hit on a cupcake's cover is one on the cupcake.
    const Ref<Block> parent = LayerManager::it().BlockLayer()->GetBlockAt(_parentBlockIndex);
    if (IsParentRemovableByChild(_parentBlockType) && parent && !parent->IsRemoving()) {
        // The cell stays and loses its removing mark, because the parent takes the hit. If the
        // parent is already being removed, this branch is skipped and the cell slides away itself.
        SetRemoving(false);
        BlockRemovalManager::it().RemoveAt(_parentBlockIndex, EBlockRemovalType::NOT_DEFINED, false);
        return;
    }
    SlideOnThisAndPushBack(0, 0);
}
