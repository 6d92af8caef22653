/*
 * Keeps the account of what was collected and sends the same news to the panel, which may show it
 * later. Init gives each goal a zero in _collected and needs the stage data to be loaded.
 * UpdateMission turns a type into its goal, starts the flight or delay on the panel, and counts
 * and announces it without waiting for either. For lazy goals this is split: UpdateLazyMissionData
 * counts, and UpdateMission moves only the panel. CheckMissionCountSynced compares the two sides.
 */
#include "puzzle/goals/MissionManager.h"

#include "core/ResourceName.h"
#include "core/listeners/ObserverManager.h"
#include "engine/Log.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalInfo.h"
#include "puzzle/goals/InGameMissionUI.h"
#include "puzzle/goals/MissionItem.h"
#include "puzzle/obstacles/hidden/EHiddenObjectType.h"
#include "puzzle/stage/StageDataManager.h"
#include "stage/InGameStarter.h"
#include "stage/records/InGameDataManager.h"
#include "stage/tube/EveryoneTubeManager.h"

namespace {

constexpr int TILES = MissionData::TYPE_BOARD_TILE_DELTA, HIDDEN_OBJECTS = MissionData::TYPE_HIDDEN_OBJ_DELTA;
constexpr int PAINT_GOAL = TILES + EBoardTileType::PAINT;
constexpr int FIRST_HIDDEN_OBJECT_GOAL = HIDDEN_OBJECTS + 1;
constexpr int NO_GOAL_COUNT = 9999;  // of a goal whose count is missing: it is never met

const MissionData& Goals() { return StageDataManager::it().stageData.missionData; }
Ref<InGameMissionUI> Panel() { return LayerManager::it().InGameMissionUI(); }

// Numbers from TILES on are floors and hidden objects, so they are kept away from the question
// about block types.
bool IsLazyGoal(int goal) { return goal < TILES && EBlockTypeUtil::IsLazyMissionType(goal); }

// Seconds of the flight to the panel; 0 for what doesn't fly.
float FlightTime(int goal) {
    // When the panel reports less than 1 for this goal, nothing flies, whatever its kind, and
    // ShowOnPanel updates the panel directly.
    if (auto panel = Panel(); panel && panel->GetMissionUIItemCount(goal) < 1) return 0;
    // Ranges are tested from the top, as a hidden object's number lies above TILES too. Each kind
    // is then asked by its own number, without the delta.
    if (goal >= HIDDEN_OBJECTS) {
        const int type = goal - HIDDEN_OBJECTS;
        return EHiddenObjectTypeUtil::IsFlyingToMissionUI(type) ? EHiddenObjectTypeUtil::GetDelayMissionUpdateTime(type)
                                                                : 0;
    }
    if (goal >= TILES) {
        const int type = goal - TILES;
        return EBoardTileTypeUtil::IsTileFlyingToMissionUI(type) ? EBoardTileTypeUtil::GetDelayMissionUpdateTime(type)
                                                                 : 0;
    }
    return EBlockTypeUtil::IsBlockFlyingToMissionUI(goal) ? EBlockTypeUtil::GetDelayMissionUpdateTime(goal, 0) : 0;
}

// With its flight, or after so many seconds.
void ShowOnPanel(int goal, float seconds) {
    constexpr float LEEWAY = 3;  // for the leap before the flight, and for those that land first
    // A given delay takes the place of the flight. Without one, a flight of 0.8 s is expected for
    // at most 3.8 s, after which the item counts it by itself.
    if (const float flight = seconds > 0 ? 0 : FlightTime(goal); flight > 0) {
        if (const auto item = MissionItem::Of(goal)) item->Expect(flight + LEEWAY);
    } else if (const auto panel = Panel()) {
        panel->UpdateMission(goal, 1, seconds);
    }
}

}  // namespace

// Each goal needs its entry from the start: Count raises only entries that exist, and
// GetCollectItemCount answers -1 for the rest.
void MissionManager::Init() {
    _collected.Clear();
    for (const int goal : Goals().MissionTypes()) _collected.Set(goal, 0);
}

void MissionManager::Clear() { _collected.Clear(); }

void MissionManager::UpdateMission(int type, float secondsUntilShown) {
    const int goal = ConvertMissionType(type);
    if (!IsMissionItem(goal)) return;
    // JELLY_LV_1 ignores the delay that it is given; the 0 makes ShowOnPanel ask for its flight
    // time instead.
    ShowOnPanel(goal, goal == EBlockType::JELLY_LV_1 ? 0 : secondsUntilShown);
    OnShown(goal);
}

void MissionManager::UpdateMissionWithoutFlight(int type) {
    const int goal = ConvertMissionType(type);
    if (!IsMissionItem(goal)) return;
    // No landing is booked with Expect here, so the tick doesn't wait for something that won't
    // arrive.
    if (const auto panel = Panel()) panel->UpdateMission(goal, 1, 0);
    OnShown(goal);
}

void MissionManager::OnShown(int goal) {
    // Lazy goals are counted and announced by UpdateLazyMissionData; going on here would count the
    // same piece twice.
    if (IsLazyGoal(goal)) return;
    if (goal != EBlockType::JELLY_LV_1) Count(goal);  // it counts on the panel alone, since it grows again
    ObserverManager::it().Dispatch(EObserverEventKey::INGAME_MISSION_UPDATED);
}

// The kind is checked before the goal: a type that isn't lazy is a wrong call in whatever stage,
// while a lazy one that is no goal of this stage is quietly ignored.
void MissionManager::UpdateLazyMissionData(int type) {
    const int goal = ConvertMissionType(type);
    if (!IsLazyGoal(goal)) return Log::Error("LazyMission 타입이 아닌데 UpdateLazyMissionData를 사용");
    if (!IsMissionItem(goal)) return;
    Count(goal);
    ObserverManager::it().Dispatch(EObserverEventKey::INGAME_MISSION_UPDATED);
}

// Stops at the needed number: with 20 needed, a 21st changes nothing, so what is left doesn't fall
// below 0.
void MissionManager::Count(int goal) {
    int* collected = _collected.Find(goal);
    if (collected && *collected < GetItemGoalCount(goal)) ++*collected;
}

void MissionManager::AddFloatingMissionType(int type, int count) {
    if (auto panel = Panel()) panel->AddFloatingMissionType(type, count);
}

bool MissionManager::IsMissionItem(int type) const { return Goals().IsMissionType(type); }
// Asks the running account, where IsMissionItem asks the stage data. After Clear this is false for
// each type, even while the stage data still names it as a goal.
bool MissionManager::IsMissionItemType(int type) const { return _collected.Has(type); }
bool MissionManager::IsMissionTile(int tileType) const { return IsMissionItem(TILES + tileType); }

// The test for an empty list comes first, since front() must not be called on one.
bool MissionManager::IsMissionBlockRemovalInfo(const BlockRemovalInfo& info) const {
    return !info.indice.empty() &&
           IsMissionItem(LayerManager::it().BlockLayer()->GetBlockTypeAtOrMovingTo(info.indice.front()));
}

// The goal test comes first, because GetItemGoalCount logs an error for a type without a count.
bool MissionManager::IsOpen(int goal, bool ignoresCompleted) const {
    return IsMissionItemType(goal) && !(ignoresCompleted && CheckItemAllCollected(goal));
}

// Gives the first goal that fits, the block's before the floor's. With `ignoresCompleted`, goals
// that are met are passed over, so a cell whose block is no longer needed can still answer with
// its floor.
int MissionManager::HasMissionItemAt(int cell, bool ignoresCompleted) const {
    if (_collected.IsEmpty()) return -1;  // the board may be gone as well
    const int block = LayerManager::it().BlockLayer()->GetBlockTypeAtOrMovingTo(cell);
    // Levels of a block have consecutive numbers: if block 52 had 3 layers, this would give 52 - 3
    // + 1 = 50, its last level.
    const int lastLevel = block - EBlockTypeUtil::GetLayerCount(block) + 1;  // what a bush counts for, besides a bunny
    for (const int goal :
         {EBlockTypeUtil::ConvertMissionId(block), lastLevel, EBlockTypeUtil::GetRelatedMissionId(block)})
        if (IsOpen(goal, ignoresCompleted)) return goal;

    const int tile = LayerManager::it().BoardLayer()->GetTypeAt(cell),
              goal = EBoardTileTypeUtil::ConvertMissionId(tile);
    // A floor that converts to PAINT_GOAL isn't accepted here. The next line gives that goal
    // instead, and only where the floor passes IsPaintDrawableType.
    if (goal != PAINT_GOAL && IsOpen(goal, ignoresCompleted)) return goal;
    if (EBoardTileTypeUtil::IsPaintDrawableType(tile) && IsOpen(PAINT_GOAL, ignoresCompleted)) return PAINT_GOAL;
    // It may lie below the ice.
    return EBoardTileTypeUtil::IsIceTile(tile) && IsOpen(FIRST_HIDDEN_OBJECT_GOAL, ignoresCompleted) ? goal : -1;
}

int MissionManager::GetCollectItemCount(int type) const { return _collected.Get(type, -1); }

// The answer is at least 1. With a 0, a goal of which nothing was collected would already pass as
// met.
int MissionManager::GetItemGoalCount(int type) const {
    const int count = Goals().GetCount(type);
    if (count >= 1) return count;
    Log::Error("mission count is wrong");
    return NO_GOAL_COUNT;
}

bool MissionManager::CheckItemAllCollected(int type) const {
    return GetCollectItemCount(type) >= GetItemGoalCount(type);
}

int MissionManager::GetRemainItemCount(int type) const {
    const int goal = ConvertMissionType(type);
    if (!IsMissionItemType(goal) || !IsMissionItem(goal)) return -1;
    const int count = Goals().GetCount(goal);
    // OnShown leaves JELLY_LV_1 out of _collected, so what is left of it is read from the panel,
    // where it counts down. Without a panel the full count of the stage is given.
    if (goal != EBlockType::JELLY_LV_1) return count - GetCollectItemCount(goal);
    auto panel = Panel();
    return panel ? panel->GetMissionItemCurrentUICount(goal) : count;
}

OrderedMap<int, int> MissionManager::GetRemainMissionCount() const {
    OrderedMap<int, int> remaining;
    for (const auto& [goal, collected] : _collected) {
        const int count = Goals().GetCount(goal);
        // Ends at the first goal without a count. The result is then shorter than _collected,
        // which is how the check after the loop notices it.
        if (count < 1) break;
        remaining.Set(goal, count - collected);
    }
    if (remaining.IsEmpty() || remaining.Count() < _collected.Count()) Log::Error("mission type is wrong");
    return remaining;
}

// With 7 collected and 5 shown the panel is still behind. Only a lower number counts as behind, so
// JELLY_LV_1, which shows what is left and isn't counted by OnShown, doesn't hold this up.
bool MissionManager::CheckMissionCountSynced() const {
    auto panel = Panel();
    if (!panel) return true;
    for (const auto& [goal, collected] : _collected) {
        const int shown = panel->GetMissionItemCurrentUICount(goal);
        if (shown >= 0 && shown < collected) return false;  // a goal without a place on the panel waits for nothing
    }
    return true;
}

int MissionManager::ConvertMissionType(int type) {
    return EBlockTypeUtil::IsBabyBlock(type) ? int(EBlockType::BABY_BLOCK_START) : type;
}

EInGameMissionDisplayType MissionManager::GetMissionDisplayType(int type) {
    if (type == EBlockType::JELLY_LV_1) return EInGameMissionDisplayType::DYNAMIC;
    return type == PAINT_GOAL ? EInGameMissionDisplayType::ONLY_REMAIN_VALUE : EInGameMissionDisplayType::NORMAL;
}

void MissionManager::SetStageId(std::string id) {
    _stageId = std::move(id);
    // Reads the member, since `id` has been moved from by now.
    _trimmedStageId = ResourceName::GetReverseStageID(_stageId);
}

// The ranking draws it again, for players who know all that it leaves out.
bool MissionManager::IsFirstInGameStage() const {
    // A stage number of 1 isn't enough, as the episode must be 1 too and neither of the other two
    // modes may be running.
    return !EveryoneTubeManager::it().IsPlaying() && !InGameStarter::IsHighLevel() &&
           InGameDataManager::it().CurrentEpId() == 1 && _trimmedStageId == 1;
}
