/*
 * Shows a seal through its animator: idle from the start, and a farewell that slides it away
 * before it returns to the pool. It also has the sea's sheet loaded for stages that contain sea or
 * a seal.
 */
#include "puzzle/obstacles/water/SealBlock.h"

#include "engine/objects/ComponentClasses.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/stage/StageData.h"
#include "puzzle/stage/StageSheets.h"

COMPONENT(SealBlock);
static const bool loadsSea = StageSheets::Add(
    "sea", [](const StageData& stage) { return stage.HasSealSeaTile() || stage.HasBlockByType(EBlockType::SEAL); });

void SealBlock::InitData(int index, int type) {
    Block::InitData(index, type);
    Animate(EBlockAnimationType::IDLE);
}

void SealBlock::Clear() {
    Block::Clear();
    // The picture goes back to the block's origin, so a reused seal does not begin out of place.
    _animator->transform->SetLocalPosition({});
}

void SealBlock::Remove(const RemovalRecord& /*source*/) {
    Animate(EBlockAnimationType::REMOVE);
    SlideOnThisAndPushBack(SECONDS_TO_SLIDE, SECONDS_TO_POOL);
}

void SealBlock::Animate(int animationType) {
    static const BlockStateNames names("FX1_Seal_0_");
    _animator->Animate(names[animationType]);
}
