/*
 * Runs the block that answers a remote control by rising in steps and firing at the third.
 * InitData joins the controller, which later calls Charge with the step to reach. Charge starts
 * the rise for steps 1 and 2, or the shot, which removes blocks along the line and then runs the
 * rise again with the count at 0. The charging flag and the count together tell the controller
 * whether the pair can take a hit.
 */
#include "puzzle/obstacles/remotecontrol/RCReceiverBlock.h"

#include "engine/Log.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/BlockPainter.h"
#include "puzzle/blocks/effects/BlockEffector.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/blocks/effects/EffectPool.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "puzzle/obstacles/remotecontrol/RCSenderBeamEffect.h"
#include "puzzle/stage/StageDataManager.h"
#include "sound/SoundManager.h"

COMPONENT(RCReceiverBlock);

void RCReceiverBlock::Describe(Fields& field) {
    Block::Describe(field);
    FIELDS(field, _winker, _tubeRenderer, _waterRenderer);
}

void RCReceiverBlock::InitData(int index, int type) {
    Block::InitData(index, type);
    const StageData& stage = StageDataManager::it().stageData;
    // Pair numbers start at 1, so RC_RECEIVER_1 + 2 gives 3. This must be set before AddRCBlock,
    // which files the block under it.
    _blockType = type - EBlockType::RC_RECEIVER_1 + 1;
    _isCharging = false;
    _currentHitCount = 0;
    _attackDirection = stage.facilityData.GetDirectionRCReceiver(index);
    BlockPainter::SetRenderer(_tubeRenderer, type);
    _animator->Animate("FX1_RCReceiver_0_idle1");
    SetWinker();

    const bool needsPool = !EBoardTileTypeUtil::IsWaterTypeValue(stage.GetBoardDataAt(index));
    _tubeRenderer->SetVisible(needsPool);
    _waterRenderer->SetVisible(needsPool);

    if (RCBlockController* controller = MissionBlockManager::it().RCBlockController()) controller->AddRCBlock(*this);
    else Log::Error(Text::Format("The receiver at {0} never fires: the stage has no remote control", index));
}

// The arrow's picture points left, so left needs 0 degrees, bottom 90, right 180 and top -90. The
// range check keeps an undefined direction from indexing the table.
void RCReceiverBlock::SetWinker() {
    constexpr float DEGREES_BY_SIDE[] = {-90, 180, 90, 0};
    const bool hasDirection = _attackDirection >= EDirection4::TOP && _attackDirection <= EDirection4::LEFT;
    _winker->Rebind();
    _winker->transform->SetLocalRotation(hasDirection ? DEGREES_BY_SIDE[_attackDirection] : 0);
    if (!hasDirection) _winker->Play("FX1_RCReceiver_Winker_0_idle1");
}

void RCReceiverBlock::Clear() {
    Block::Clear();
    _isCharging = false;
    _currentHitCount = 0;
}

void RCReceiverBlock::Charge(int count) {
    if (_isCharging || count == _currentHitCount) return;
    _currentHitCount = count;
    _isCharging = true;
    // The routine of the last step may still be in its settle wait, as the flag drops before that.
    // Left running, it would play its idle animation over the new one.
    _chargeRoutine.Stop();
    if (!IsChargingForShooting()) SoundManager::Instance().PlaySFX("Shark_Change");
    _chargeRoutine = StartRoutine(IsChargingForShooting() ? Co_DisplayExplodeAnimation() : Co_DisplayCreateAnimation());
}

Routine RCReceiverBlock::Co_DisplayCreateAnimation() {
    // Animation numbers are one ahead of the count: step 1 plays create2 and idle2, and the 0
    // after a shot plays create1 and idle1.
    _animator->Animate(Text::Format("FX1_RCReceiver_0_create{0}", _currentHitCount + 1));
    StartRoutine(Co_DisplayWaterSplashEffect());
    co_await Seconds(RISE_TIME);
    _isCharging = false;
    co_await Seconds(SETTLE_TIME);
    _animator->Animate(Text::Format("FX1_RCReceiver_0_idle{0}", _currentHitCount + 1));
}

Routine RCReceiverBlock::Co_DisplayWaterSplashEffect() {
    if (_currentHitCount == 1) co_await Seconds(DELAY_FIRST_SPLASH);
    EffectPool::it().Play(EInGameEffect::BOARD_SEA_SPREAD, *LayerManager::it().EffectLayer()->transform,
                          Coordinate::ToBlockPosition(Index()), "FX1_seafx1");
}

Routine RCReceiverBlock::Co_DisplayExplodeAnimation() {
    BlockEffector& effector = *LayerManager::it().BlockLayer()->Effector();
    // The longest beam takes this time, 0.4 s, so the final rise does not start before the beams
    // are in.
    co_await Seconds(RCSenderBeamEffect::MAX_MOVING_TIME);
    _animator->Animate("FX1_RCReceiver_0_create4");
    effector.DisplayBlockSettleEffect(Coordinate::ToBlockPosition(Index()));
    co_await Seconds(RISE_TIME);

    _animator->Animate("FX1_RCReceiver_0_explode1");
    SoundManager::Instance().PlaySFX("Shark_Shot");
    if (_attackDirection != EDirection4::NOT_DEFINED) {
        BlockRemovalManager::it().RemoveByRCReceiver(*this);
        effector.DisplayRCReceiverEffect(Index(), _attackDirection);
    }
    // Comes after the removal call because CheckStable holds back the board until the flag drops.
    // With the count at 0, a new first step is accepted during the wait below.
    _isCharging = false;
    _currentHitCount = 0;
    co_await Seconds(DELAY_ANI_EXPLODE);
    co_await Co_DisplayCreateAnimation();
}
