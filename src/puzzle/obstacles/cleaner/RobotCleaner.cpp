/*
 * Carries one cleaner block from its cell to the end of a prepared path. Init takes the block and
 * a trail effect, Run lifts the block out of the board and starts Co_Move, and this clears cells
 * step by step until RemoveSelf hands the block over for its explosion. Sliding is stopped in Run
 * and released in Co_WaitAndSlideAgain, so the routines must run to their end for blocks to fall
 * again. Clear is the way out when a run is cut short.
 */
#include "puzzle/obstacles/cleaner/RobotCleaner.h"

#include <utility>

#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/BlockLift.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/blocks/effects/EffectPool.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/obstacles/cleaner/CleanerRemovalInfo.h"
#include "puzzle/obstacles/cleaner/RobotCleanerFactory.h"
#include "sound/SoundManager.h"
#include "stage/items/InGameItemManager.h"

COMPONENT(RobotCleaner);

void RobotCleaner::Init(Ref<Block> target) {
    _targetBlock = target;
    _oldIndex = target->Index();
    _trailEffect = EffectPool::it().GetEffect(EInGameEffect::CLEANER_SHOOTING_TRAIL);
    if (!_trailEffect) return;
    _trailEffect->transform->SetParent(target->transform, Transform::EKeep::LOCAL);
    _trailEffect->transform->SetLocalPosition({});
    _trailEffect->gameObject->SetActive(false);
}

// Both fields are emptied as they are returned. After RemoveSelf the block is no longer held here,
// so a Clear during the final wait doesn't push it to the pool as well.
void RobotCleaner::Clear() {
    _oldIndex = -1;
    EffectPool::it().ReturnPool(std::exchange(_trailEffect, nullptr));
    if (const Ref<Block> block = std::exchange(_targetBlock, nullptr)) {
        block->transform->SetLocalRotation(0);
        InGameObjectPoolManager::it().PushBlock(block, 0);
    }
    StopAllRoutines();
}

// Needs Init first, since it uses the block and its cell. The cell is emptied and its tile removed
// before the block moves, so whoever needs to know that tile must read it before this call.
void RobotCleaner::Run(std::shared_ptr<CleanerRemovalInfo> removalInfo) {
    _targetBlock->Animate(EBlockAnimationType::ROTATE);
    LiftToEffectLayer(*_targetBlock);
    DisplayTrailEffect();
    BlockSlidingManager::it().StopAllBlock(BlockStopper::EStoppedBy::ROBOT_CLEANER);
    LayerManager::it().BlockLayer()->SetNullAt(_oldIndex, _targetBlock, true);
    LayerManager::it().BoardLayer()->RemoveTile(_oldIndex);
    StartRoutine(Co_Move(std::move(removalInfo)));
    SoundManager::Instance().PlaySFX("RobotVacumm_Launch");
}

void RobotCleaner::DisplayTrailEffect() {
    if (!_trailEffect) return;
    _trailEffect->ClearTrails();
    _trailEffect->SetStateName(InGameItemManager::it().RedCleanerActive() ? "FX1_Scavenser_1_Trail1"
                                                                          : "FX1_Scavenser_0_Trail1");
}

Routine RobotCleaner::Co_Move(std::shared_ptr<CleanerRemovalInfo> removalInfo) {
    std::vector<int> removed;
    co_await NextFrame();
    // Each step glides for 0.05 seconds and then clears its cells, so a path of 8 steps takes
    // about 0.4 seconds. The cells are also collected, because the explosion is told what was
    // cleared on the way.
    while (const auto step = removalInfo->GetNext()) {
        Tween::MoveLocal(*_targetBlock->transform, step->pos, STEP_TIME).Ease(EEase::LINEAR);
        co_await Seconds(STEP_TIME);
        FollowBlockToItsCell();
        for (const int cell : step->removingIndice) {
            removed.push_back(cell);
            BlockRemovalManager::it().RemoveByCleaner(cell, _targetBlock, removalInfo);
        }
    }
    RemoveSelf(std::move(removed), removalInfo);
}

void RobotCleaner::FollowBlockToItsCell() {
    const int cell = Coordinate::ToIndex(_targetBlock->transform->LocalPosition());
    // A position without a cell keeps the last one, so that the explosion and the trail still have
    // a place.
    if (cell >= 0) _targetBlock->SetIndex(_oldIndex = cell);
}

void RobotCleaner::RemoveSelf(std::vector<int> removedOnTheWay,
                              const std::shared_ptr<CleanerRemovalInfo>& removalInfo) {
    // The trail is a child of the block. It moves to the block layer before the block is handed
    // over, and stays at the last cell while it dies down.
    if (_trailEffect) {
        _trailEffect->transform->SetParent(LayerManager::it().BlockLayer()->transform, Transform::EKeep::LOCAL);
        _trailEffect->transform->SetLocalPosition(Coordinate::ToBlockPosition(_oldIndex));
        _trailEffect->DeactiveParticleSystem();
    }
    const Ref<Block> cleaner = std::exchange(_targetBlock, nullptr);
    cleaner->transform->SetLocalRotation(0);
    BlockRemovalManager::it().RemoveArrivedRobotCleaner(cleaner, _oldIndex, std::move(removedOnTheWay), removalInfo);
    StartRoutine(Co_WaitAndSlideAgain());
}

Routine RobotCleaner::Co_WaitAndSlideAgain() {
    co_await Seconds(DELAY_SLIDING);
    // The board is looked at before the stopped blocks are released. The push comes last, because
    // this routine belongs to the runner that it gives back.
    BlockStableJudgeManager::it().Look();
    BlockSlidingManager::it().SlideAllStoppedBlock(BlockStopper::EStoppedBy::ROBOT_CLEANER);
    RobotCleanerFactory::it().Push(this);
}
