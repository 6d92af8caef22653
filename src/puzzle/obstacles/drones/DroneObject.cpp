/*
 * Runs one drone from its place on the board to its delivery. InitData reads its record and signs
 * it up with the DroneController, which then raises two counts: one when a block sets off, one
 * through UpdateUI when it lands. TakeOff starts Co_Deliver, which empties the drone's own cell,
 * flies to the drop cell, changes the block there and leaves for the pool. The status shows each
 * stage to the controller and so to the board, so it must change in step with the routine.
 */
#include "puzzle/obstacles/drones/DroneObject.h"

#include <algorithm>

#include "core/GameConfig.h"
#include "core/geometry/FlyingPath.h"
#include "core/lists/RandomUtil.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/BlockFactory.h"
#include "puzzle/blocks/BlockLanding.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/BlockLift.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/blocks/effects/EffectPool.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/obstacles/InGameFacilityController.h"
#include "puzzle/obstacles/drones/DroneController.h"
#include "puzzle/obstacles/drones/DroneData.h"
#include "puzzle/obstacles/drones/DroneEffectHelper.h"
#include "puzzle/stage/StageDataManager.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"

COMPONENT(DroneObject);

void DroneObject::Describe(Fields& field) {
    Block::Describe(field);
    FIELDS(field, _effector);
}

void DroneObject::InitData(int index, int type) {
    Block::InitData(index, type);
    const DroneData* record = StageDataManager::it().stageData.facilityData.GetDroneBlockDataAt(index);
    // Without a record the drone gets one with block type and count 0. CanDeliver then refuses it,
    // so it is logged and never collects.
    SetData(record ? *record : DroneData(index));
    gameObject->SetActive(true);
    _isCharging = false;
    _status = EDroneStatus::NORMAL;
    // Shifts the look by the collected type: block type 3 gives the drone type two above the given
    // one. Type 0 counts as 1, so a drone without data still has a picture.
    _effector->Init(type + std::max(_blockType, 1) - 1);
    Animate(EBlockAnimationType::IDLE);

    // Needs SetData first. A drone that is not signed up is never offered a block and so never
    // takes off.
    if (CanDeliver()) InGameController::Instance().Facility()->Drone()->AddDroneObject(this);
    else Log::Error(Text::Format("The drone at {0} has nothing to collect or to drop, so it stays", index));
}

void DroneObject::SetData(const DroneData& data) {
    _blockType = data.blockType;
    _blockCount = data.blockCount;
    _order = data.order;
    _currentDataCount = _currentUICount = 0;
    _dropIndice = data.dropIndice;
    // The choice is made once, here, so the target is known before the flight. The whole list is
    // kept too, for finding another cell later.
    _dropIndex = data.dropIndice.empty() ? data.dropIndex : RandomUtil::GetItemByRandom(data.dropIndice);
    _dropBlockType =
        data.dropBlockTypes.empty() ? data.dropBlockType : RandomUtil::GetItemByRandom(data.dropBlockTypes);
}

bool DroneObject::CanDeliver() const {
    // All of this is checked before any block is collected, since a full drone with no valid cell
    // or item could not finish its delivery.
    return _blockType > 0 && _blockCount > 0 && BlockFactory::CanMake(_dropBlockType) && _dropIndex >= 0 &&
           StageDataManager::it().stageData.GetBoardDataAt(_dropIndex) != EBoardTileType::NOT_EXIST;
}

// It may also be taken off the board in the middle of a delivery.
void DroneObject::Clear() {
    // The facility or its drone controller may already be gone when the stage is torn down.
    const Ref<InGameFacilityController> facility = InGameController::Instance().Facility();
    if (facility && facility->Drone()) facility->Drone()->RemoveDroneObject(this);
    // A pooled drone left in FLY or PUT_ITEM would refuse its next TakeOff.
    _status = EDroneStatus::NORMAL;
    Block::Clear();
    _animator->Clear();
    _effector->Clear();
    _currentDataCount = _currentUICount = 0;
}

void DroneObject::UpdateUI(int count, float fillGaugeTime) {
    if (IsFullUI()) return;
    // Blocks can land faster than the effect plays, so a new one starts only when the last has
    // ended. WhileThere guards the callback, which writes to this drone.
    if (!_isCharging) {
        _isCharging = true;
        EffectPool::it().Play(EInGameEffect::DRONE_CHARGING, *transform, {}, "FX1_Drone_charging", 0,
                              WhileThere(*this, [this] { _isCharging = false; }));
    }
    _currentUICount += count;
    Animate(EBlockAnimationType::GAUGE);
    // The share of landed blocks, not of counted ones: 3 of 10 gives 0.3, even with more on their
    // way.
    _effector->UpdateGauge(float(_currentUICount) / float(_blockCount), fillGaugeTime);
    SoundManager::Instance().PlaySFX("Block_Drone_Hit");
}

// The delivery

void DroneObject::TakeOff() {
    if (_status == EDroneStatus::NORMAL) StartRoutine(Co_Deliver());
}

Routine DroneObject::Co_Deliver() {
    // Set before the first wait, so that a second TakeOff finds the drone busy.
    _status = EDroneStatus::FLY;
    _effector->SetItem(_dropBlockType);
    LiftToEffectLayer(*this);
    Animate(EBlockAnimationType::FLY);
    SoundManager::Instance().PlaySFX("Block_Drone_Activate");
    co_await Seconds(DURATION_FOR_TAKE_OFF);

    // The cell is held until the take-off is over. It has to be empty before blocks are asked to
    // slide into it.
    LayerManager::it().BlockLayer()->SetNullAt(Index(), this, false);
    BlockSlidingManager::it().SlideBlockTo(Index(), 0);
    // Something that has to stay may have come to the drop cell. Then it flies on to another one.
    for (std::optional<int> landing; landing != _dropIndex;) {
        // In the first round landing is empty and the cell stays. If Find then answers 41 for a
        // drop cell of 40, the loop flies on to 41 and ends once Find answers 41 there.
        _dropIndex = landing.value_or(_dropIndex);
        // A negative answer means that no cell can take the item, so the drone leaves without
        // dropping it.
        if (_dropIndex < 0) co_return co_await Co_FlyAway();
        _status = EDroneStatus::FLY;
        co_await Co_Fly();
        // Set on arrival, before the wait for an answer, so touches are held back while the drone
        // hovers. The loop sets FLY again if it has to move on.
        _status = EDroneStatus::PUT_ITEM;
        while (!(landing = BlockLanding::Find(_dropIndex, _dropBlockType, _dropIndice))) co_await NextFrame();
    }
    co_await Co_Drop();
    co_await Co_FlyAway();
}

// To one cell above the drop cell, in a curve.
Routine DroneObject::Co_Fly() {
    const Vector2 start = transform->LocalPosition();
    const Vector2 end = Coordinate::ToBlockPosition(_dropIndex) + Vector2{0, GameConfig::BLOCK_HEIGHT};
    // Bends the path at the middle of the way and at the height of the upper end: from (0, 0) to
    // (100, 200) the control point is (50, 200).
    const Vector2 control{(start.x + end.x) / 2, std::max(start.y, end.y)};
    Animate(EBlockAnimationType::MOVE);
    // Grows by the share of the flight time that each frame took, so the speed does not depend on
    // the frame rate. It stops before 1, and the line after the loop sets the exact end.
    for (float part = 0; (part += float(Time::delta) / BEZIER_TIME) < 1;) {
        transform->SetLocalPosition(FlyingPath::Bezier2(start, control, end, part));
        co_await NextFrame();
    }
    transform->SetLocalPosition(end);
}

Routine DroneObject::Co_Drop() {
    BlockLayer& blocks = *LayerManager::it().BlockLayer();
    const Ref<Block> replaced = blocks.GetBlockAt(_dropIndex);
    if (replaced) replaced->SetRemoving(true);  // nothing may match or hit it any more
    Animate(EBlockAnimationType::DROP);
    co_await Seconds(DELAY_PUTTING_ITEM_DOWN);

    // The status changes along with the block, so the board stops waiting while the drone still
    // plays its last half of the drop.
    _status = EDroneStatus::FLY_AWAY;
    // The mark is lifted only for ChangeBlock. There is no wait between the two, so no other
    // routine can hit the old block in that moment.
    if (replaced) replaced->SetRemoving(false);
    blocks.ChangeBlock(_dropIndex, _dropBlockType);
    co_await Seconds(DELAY_FLYING_AWAY);
}

Routine DroneObject::Co_FlyAway() {
    _status = EDroneStatus::FLY_AWAY;
    // Twice the screen height takes it out of view from any cell of the board.
    Tween::Move(*transform, transform->Position() + Vector3(0, 2 * GameConfig::RESOLUTION_HEIGHT), FLYING_AWAY_TIME)
        .Ease(EEase::LINEAR);
    Animate(EBlockAnimationType::MOVE_2);
    co_await Seconds(FLYING_AWAY_TIME);

    // Reached only after the move has had its full time, so the drone is not hidden or reused
    // while it can still be seen.
    gameObject->SetActive(false);
    InGameObjectPoolManager::it().PushBlock(this, 0);
}

// Looks

void DroneObject::Animate(int animationType) {
    static const BlockStateNames STATES("FX1_Drone_0_");
    _animator->Animate(STATES[animationType]);
}

void DroneObject::ShowNotSwappable(int source, int destination) {
    // With a full gauge the drone is about to leave or already flying, and a refused swap would
    // disturb that animation.
    if (!IsFullUI()) Block::ShowNotSwappable(source, destination);
}
