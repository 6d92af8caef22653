#include "world/missions/MissionEventManager.h"

#include <gmock/gmock.h>

#include "core/GameConfig.h"
#include "core/platform/QorBuildSettings.h"
#include "data/Tables.h"
#include "data/statics/world/EventMission.h"
#include "engine/values/Text.h"

using ServerStatics::Mission;
using testing::ElementsAre;

class MissionModel : public Tables {
protected:
    MissionModel() {
        Table("mission", R"([
            {"id": "INTRO", "type": 100, "area": 1, "prev": "null", "sub_type": "ONE"},
            {"id": "DOOR", "type": 1, "area": 1, "prev": "INTRO", "sub_type": "ONE", "star": 1, "group_id": "null"},
            {"id": "TEA", "type": 1, "area": 1, "prev": "DOOR", "sub_type": "ONE", "star": 2, "group_id": "G",
             "duration": 300},
            {"id": "CHEST", "type": 1, "area": 1, "prev": "TEA", "sub_type": "ONE", "group_id": "G"}])");
    }

    MissionEventManager& missions = MissionEventManager::Instance();
};

TEST_F(MissionModel, OneWhoseTimeRunsIsOpenButCountsAsDone) {
    State(
        R"({"mission_stat_set": {"DOOR": {"id": "DOOR", "clear": 1}, "TEA": {"id": "TEA", "complete_tm": 1579089900000},
        "GONE": {"id": "GONE", "complete_tm": 1579089900000}}})");
    EXPECT_EQ(missions.GetMissionList(1, Mission::NORMAL).at(0)->id, "TEA");
    EXPECT_EQ(missions.GetTotalMissionCount(1, Mission::NORMAL, "ONE"), 2);
    EXPECT_EQ(missions.GetCompleteMissionCount(1, Mission::NORMAL, "ONE"), 2);
    EXPECT_EQ(missions.GetTotalMissionCount(1, Mission::NORMAL, std::nullopt), 0);
    EXPECT_EQ(missions.GetTotalMissionCountByGroupId(1, Mission::NORMAL, "G"), 2);
    EXPECT_EQ(missions.GetCompleteMissionCountByGroupId(1, Mission::NORMAL, "G"), 1);
    EXPECT_EQ(missions.GetTotalMissionCountByGroupId(1, Mission::NORMAL, "null"), 0);
    const auto running = missions.GetPlayingTimeMissionData();
    EXPECT_EQ(running.Count(), 1);
    EXPECT_EQ(running.Get("TEA"), Date("2020-01-15 12:05"));
}

TEST_F(MissionModel, EventMissionsOpenWhenAllBeforeThemAreDone) {
    const std::pair<const char*, const char*> rows[] = {
        {"A", "null"}, {"B", "A"}, {"C", "A,B"}, {"D", "A,\nnull"}, {"E", "A,,A"}};
    for (const auto& [id, prev] : rows)
        statics.event_mission.Set(id, std::make_shared<ServerStatics::EventMission>(
                                          ServerStatics::EventMission{.id = id,
                                                                      .type = Mission::NORMAL,
                                                                      .world_id = "world_1",
                                                                      .prev = prev,
                                                                      .market = "google",
                                                                      .version = QorBuildSettings::CLIENT_VERSION()}));
    const auto open = [&] {
        std::string ids;
        for (const auto& mission : missions.GetEventMissionList(Mission::NORMAL)) ids += mission->id;
        return ids;
    };
    EXPECT_EQ(open(), "A");
    State(R"({"ev_mission_stat_set": {"A": {"id": "A", "clear": 1}}})");
    EXPECT_EQ(open(), "BD");
    statics.event_mission["B"]->world_id = "summer_19";
    EXPECT_EQ(open(), "D");
}

TEST_F(MissionModel, CompletedIdsOutliveTheGameUntilTheListHasShownThem) {
    for (const char* id : {"INTRO", "DOOR", "DOOR", "UNKNOWN"}) missions.AddPrevCompleteMissionIds(id);
    MissionEventManager restarted;
    restarted.AddPrevCompleteMissionIds("TEA");
    EXPECT_THAT(restarted.PrevCompleteMissionIds(), ElementsAre("DOOR", "TEA"));
    statics.mission.Remove("DOOR");
    EXPECT_THAT(restarted.PrevCompleteMissionIds(), ElementsAre("TEA"));
    restarted.ClearPrevCompleteMissionIds();
    EXPECT_THAT(MissionEventManager().PrevCompleteMissionIds(), ElementsAre());
}
