/*
 * Carries a cheese ball from its jump out of a machine to its place on the board, and later to its
 * pop or its flight to the goal panel. During the jump _movingIndex holds the target, and the
 * machine that sent the ball waits on IsFlying before it lets the board fall again. So each way a
 * jump can finish goes through EndJump, which also frees the cell in CheeseBallController. A ball
 * that goes takes the adjoining balls along, and these do the same in turn.
 */
#include "puzzle/obstacles/cheese/CheeseBallBlock.h"

#include "core/SortingLayerName.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLanding.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/BlockLift.h"
#include "puzzle/blocks/effects/BlockEffector.h"
#include "puzzle/board/BoardEffector.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/goals/InGameMissionUI.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "puzzle/obstacles/cheese/CheeseBallController.h"
#include "puzzle/obstacles/machines/InGamePoppingBlockController.h"
#include "sound/SoundManager.h"

COMPONENT(CheeseBallBlock);

void CheeseBallBlock::Describe(Fields& field) {
    Block::Describe(field);
    FIELDS(field, _motions, _renderer, _trail);
}

void CheeseBallBlock::InitData(int index, int type) {
    Block::InitData(index, type);
    _renderer->transform->SetLocalPosition({});
    _renderer->transform->SetLocalScale(1);
    _renderer->SetSortingLayer(SortingLayerName::DEFAULT);
    _motions->Play("CheeseBall_idle1");
}

void CheeseBallBlock::Clear() {
    // A ball cleared in mid-jump must still give its target back, or the controller would go on
    // reporting that cell as unstable.
    EndJump();
    Block::Clear();
    _trail->gameObject->SetActive(false);
}

// Out of the machine

void CheeseBallBlock::Move(int source, int target) {
    // Set before anything else, since IsFlying reads it and EndJump needs it to know which cell to
    // free.
    _movingIndex = target;
    _trail->gameObject->SetActive(true);
    LiftToEffectLayer(*this);
    BlockStableJudgeManager::it().SetAsBusy(target, true, EBlockBusyBy::UNDEFINED);

    const float height = InGamePoppingBlockController::GetRandomJumpHeight(source);
    Tween::Jump(*transform, Coordinate::ToBlockPosition(target), height, 1, FLYING_TIME)
        .Ease(EEase::LINEAR)
        .OnComplete([this, target] { StartRoutine(Co_Land(target)); });
}

// Waits until nothing is moving at the target, then either pops there, if the cell is taken, or
// replaces the block in it. The trail stays 0.4 s longer in both cases.
Routine CheeseBallBlock::Co_Land(int target) {
    while (BlockLanding::Ask(target) == BlockLanding::EAnswer::MOVING) co_await NextFrame();
    BlockStableJudgeManager::it().SetAsBusy(target, false, EBlockBusyBy::UNDEFINED);

    BlockLayer& blocks = *LayerManager::it().BlockLayer();
    if (BlockLanding::Ask(target) == BlockLanding::EAnswer::TAKEN) {
        SetIndex(target);  // where it pops, and takes those along that it touches
        blocks.RemoveBlock(this, nullptr);
        EndJump();
    } else {
        // The block below vanishes without animation or flight, so its type is read and counted
        // for the goal before it is removed.
        const int below = blocks.GetBlockTypeAtOrMovingTo(target);
        if (below > 0 && MissionManager::it().IsMissionItem(below))
            MissionManager::it().UpdateMissionWithoutFlight(below);
        // The ball is put on the board in the callback, and its jump lasts until then. Ending it
        // earlier would let the machine restart the falling before the ball has its cell.
        blocks.RemoveBlockAtWithoutAnimation(target, [this, target] { OnMoved(target); });
    }
    co_await Seconds(TRAIL_REMAIN_TIME);
    _trail->gameObject->SetActive(false);
}

void CheeseBallBlock::OnMoved(int cell) {
    _motions->Play("CheeseBall_settle1");
    InGamePoppingBlockController::PutOnBoard(*this, cell);
    EndJump();
    LayerManager::it().BoardLayer()->Effector()->DisplayTileExplosionEffect(cell);
}

void CheeseBallBlock::EndJump() {
    // Clear also calls this for balls that landed long ago; their index is -1, and nothing is left
    // to free.
    if (!IsFlying()) return;
    if (CheeseBallController* controller = MissionBlockManager::it().CheeseBallController())
        controller->RemoveCreatingList(_movingIndex);
    _movingIndex = -1;
}

// Its end

void CheeseBallBlock::Pop() {
    _motions->Play("CheeseBall_remove1");
    LayerManager::it().BlockLayer()->Effector()->DisplayCheeseBallExplosionParticle(Index());
}

void CheeseBallBlock::Remove(const RemovalRecord& /*source*/) {
    Pop();
    RemoveNeighbours();
    SlideOnThisAndPushBack(REMOVAL_TIME, REMOVAL_TIME);
    SoundManager::Instance().PlaySFX("Cheeseballs_Remove");
}

void CheeseBallBlock::FlyToMissionUI() {
    _trail->gameObject->SetActive(false);
    Pop();
    LiftToEffectLayer(*this);
    StartRoutine(Co_WaitAndFly());
}

// The neighbours go after the 0.05 s delay, together with the start of the flight. The cell is
// released without a push to the pool, as the ball itself is still flying to the panel.
Routine CheeseBallBlock::Co_WaitAndFly() {
    co_await Seconds(FLYING_DELAY_TIME);
    AddTrailEffect(InGameObjectPoolManager::it().GetBlockTrailEffect(), "FX1_blocktrail1");
    AdjustBlockZPosition();
    _renderer->SetSortingLayer(SortingLayerName::EFFECT);
    LayerManager::it().InGameMissionUI()->FlyObject(*this, EBlockTypeUtil::GetDelayMissionUpdateTime(Type(), 0));
    RemoveNeighbours();
    SlideOnThis(GameConfig::DELAY_SLIDING_BLOCK);
    SoundManager::Instance().PlaySFX("Cheeseballs_Remove");
}

void CheeseBallBlock::RemoveNeighbours() const {
    for (const int cell : IndexUtil::GetCross4Indice(Index())) {
        const Ref<Block> block = LayerManager::it().BlockLayer()->GetBlockAtOrMovingTo(cell);
        // Balls already being removed are skipped, or two adjoining balls would keep removing each
        // other. Looking up blocks that are moving to the cell catches a ball still sliding in.
        if (block && block->Type() == EBlockType::CHEESE_BALL && !block->IsRemoving())
            BlockRemovalManager::it().RemoveAt(cell, EBlockRemovalType::REMOVED_BY_CHEESE_BALL);
    }
}
