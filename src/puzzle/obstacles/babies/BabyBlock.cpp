/*
 * Draws a baby, plays its states and sounds, and tells BabyBlockManager when it leaves the board.
 * It leaves either by flying to the goal panel or through Remove, and both ways take its type off
 * the manager. The effect helper holds its sprites and their sorting layer, which changes for the
 * flight.
 */
#include "puzzle/obstacles/babies/BabyBlock.h"

#include "core/SortingLayerName.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/obstacles/babies/BabyBlockEffectHelper.h"
#include "puzzle/obstacles/babies/BabyBlockManager.h"
#include "puzzle/stage/StageSheets.h"
#include "sound/SoundManager.h"

COMPONENT(BabyBlock);
// The variable is there for its initialiser, which enters the sheets for this range of block types
// before any stage is loaded.
static const bool loadsBabies = StageSheets::Add("babies", EBlockType::BABY_BLOCK_START, EBlockType::BABY_BLOCK_END);

void BabyBlock::Describe(Fields& field) {
    Block::Describe(field);
    FIELDS(field, _effectHelper);
}

void BabyBlock::InitData(int index, int type) {
    Block::InitData(index, type);
    // ReInit comes through here too, so rotation and sorting layer are put back to their defaults
    // for a block that is used again.
    transform->SetLocalRotation(0);
    _animator->SetRenderer(type);
    _effectHelper->Draw(type);
    _effectHelper->ChangeSortingLayer(SortingLayerName::DEFAULT);
    Animate(EBlockAnimationType::IDLE);
}

void BabyBlock::Clear() {
    Block::Clear();
    _animator->Clear();
}

// Does its own sliding and pushing back, and doesn't call Block::Remove.
void BabyBlock::Remove(const RemovalRecord& /*source*/) {
    Animate(EBlockAnimationType::DISAPPEAR);
    BabyBlockManager::it().RemoveBabyBlockType(Type());
    SlideOnThisAndPushBack(GameConfig::DELAY_SLIDING_BLOCK, GameConfig::DELAY_SLIDING_BLOCK);
}

// Here the manager updates its count for the type, where the other ways out call
// RemoveBabyBlockType.
void BabyBlock::OnOverwrittenByOtherBlockCreation() { BabyBlockManager::it().UpdateBabyBlockCount(Type()); }

void BabyBlock::Animate(int animationType) {
    static const BlockStateNames names("FX1_HVbox_0_");
    // Both directions share the vertical state. The swap has to come before the name is looked up.
    if (animationType == EBlockAnimationType::CUTION_HORIZONTAL) animationType = EBlockAnimationType::CUTION_VERTICAL;
    // A jump has a sound only; the animation that is running goes on.
    if (animationType == EBlockAnimationType::JUMP) SoundManager::Instance().PlaySFX("Block_Baby_Get");
    else _animator->Animate(names[animationType]);
}

// On its way to the goal panel it passes in front of the displays

void BabyBlock::OnStartToFlyToUI() { _effectHelper->ChangeSortingLayer(SortingLayerName::EFFECT); }

void BabyBlock::OnArrivedAtUI() {
    Block::OnArrivedAtUI();
    SoundManager::Instance().PlaySFX("Mission_Block_Heart");
    BabyBlockManager::it().RemoveBabyBlockType(Type());
}

void BabyBlock::OnSettledOnMissionUI() { _effectHelper->ChangeSortingLayer(SortingLayerName::DEFAULT); }
