/*
 * Keeps a list that ties each child cell to its parent's cell, and makes and places the blocks
 * that fill those cells. CreateChildBlock enters a cell as not yet created; PlaceChild puts the
 * block into the layer and then marks the entry, and between the two the cell counts as creating.
 * CanCover and WaitRequired only read the state of the board. An entry stays until
 * RemoveChildIndex or Clear drops it.
 */
#include "puzzle/blocks/ChildBlockManager.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/Single.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/EmptyChildBlock.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockSlider.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/cycle/BlockSwapManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"

ChildBlockManager& ChildBlockManager::it() { return Single<ChildBlockManager>(); }

std::vector<Ref<EmptyChildBlock>> ChildBlockManager::CreateChildBlocks(int parentIndex,
                                                                       const std::vector<int>& childIndice,
                                                                       int parentType, int type) {
    // Cells that get no child are left out, so the result can be shorter than childIndice and its
    // places need not match.
    std::vector<Ref<EmptyChildBlock>> children;
    for (int index : childIndice)
        if (const auto child = CreateChildBlock(parentIndex, index, parentType, type)) children.push_back(child);
    return children;
}

Ref<EmptyChildBlock> ChildBlockManager::CreateChildBlock(int parentIndex, int childIndex, int parentType, int type) {
    if (!IndexUtil::IsCell(childIndex)) return nullptr;
    const Ref<EmptyChildBlock> child = AddChildBlock(childIndex);
    if (!child) return nullptr;
    child->SetType(type);
    child->SetParetBlockIndex(parentIndex, parentType);

    // One entry per cell, since Find stops at the first. A known cell only changes its parent and
    // keeps its flag: {12, 10, true} asked for with parent 20 becomes {12, 20, true}.
    const auto known = std::ranges::find(_children, childIndex, &Child::index);
    if (known == _children.end()) _children.push_back({childIndex, parentIndex, false});
    else known->parentIndex = parentIndex;
    return child;
}

// A cell whose child is already there keeps it.
Ref<EmptyChildBlock> ChildBlockManager::AddChildBlock(int index) {
    if (IsIndexChildCreated(index)) {
        Log::Warning("ChildBlockManager::AddChildBlock() - Another child is already exist");
        // The list may say created while the layer holds another kind of block there; then the
        // cast gives nothing and a new child comes from the pool.
        if (const auto child = Cast<EmptyChildBlock>(LayerManager::it().BlockLayer()->GetBlockAt(index))) return child;
    }
    return Cast<EmptyChildBlock>(InGameObjectPoolManager::it().GetBlockAt(index, EBlockType::EMPTY_BLOCK));
}

// A block that is being removed goes to its pool by itself.
void ChildBlockManager::PlaceChild(EmptyChildBlock& child) {
    BlockLayer& blocks = *LayerManager::it().BlockLayer();
    const int cell = child.Index();
    const Ref<Block> old = blocks.GetBlockAtOrMovingTo(cell);
    // The child itself may already stand in the cell, and must not go to the pool just before it
    // is placed.
    if (old && old != &child && !old->IsRemoving()) InGameObjectPoolManager::it().PushBlock(old, 0);
    blocks.SetNullAt(cell, nullptr, true);
    blocks.SetBlockAt(cell, &child);
    // Marked last, so that the cell isn't reported as created before the layer has the child.
    OnChildCreated(cell);
}

// A cell without an entry is passed over; nothing is added for it.
void ChildBlockManager::OnChildCreated(int index) {
    const auto child = std::ranges::find(_children, index, &Child::index);
    if (child != _children.end()) child->isCreated = true;
}

// Drops only the entry; the block in the layer is not touched.
void ChildBlockManager::RemoveChildIndex(int index) {
    std::erase_if(_children, [index](const Child& child) { return child.index == index; });
}

void ChildBlockManager::Clear() { _children.clear(); }

// The pointer leads into _children, so use it before anything is added to or erased from the list.
const ChildBlockManager::Child* ChildBlockManager::Find(int index) const {
    const auto child = std::ranges::find(_children, index, &Child::index);
    return child == _children.end() ? nullptr : &*child;
}

int ChildBlockManager::GetParentBlockIndex(int index) const {
    const Child* child = Find(index);
    return child ? child->parentIndex : -1;
}

int ChildBlockManager::GetWholeAt(int index) const {
    // A child's cell matches by index, the parent's own by parentIndex: with parent 10 and
    // children 11 and 20, asking for 10, 11 or 20 gives 10.
    const auto child = std::ranges::find_if(
        _children, [index](const Child& child) { return child.index == index || child.parentIndex == index; });
    return child == _children.end() ? -1 : child->parentIndex;
}

// Not the opposite of IsIndexChildCreated: for a cell without an entry both are false.
bool ChildBlockManager::IsIndexCreatingChild(int index) const {
    const Child* child = Find(index);
    return child && !child->isCreated;
}

bool ChildBlockManager::IsIndexChildCreated(int index) const {
    const Child* child = Find(index);
    return child && child->isCreated;
}

bool ChildBlockManager::CanCover(int index) {
    const Ref<Block> block = LayerManager::it().BlockLayer()->GetBlockAtOrMovingTo(index);
    // An empty cell, or one whose block is being removed, passes here but must still be unlocked
    // and stable.
    if (block && !block->IsRemoving() && !EBlockTypeUtil::IsRemovableByChildBlock(block->Type())) return false;
    return !LayerManager::it().ObstacleLayer()->HasLockingBlockObstacleAt(index) &&
           BlockStableJudgeManager::it().IsStableAt(index);
}

bool ChildBlockManager::WaitRequired(int index) const {
    // A stop of all sliding makes every cell wait, even an empty one; a swap only the cells it
    // involves.
    if (BlockSlidingManager::it().IsAllStopped() || BlockSwapManager::it().IsSwappingBlock(index)) return true;
    const Ref<Block> block = LayerManager::it().BlockLayer()->GetBlockAtOrMovingTo(index);
    if (!block) return false;
    return block->IsCreatingSpecial() || (block->BlockSlider() && block->BlockSlider()->StopRequired());
}

bool ChildBlockManager::WaitRequired(const std::vector<int>& crossIndice) const {
    // Asked here as well as for each cell, so that an empty list waits too while all is stopped.
    return BlockSlidingManager::it().IsAllStopped() ||
           std::ranges::any_of(crossIndice, [this](int index) { return WaitRequired(index); });
}
