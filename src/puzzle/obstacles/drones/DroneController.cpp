/*
 * Hands removed blocks to the drones that collect them and tells the board what the drones are
 * doing. Update picks a drone, sends the block flying to it and starts a second routine on the
 * drone that counts the block and later fills the gauge. When the gauge is full the drone takes
 * off by itself, and from then on the questions at the end read its status. Both lists hold
 * objects of the pool, so Clear has to return whatever is still in them.
 */
#include "puzzle/obstacles/drones/DroneController.h"

#include <algorithm>
#include <functional>
#include <utility>

#include "engine/motion/Tween.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/BlockLift.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/blocks/effects/BlockTrailFactory.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/obstacles/drones/DroneObject.h"
#include "puzzle/obstacles/machines/InGamePoppingBlockController.h"
#include "puzzle/stage/StageSheets.h"

static const bool loadsDrones = StageSheets::Add("drones", EBlockType::DRONE_START, EBlockType::DRONE_END);

namespace {

// The flight time is used twice, for the jump and for the wait before the gauge moves, and both
// must agree.
constexpr float TIME_FOR_FLYING_NORMAL_BLOCK = 0.8f, TIME_TO_FILL_GAUGE = 0.5f;  // seconds

Routine Co_FlyBlockTo(Ref<Block> block, Vector2 target, std::function<void()> onLanded) {
    block->Animate(EBlockAnimationType::JUMP);
    LiftToEffectLayer(*block);
    // The trail and the jump start only when the block has played its jump animation, which
    // Co_UpdateDroneData adds to its own wait.
    co_await Seconds(Block::JUMP_ANIMATION_TIME);

    block->AddTrailEffect(InGameObjectPoolManager::it().BlockTrailFactory().GetDroneTrailEffect(),
                          "FX1_DroneGaugeTrail_1");
    const float height = InGamePoppingBlockController::GetJumpHeight(block->Index());
    Tween::Jump(*block->transform, target, height, 1, TIME_FOR_FLYING_NORMAL_BLOCK)
        .Ease(EEase::LINEAR)
        .OnComplete(std::move(onLanded));
}

// A block counts from its start, and shows in the gauge when it has arrived.
Routine Co_UpdateDroneData(Ref<DroneObject> drone, int count) {
    drone->UpdateDataCount(count);
    // Equals the whole flight in Co_FlyBlockTo, so the gauge moves as the block lands. A block
    // that became a special one does not fly, but its count shows after the same time.
    co_await Seconds(TIME_FOR_FLYING_NORMAL_BLOCK + Block::JUMP_ANIMATION_TIME);
    drone->UpdateUI(count, TIME_TO_FILL_GAUGE);
    co_await Seconds(TIME_TO_FILL_GAUGE);
    // Two blocks that land close together may both find the gauge full here. TakeOff ignores a
    // drone that has left NORMAL.
    if (drone->IsFullUI()) drone->TakeOff();
}

}  // namespace

void DroneController::Clear() {
    InGameObjectPoolManager& pool = InGameObjectPoolManager::it();
    // The list is emptied before the loop, because clearing a drone calls RemoveDroneObject, which
    // would otherwise erase from the list being walked.
    for (const Ref<DroneObject>& drone : std::exchange(_drones, {})) {
        if (!drone) continue;
        drone->gameObject->SetActive(false);
        pool.PushBlock(drone, 0);
    }
    for (const Ref<Block>& block : std::exchange(_flyingBlocks, {}))
        if (block) pool.PushBlock(block, 0);
}

// Collecting

Ref<DroneObject> DroneController::GetDroneByBlockType(int blockType) const {
    Ref<DroneObject> next;
    for (const Ref<DroneObject>& drone : _drones) {
        // IsFull goes by the counted blocks, including those still in the air. So a drone never
        // gets more than it needs, and the next block goes to another drone of the type.
        if (drone->BlockType() != blockType || drone->Status() != EDroneStatus::NORMAL || drone->IsFull()) continue;
        // With orders 2 and 1 the second drone wins. Equal orders leave the one that was added
        // first.
        if (!next || drone->Order() < next->Order()) next = drone;
    }
    return next;
}

bool DroneController::Update(Block& block) {
    const Ref<DroneObject> drone = GetDroneByBlockType(block.Type());
    if (!drone) return false;
    // Listed while in the air, so that Clear can return it to the pool if the stage ends before it
    // lands.
    const Ref<Block> flying = _flyingBlocks.emplace_back(&block);
    block.StartRoutine(Co_FlyBlockTo(flying, Coordinate::ToBlockPosition(drone->Index()), [this, flying] {
        // Leaves the list before it goes to the pool, or a later Clear would push the same block
        // again.
        std::erase(_flyingBlocks, flying);
        flying->StopAnimateBlock();
        InGameObjectPoolManager::it().PushBlock(flying, 0);
    }));
    drone->StartRoutine(Co_UpdateDroneData(drone, 1));
    // The block has been lifted out of its cell, so those above may start to slide without waiting
    // for it to land.
    block.SlideOnThis(BlockLayer::SLIDING_DELAY_TIME_TO_MISSION_BLOCK);
    return true;
}

void DroneController::UpdateCreatingSpecalBlock(int blockType) {
    if (const Ref<DroneObject> drone = GetDroneByBlockType(blockType))
        drone->StartRoutine(Co_UpdateDroneData(drone, 1));
}

// What the board waits for

template <class Rule> bool DroneController::AnyDrone(Rule rule) const {
    return std::ranges::any_of(_drones, [&](const Ref<DroneObject>& drone) { return drone && rule(*drone); });
}

bool DroneController::HasFlyingDrone() const {
    return AnyDrone([](const DroneObject& drone) {
        // The last case closes a gap: a drone with all its blocks counted stays NORMAL until its
        // gauge has filled, and the board must not settle before it leaves. FLY_AWAY is left out,
        // as the item has been dropped by then.
        return drone.Status() == EDroneStatus::FLY || drone.Status() == EDroneStatus::PUT_ITEM ||
               (drone.Status() == EDroneStatus::NORMAL && drone.IsFull());
    });
}

bool DroneController::IsFlyingDroneTarget(int cell) const {
    return IsDronePuttingDownAt(cell) || AnyDrone([cell](const DroneObject& drone) {
               // The drop cell may change on the way, so the answer holds only for the moment.
               return drone.Status() == EDroneStatus::FLY && drone.DropIndex() == cell;
           });
}

bool DroneController::IsDronePuttingDownAt(int cell) const {
    return AnyDrone([cell](const DroneObject& drone) {
        return drone.Status() == EDroneStatus::PUT_ITEM && drone.DropIndex() == cell;
    });
}

bool DroneController::CheckTouchable() const {
    // Touches are held back only while an item is being put down. A drone in the air does not stop
    // the player.
    return !AnyDrone([](const DroneObject& drone) { return drone.Status() == EDroneStatus::PUT_ITEM; });
}
