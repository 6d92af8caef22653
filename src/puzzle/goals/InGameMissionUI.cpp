/*
 * Flies collected blocks and tiles to the goal panel, and keeps its counts and landing effects in
 * step with them. FlyObject builds a flight and Fly puts it on the list and starts a routine that
 * moves it frame by frame until the flier is told of its arrival; UpdateMissionUI then takes in a
 * block that has landed. The count of fliers is kept apart from the list, because fliers that move
 * by themselves change it too. Goals are looked up by type in the panel's items, and the counts of
 * a type without an item are left alone.
 */
#include "puzzle/goals/InGameMissionUI.h"

#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/objects/ComponentClasses.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/Block.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/blocks/effects/EffectPool.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/BoardTile.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/goals/MissionItemUI.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/stage/MissionData.h"
#include "sound/SoundManager.h"

COMPONENT(InGameMissionUI);

static constexpr float FLYING_TIME_PER_COLUMN = 0.02f;  // seconds; the panel is on the left

void InGameMissionUI::Awake() {
    _missionItemUI = gameObject->GetComponentInChildren<MissionItemUI>(true);
    if (!_missionItemUI) _missionItemUI = AddComponent<MissionItemUI>();
}

void InGameMissionUI::Init() {
    Clear();
    _missionItemUI->InitMissionUI();
}

void InGameMissionUI::Clear() {
    // The routines stop first, because each Co_Fly holds an iterator into the list that is emptied
    // below.
    StopAllRoutines();
    _missionItemUI->Clear();
    // The flights are moved out of the member before their cancel calls run, so these can't
    // disturb the list that is being walked.
    for (auto& flight : std::exchange(_flyingObjects, {})) flight.Clear();
    _flyingBlockCount = 0;
}

void InGameMissionUI::SetVisible(bool visible) { _missionItemUI->gameObject->SetActive(visible); }

void InGameMissionUI::UpdateMission(int type, int count, float secondsUntilShown) {
    if (secondsUntilShown > 0) StartRoutine(Co_UpdateMission(type, count, secondsUntilShown));
    else if (auto item = Find(type)) item->UpdateCount(count);
}

Routine InGameMissionUI::Co_UpdateMission(int goal, int count, float seconds) {
    co_await Seconds(seconds);
    // Looked up after the wait and not before, so that the count goes to the item that is there by
    // then.
    if (auto item = Find(goal)) item->UpdateCount(count);
}

void InGameMissionUI::AddFloatingMissionType(int type, int count) {
    if (auto item = Find(type)) item->AddFloatingMissionCount(count);
}

void InGameMissionUI::FlyObject(Block& block, float seconds) {
    // The item may set another time than the one asked for; without an item the given time stands.
    if (auto item = Find(block.Type())) seconds = item->SecondsUntilRoom(seconds);
    Fly({*block.transform, MissionManager::ConvertMissionType(block.Type()), block.Index(), seconds,
         [flier = Ref(&block)] {
             if (flier) flier->OnArrivedAtUI();
         },
         [flier = Ref(&block)] { InGameObjectPoolManager::it().PushBlock(flier, 0); }});
}

void InGameMissionUI::FlyObject(BoardTile& tile) {
    const int goal = MissionData::TYPE_BOARD_TILE_DELTA + tile.Type();
    // Columns further from the panel take longer: column 5 gives 0.4 + 5 * 0.02 = 0.5 seconds.
    const float seconds = FLYING_MIN_TIME + float(tile.Index() % BoardSize::columns) * FLYING_TIME_PER_COLUMN;
    Fly({*tile.transform, goal, tile.Index(), seconds,
         [flier = Ref(&tile)] {
             if (flier) flier->OnArrivedAtUI();
         },
         [flier = Ref(&tile)] { InGameObjectPoolManager::it().PushBoardTile(flier); }});
}

void InGameMissionUI::Fly(FlyingBlockInfo flight) {
    ++_flyingBlockCount;
    _flyingObjects.push_back(std::move(flight));
    // Iterators of a std::list stay valid while other flights come and go, so each routine can
    // keep its own until it erases it.
    StartRoutine(Co_Fly(std::prev(_flyingObjects.end())));
}

Routine InGameMissionUI::Co_Fly(std::list<FlyingBlockInfo>::iterator flight) {
    while (!flight->UpdatePosition(float(Time::delta))) co_await NextFrame();
    // The arrival call has already run inside UpdatePosition. The iterator is dead from here on.
    _flyingObjects.erase(flight);
    PlayLanding();
}

// A shower of landings is a tick now and then, and no rattle.
void InGameMissionUI::PlayLanding() {
    static constexpr long BETWEEN_TICKS = 4;  // frames
    // After a sound at frame 100 the next can come at frame 104; landings in between are silent.
    if (Time::frame < _nextTick) return;
    _nextTick = Time::frame + BETWEEN_TICKS;
    SoundManager::Instance().PlaySFX("Mission_Block");
}

void InGameMissionUI::UpdateMissionUI(Ref<Block> block) {
    if (!block) return Log::Error("[BlockLayer]::UpdateMissionUI()-inBlock is NULL");
    const int goal = MissionManager::ConvertMissionType(block->Type());
    auto item = Find(goal);
    // Takes back the one that Fly added, or that a flier moving by itself has set.
    --_flyingBlockCount;
    if (item) item->Land();
    DisplayBlockSettleEffect(goal);
    block->StopAnimateBlock();

    // The last one for now stays a moment; others would lie on top of each other.
    if (item && !item->IsExpectingMore()) {
        // As a child of the item the block stays with it if the panel moves. It goes back to the
        // pool when Co_Settle ends, so it must not be pushed here as well.
        block->transform->SetParent(item->transform);
        block->Animate(EBlockAnimationType::SETTLE);
        StartRoutine(Co_Settle(block, float(EBlockTypeUtil::GetMillisecondsOnGoal(block->Type())) / 1000));
    } else {
        InGameObjectPoolManager::it().PushBlock(block, 0);
    }
}

Routine InGameMissionUI::Co_Settle(Ref<Block> block, float seconds) {
    co_await Seconds(seconds);
    // The block may have gone during the wait, and then there is nothing to give back.
    if (!block) co_return;
    block->OnSettledOnMissionUI();
    InGameObjectPoolManager::it().PushBlock(block, 0);
}

void InGameMissionUI::DisplayBlockSettleEffect(int type) {
    Vector2 place = GetMissionUIPosition(type);
    if (auto layer = LayerManager::it().EffectLayer())
        EffectPool::it().Play(EInGameEffect::BLOCK_SETTLE, *layer->transform, place, "FX1_blocksettle1");
}

Ref<MissionItem> InGameMissionUI::Find(int type) const { return _missionItemUI->Find(type); }

int InGameMissionUI::GetMissionUIItemCount(int type) const {
    auto item = Find(type);
    // -1 keeps a goal that the panel doesn't have apart from one with 0 left.
    return item ? item->GetCount() : -1;
}

int InGameMissionUI::GetMissionItemCurrentUICount(int type) const {
    auto item = Find(type);
    return item ? item->GetCurrentUICount() : -1;
}

// Of its picture, so that what lands there leaves the figure below free.
Vector3 InGameMissionUI::GetMissionUIPosition(int type) const {
    auto item = Find(type);
    // The item needs a child of this name, as the result is used without a check.
    return item ? item->transform->Find("IMG_mission")->Position() : Vector3();
}

Ref<Transform> InGameMissionUI::GetMissionItemTransform(int type) const {
    auto item = Find(type);
    // GoalJump takes null as the sign that there is nowhere to leap.
    return item ? item->transform : nullptr;
}
