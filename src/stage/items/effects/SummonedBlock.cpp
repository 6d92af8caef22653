/*
 * Takes a booster's block from its entrance to its blast. Play stores the target cell, lifts the
 * block to the effect layer and starts Co_Arrive, which each subclass writes. That routine moves
 * the block, then calls Land and JoinBoard, in this order. _targetIndex holds the cell until then,
 * and IsArriving reads it.
 */
#include "stage/items/effects/SummonedBlock.h"

#include "core/GameConfig.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/BlockLift.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/stage/StageSheets.h"
#include "sound/SoundManager.h"

// The test ignores the stage's data, so the sheet is wanted whatever the stage holds.
static const bool loadsBoosters = StageSheets::Add("boosters", [](const StageData&) { return true; });

float SummonedBlock::StartX() { return GameConfig::RESOLUTION_WIDTH + GameConfig::BLOCK_WIDTH; }

void SummonedBlock::InitData(int index, int type) {
    Block::InitData(index, type);
    _animator->SetRenderer(type);
    Animate(EBlockAnimationType::IDLE);
}

void SummonedBlock::Clear() {
    Block::Clear();
    _targetIndex = -1;
    // InitData doesn't reset this flag. Left set, it would swallow the IDLE state of the block's
    // next use.
    _isAnimatingExplosion = false;
}

void SummonedBlock::Play(int cell) {
    SetIndex(_targetIndex = cell);
    LiftToEffectLayer(*this);
    gameObject->SetActive(true);
    Animate(EBlockAnimationType::MOVE);
    StartRoutine(Co_Arrive(cell));
}

void SummonedBlock::Land() {
    transform->SetLocalPosition({Coordinate::ToBlockPosition(_targetIndex), 0});
    LayerManager::it().BlockLayer()->RemoveBlockAtWithoutAnimation(_targetIndex, {});
    Animate(EBlockAnimationType::SETTLE);
}

void SummonedBlock::JoinBoard() {
    BlockLayer& blocks = *LayerManager::it().BlockLayer();
    blocks.SetBlockAt(_targetIndex, this);
    transform->SetParent(blocks.transform, Transform::EKeep::LOCAL);
    // Ends the arrival. Land still needs the index, so it has to run before.
    _targetIndex = -1;
}

void SummonedBlock::Remove(const RemovalRecord&) {
    if (_isAnimatingExplosion) return;
    LiftToEffectLayer(*this);
    SlideOnThisAndPushBack(_kind.secondsToSlide, _kind.secondsToPool);
    Animate(EBlockAnimationType::HIT);
    SoundManager::Instance().PlaySFX(_kind.removalSound);
}

// HIT is final: once it plays, the flag holds off later states, and a second Remove, until Clear.
void SummonedBlock::Animate(int animationType) {
    if (_isAnimatingExplosion || EBlockAnimationTypeUtil::IsCutionAnimation(animationType)) return;
    _isAnimatingExplosion = animationType == EBlockAnimationType::HIT;
    _animator->Animate(_kind.statePrefix + std::string(EBlockAnimationTypeUtil::GetLabel(animationType)));
}
