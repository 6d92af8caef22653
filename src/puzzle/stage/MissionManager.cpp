/*
 * Counts what the player has collected toward the goals in the stage data. Init opens a tally at 0
 * for each goal, UpdateMission raises it and tells the observers, and the remaining number is
 * worked out on request from the goal's count. Before the first Init and after Clear the tally
 * knows no goal, while IsMissionItem still answers from the stage data.
 */
#include "puzzle/stage/MissionManager.h"

#include <algorithm>

#include "core/ObserverManager.h"
#include "engine/Text.h"
#include "events/tube/EveryoneTubeManager.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalInfo.h"
#include "puzzle/stage/StageDataManager.h"
#include "stage/InGameDataManager.h"

static const MissionData& Goals() { return StageDataManager::it().stageData.missionData; }

void MissionManager::Init() {
    _collected.Clear();
    for (const int type : Goals().MissionTypes()) _collected.Set(type, 0);
}

void MissionManager::Clear() { _collected.Clear(); }

bool MissionManager::IsMissionItem(int type) const { return Goals().IsMissionType(type); }
bool MissionManager::IsMissionItemType(int type) const { return _collected.Has(type); }

int MissionManager::HasMissionItemAt(int cell, bool ignoresCompleted) const {
    // A goal is open when it has a tally and, if completed ones are ignored, some of it is still
    // to be collected.
    const auto isOpen = [&](int goal) { return IsMissionItemType(goal) && !(ignoresCompleted && CheckItemAllCollected(goal)); };
    const int block = LayerManager::it().BlockLayer()->GetBlockTypeAtOrMovingTo(cell);
    // The block goes before the floor, and its own goal before the related one.
    for (const int goal : {EBlockTypeUtil::ConvertMissionId(block), EBlockTypeUtil::GetRelatedMissionId(block)})
        if (isOpen(goal)) return goal;

    static constexpr int PAINT = MissionData::TYPE_BOARD_TILE_DELTA + EBoardTileType::PAINT;
    static constexpr int HIDDEN_OBJECT = MissionData::TYPE_HIDDEN_OBJ_DELTA + 1;
    const int tile = LayerManager::it().BoardLayer()->GetTypeAt(cell), goal = EBoardTileTypeUtil::ConvertMissionId(tile);
    // A floor whose goal is paint is left to the next check, which asks IsPaintDrawableType
    // instead.
    if (goal != PAINT && isOpen(goal)) return goal;
    if (EBoardTileTypeUtil::IsPaintDrawableType(tile) && isOpen(PAINT)) return PAINT;
    return EBoardTileTypeUtil::IsIceTile(tile) && isOpen(HIDDEN_OBJECT) ? goal : -1;       // it may lie below the ice
}

bool MissionManager::IsMissionBlockRemovalInfo(const BlockRemovalInfo& info) const {
    return !info.indice.empty() && IsMissionItem(LayerManager::it().BlockLayer()->GetBlockTypeAtOrMovingTo(info.indice.front()));
}

int MissionManager::GetRemainItemCount(int type) const {
    const int* collected = _collected.Find(type);
    // More than needed gives 0, not a negative number: 12 collected of 10 leaves 0, so -1 keeps
    // meaning no goal.
    return collected ? std::max(0, Goals().GetCount(type) - *collected) : -1;
}

bool MissionManager::CheckItemAllCollected(int type) const { return GetRemainItemCount(type) == 0; }

void MissionManager::UpdateMission(int type, float /*secondsUntilShown*/) {
    int* collected = _collected.Find(type);
    if (!collected) return;
    ++*collected;
    ObserverManager::it().Dispatch(EObserverEventKey::INGAME_MISSION_UPDATED);
}

void MissionManager::SetStageId(std::string id) {
    _stageId = std::move(id);
    // STAGE_12 splits at the underscore and gives 12; a last part that isn't a number gives 0.
    _trimmedStageId = Text::ParseInt(Text::Split(_stageId, '_').back()).value_or(0);
}

bool MissionManager::IsFirstInGameStage() const {
    return !EveryoneTubeManager::it().IsPlaying() && InGameDataManager::it().CurrentEpId() == 1 && _trimmedStageId == 1;
}
