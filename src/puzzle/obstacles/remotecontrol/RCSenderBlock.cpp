/*
 * Runs the block whose hits charge a pair. GetAttacked changes nothing itself but asks the
 * controller for the next step, and the controller calls Charge on all blocks of the pair, this
 * one included. Charge plays the step or, at the third, the explosion, after which the count
 * starts again from 0.
 */
#include "puzzle/obstacles/remotecontrol/RCSenderBlock.h"

#include "engine/Log.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/BlockPainter.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"

COMPONENT(RCSenderBlock);

void RCSenderBlock::Describe(Fields& field) {
    Block::Describe(field);
    FIELDS(field, _bodyImage, _gaugeStep);
}

void RCSenderBlock::InitData(int index, int type) {
    Block::InitData(index, type);
    // Kept apart from the type, which SetType later overwrites with the charge. RC_SENDER_1 + 1
    // gives pair 2.
    _blockType = type - EBlockType::RC_SENDER_1 + 1;
    _isCharging = false;
    _currentHitCount = 0;
    BlockPainter::SetRenderer(_bodyImage, type);
    for (size_t step = 0; step < _gaugeStep.size(); ++step)
        BlockPainter::DrawSpriteByName(_gaugeStep[step], Text::Format("blocks_{0}_gauge{1}", type, int(step)));
    _animator->Animate("FX1_RCSender_0_idle1");

    if (RCBlockController* controller = MissionBlockManager::it().RCBlockController()) controller->AddRCBlock(*this);
    else Log::Error(Text::Format("The remote control at {0} is dead: the stage began without any", index));
}

void RCSenderBlock::Clear() {
    Block::Clear();
    _blockType = -1;
    _isCharging = false;
    _currentHitCount = 0;
}

void RCSenderBlock::GetAttacked(const RemovalRecord& /*source*/) {
    RCBlockController* controller = MissionBlockManager::it().RCBlockController();
    // The step asked for is 1 to 3, since a count of 3 exists only while _isCharging is set.
    if (controller && !_isCharging && !InGameController::Instance().Flow()->IsLastpang())
        controller->Charge(_blockType, _currentHitCount + 1, *this);
}

void RCSenderBlock::Charge(int count) {
    if (_isCharging || count == _currentHitCount) return;
    _currentHitCount = count;
    _isCharging = true;
    StartRoutine(IsChargingForShooting() ? Co_DisplayExplodeAnimation() : Co_DisplayIdleAnimation());
}

Routine RCSenderBlock::Co_DisplayIdleAnimation() {
    if (_currentHitCount > 0) {
        _animator->Animate(Text::Format("FX1_RCSender_0_create{0}", _currentHitCount));
        co_await Seconds(DELAY_ANI_CREATE);
    }
    // Counts 0 to 2 give the types RC_SENDER_1 to RC_SENDER_3. A 3 would run past them, so the
    // explosion resets the count before it comes here.
    SetType(EBlockType::RC_SENDER_1 + _currentHitCount);
    _animator->Animate(Text::Format("FX1_RCSender_0_idle{0}", _currentHitCount + 1));
    _isCharging = false;
}

Routine RCSenderBlock::Co_DisplayExplodeAnimation() {
    _animator->Animate("FX1_RCSender_0_explode1");
    SoundManager::Instance().PlaySFX("Shark_Remote");
    co_await Seconds(DELAY_ANI_EXPLODE);
    // At 0 the idle routine skips its create animation and wait, so the sender takes hits again at
    // once.
    _currentHitCount = 0;
    co_await Co_DisplayIdleAnimation();
}
