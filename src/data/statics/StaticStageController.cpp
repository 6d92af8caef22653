/*
 * Answers questions about stages by id, by world and by their place on the road, out of the tables
 * in Statics. An id is sought by walking through a table, the last stage by counting its numbers
 * down. The player's next stage is the currentStage of ServerModel, which ResourceName turns into
 * an id. No answer is kept here, so each follows the tables as they stand.
 */
#include "data/statics/StaticStageController.h"

#include <algorithm>

#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "core/ResourceName.h"
#include "data/model/ServerModel.h"
#include "data/statics/Diru1TubeStage.h"
#include "data/statics/Statics.h"
#include "engine/Log.h"
#include "engine/values/Text.h"

using ServerStatics::StageIntegrated;

// World 0 is replaced before the range is tested, so it counts as whichever world is the present
// one.
static bool IsOnTheRoad(int world) {
    if (world == 0) world = GameConfig::GetWorldInfo();
    return world >= 1 && world <= GameConfig::NORMAL_WORLD_COUNT;
}

template <class Table> static auto FindById(const Table& table, std::string_view id) {
    const auto found = std::ranges::find_if(table, [&](const auto& entry) { return entry.value->id == id; });
    return found == table.end() ? nullptr : found->value;
}

std::optional<StageIntegrated> StaticStageController::GetStage(std::string_view id, int world) {
    if (world != StageIntegrated::TUBE) {
        const auto row = FindById(Statics::Instance().stage, id);
        return row ? std::optional(StageIntegrated{*row, StageIntegrated::WORLD}) : std::nullopt;
    }
    const auto row = FindById(Statics::Instance().diru1_tube_stage, id);
    if (!row) return std::nullopt;
    // The other columns keep their defaults; turn stays 0, for example, so the turns of the stage
    // file count.
    StageIntegrated stage;
    stage.EpId = StageIntegrated::TUBE;
    stage.number = row->number;
    stage.id = row->id;
    stage.data = row->data;
    stage.market = row->market;
    return stage;
}

bool StaticStageController::IsPlayableStageByEp(std::string_view id, int) {
    return FindById(Statics::Instance().stage, id) != nullptr;
}

bool StaticStageController::HasPlayableStageByEp(int world) {
    return IsPlayableStageByEp(ResourceName::GetStageID(ServerModel::Instance().currentStage()), world);
}

// The worlds share one road and the test ignores which one is asked about, so the list holds all
// of them or none.
std::vector<int> StaticStageController::GetPlayableEpisodes(bool playable) {
    std::vector<int> worlds;
    for (int world = 1; world <= GameConfig::NORMAL_WORLD_COUNT; ++world)
        if (HasPlayableStageByEp(world) == playable) worlds.push_back(world);
    return worlds;
}

// The road is numbered from 1 without gaps, with the stages of events somewhere in between.
std::optional<int> StaticStageController::FindLastStage() {
    // Without gaps the count is also the highest number. Of rows 1 to 5, where 5 is an event's and
    // 4 isn't open yet, the third gives the answer.
    const auto& stages = Statics::Instance().stage;
    for (int number = stages.Count(); number > 0; --number) {
        const auto row = stages.Get(number);
        if (row && !Text::Contains(row->id, "EVENT") && Text::Contains(row->id, ResourceName::STAGE_PREFIX) &&
            row->CheckEnabled())
            return ExtensionMethod::IntValue(Text::Split(row->id, '_')[1]);
    }
    return std::nullopt;
}

int StaticStageController::GetLastStageByEp(int world) { return IsOnTheRoad(world) ? FindLastStage().value_or(1) : 1; }

int StaticStageController::GetStageCount(int world) {
    if (IsOnTheRoad(world)) return Statics::Instance().stage.Count();
    Log::Error("Not exist episode id");
    return 0;
}
