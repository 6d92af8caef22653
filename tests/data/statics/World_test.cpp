/*
 * Plays through missions, event missions, skins, characters and structures with small tables and
 * player records. Table loads static rows and State merges JSON into the player's data, so what
 * one step cleared stays cleared in the next. The queries combine the two, such as a mission's
 * prev list with the missions already cleared. Stored sends a record through its binary form and
 * back, which shows what is kept.
 */
#include "core/GameConfig.h"
#include "data/Tables.h"
#include "data/model/records/RecordJson.h"
#include "data/model/records/world/Character.h"
#include "data/model/records/world/MissionStat.h"
#include "data/model/records/world/StructureSkins.h"
#include "data/statics/world/Character.h"
#include "data/statics/world/EventMission.h"
#include "data/statics/world/Mission.h"
#include "data/statics/world/WorldStructure.h"
#include "data/statics/world/WorldStructureSkinV2.h"
#include "engine/values/FieldsBinary.h"

namespace {

using ServerStatics::Mission;

class WorldTables : public Tables {
protected:
    void Clear(const std::string& mission) { State(R"({"mission_stat_set": {")" + mission + R"(": {"clear": 1}}})"); }

    // As the offline log would write it after a restart.
    template <class Record> static std::string Stored(const Record& record) {
        // Whatever the binary form leaves out is missing from loaded, and so from the returned
        // JSON.
        Record loaded;
        EXPECT_TRUE(FromBytes(ToBytes(record), loaded));
        return ServerDatas::EncodeAsJson(loaded).Write();
    }
};

TEST_F(WorldTables, MissionsOpenOneAfterAnotherAndCarryTheChapter) {
    // A opens at once, as "null" is no predecessor. D waits for both B and C, and the line break
    // in its prev list does no harm.
    Table("mission", R"([{"id": "A", "type": 100, "area": 1, "prev": "null", "world_id": "world_1"},
        {"id": "B", "type": 1, "area": 1, "prev": "A", "world_id": "world_1"},
        {"id": "C", "type": 1, "area": 1, "prev": "A", "world_id": "world_1"},
        {"id": "D", "type": 1, "area": 2, "prev": "B,\nC", "world_id": "world_1"},
        {"id": "E", "type": 1, "area": 9, "prev": "D", "world_id": "world_2"}])");
    Table("systems", R"([{"key": "episode_last_mission_ids_v2", "value": "C,D"}])");
    // This comes after Table, so that the model gets the rows just loaded.
    model.total_mission = statics.mission;
    struct Step {
        const char *cleared, *open;
        int chapter, byLastMissions;
    };
    // The two episode queries part at C: it is in the list of last missions, so
    // GetCurrentEpisodeId already gives 2, while CheckEpisodeIdByMission waits for B as well. Once
    // B is cleared, IsAllClear without a world is true although D is open; with world_1 it waits
    // for D, and E of world_2 doesn't count.
    for (const Step& step :
         {Step{"", "A", 1, 1}, {"A", "BC", 1, 1}, {"C", "B", 1, 2}, {"B", "D", 2, 2}, {"D", "", 2, 2}}) {
        SCOPED_TRACE(step.cleared);
        if (*step.cleared) Clear(step.cleared);
        std::string open;
        for (const int area : {1, 2})
            for (const auto type : {Mission::CONNECTION, Mission::NORMAL})
                for (const auto& mission : Mission::GetOpenMissions(area, type)) open += mission->id;
        EXPECT_EQ(open, step.open);
        EXPECT_EQ(Mission::CheckEpisodeIdByMission(1), step.chapter);
        EXPECT_EQ(Mission::GetCurrentEpisodeId(), step.byLastMissions);
        EXPECT_EQ(Mission::IsAllClear(), step.chapter == 2);
        EXPECT_EQ(Mission::IsAllClear(GameConfig::world_1), open.empty());
    }
}

TEST_F(WorldTables, AnEventsMissionsWaitForAllBeforeThem) {
    using ServerStatics::EventMission;
    Table("event_mission", R"([{"id": "A", "chk": 1, "world_id": "summer_19", "event_id": 734, "prev": "null"},
        {"id": "B", "chk": 1, "world_id": "summer_19", "event_id": 734, "prev": "A,X"},
        {"id": "X", "chk": 0, "world_id": "summer_19", "event_id": 734}])");
    const auto second = statics.event_mission.Get("B");
    EXPECT_FALSE(statics.event_mission.Get("A")->IsLocked());
    EXPECT_FALSE(EventMission::CheckAttendOnce("summer_19"));
    State(R"({"ev_mission_stat_set": {"A": {"clear": 1}}})");
    EXPECT_TRUE(EventMission::CheckAttendOnce("summer_19"));
    // X is in the prev list of B and isn't cleared, so A alone doesn't unlock it.
    EXPECT_TRUE(second->IsLocked());
    EXPECT_FALSE(second->CheckCompletedPrevMission({"A"}));
    EXPECT_TRUE(second->CheckCompletedPrevMission({"X", "A"}));
    EXPECT_FALSE(EventMission::IsAllClear(734));
    State(R"({"ev_mission_stat_set": {"B": {"clear": 1}}})");
    // X is still not cleared, but it has chk 0 and doesn't hold up the event.
    EXPECT_TRUE(EventMission::IsAllClear("summer_19"));
}

TEST_F(WorldTables, AMissionThatTakesTimeKeepsItsEndButNotItsPrice) {
    State(R"({"mission_stat_set": {"A": {"id": "A", "complete_tm": 1546300800123}, "B": {"id": "B"}}})");
    auto& timed = *model.mission_stat_set.Get("A");
    // An end time without a clear means that the mission is running. B has no end time, and its
    // stored form leaves the field out.
    EXPECT_TRUE(timed.playingTimeMission());
    EXPECT_FALSE(model.mission_stat_set.Get("B")->playingTimeMission());
    EXPECT_EQ(Stored(*model.mission_stat_set.Get("B")), R"({"id":"B", "count":"0", "clear":"0"})");

    const std::string withoutPrice = ToBytes(timed);
    timed.TimeMissionPrice = 300;
    EXPECT_EQ(ToBytes(timed), withoutPrice);
    // Decoding changes the fields it is given and leaves the others: the end time is still stored,
    // but a cleared mission no longer counts as playing.
    ServerDatas::DecodeFromJson(timed, Json::Object().Set("clear", "1"));
    EXPECT_FALSE(timed.playingTimeMission());
    EXPECT_EQ(Stored(timed), R"({"id":"A", "count":"0", "clear":"1", "complete_tm":"1546300800123"})");
}

TEST_F(WorldTables, OwnedSkinsStandUnderTheirIds) {
    State(R"({"structure_skins_set": {"ROOF": {"RED": {"use": true, "tm": ""}, "id": "ROOF", "BLUE": {"use": 1}}}})");
    auto& skins = *model.structure_skins_set.Get("ROOF");
    // The use of RED is true rather than 1 and doesn't count, so BLUE is the one in use.
    EXPECT_EQ(skins.usingSkinId(), "BLUE");
    // This is merged into RED, which keeps its tm. RED and BLUE now both have use 1, and RED,
    // which comes first, wins.
    ServerDatas::DecodeFromJson(skins, Json::Parse(R"({"RED": {"use": "1", "created": "5"}})"));
    EXPECT_EQ(skins.usingSkinId(), "RED");
    EXPECT_EQ(Stored(skins), R"({"id":"ROOF", "RED":{"tm":"", "created":"5", "use":"1"}, "BLUE":{"use":"1"}})");
}

TEST_F(WorldTables, SkinsAreOfferedByMissionEventOrOwnership) {
    using ServerDatas::StructureSkins;
    Table("mission", R"([{"id": "ROOF"}])");
    Table("world_structure_skin_v2", R"([{"id": "RED", "target_group_id": "ROOF", "mission": "ROOF"},
        {"id": "SNOW", "target_group_id": "ROOF", "mission": "ROOF", "event_check": "p,e:5,p:26"},
        {"id": "PLAIN", "target_group_id": "DOOR"},
        {"id": "WREATH", "target_group_id": "GATE", "mission": "EVENT_FINAL", "event_check": "p:26"}])");
    const auto snow = statics.world_structure_skin_v2.Get("SNOW"),
               wreath = statics.world_structure_skin_v2.Get("WREATH");
    Table("permanent_event",
          R"([{"id": 1, "event_id": 26, "week_days": "3", "end_date": "2021-01-01", "checker": "true"}])");
    State(R"({"stage_info": {"current_stage": 2}})");
    EXPECT_FALSE(snow->CheckEnabled());
    State(R"({"stage_info": {"current_stage": 3}})");
    // SNOW opens at current_stage 3 but isn't reached, as ROOF isn't cleared yet. WREATH is the
    // reverse: reached, with a mission that the mission table doesn't have, but not enabled.
    EXPECT_TRUE(snow->CheckEnabled());
    EXPECT_FALSE(snow->CheckReached());
    EXPECT_FALSE(wreath->CheckEnabled());
    EXPECT_TRUE(wreath->CheckReached());

    EXPECT_FALSE(StructureSkins::IsSkinChangeable("ROOF"));
    Clear("ROOF");
    EXPECT_TRUE(StructureSkins::IsSkinChangeable("ROOF"));
    State(R"({"structure_skins_set": {"DOOR": {"PLAIN": {}}, "GATE": {"WREATH": {}}}})");
    // Both skins are owned. PLAIN, with neither mission nor event, gives no choice at DOOR, while
    // WREATH makes GATE changeable although it isn't enabled.
    EXPECT_FALSE(StructureSkins::IsSkinChangeable("DOOR"));
    EXPECT_TRUE(StructureSkins::IsSkinChangeable("GATE"));
}

TEST_F(WorldTables, ACharacterTakesHisWorldFromHisRow) {
    Table("character", R"([{"id": "PIBBO", "world_id": "world_1", "idle_script_names": "a,,b"}])");
    // The character rows must be loaded before this: PIBBO gets world_1 from his row, and GHOST,
    // who has none, is logged as an error.
    State(R"({"character_set": {"PIBBO": {"id": "PIBBO", "index": "12,7", "direction": "None"},
        "GHOST": {"id": "GHOST", "index": "5", "visible": 0}}})");
    ExpectLog(ELog::ERROR, "[GHOST] Character has no world_id");
    const Json stored = Json::Parse(Stored(*model.character_set.Get("PIBBO")));
    EXPECT_EQ(
        stored.Write(),
        R"({"id":"PIBBO", "fixed":"False", "visible":"False", "index":"12,7", "world_id":"world_1", "direction":"None"})");
    EXPECT_EQ(model.character_set.Get("PIBBO")->Index(), Vector2(12, 7));
    // A lone "5" gives x = 5 and leaves y at 0.
    EXPECT_EQ(model.character_set.Get("GHOST")->Index(), Vector2(5, 0));
    // The empty name between the commas counts too, so "a,,b" makes 3.
    EXPECT_EQ(statics.character.Get("PIBBO")->IdleScriptCount(), 3);
    EXPECT_FALSE(statics.character.Get("PIBBO")->RandomClickScriptName());
}

TEST_F(WorldTables, AnEventsStructureBecomesOneOfTheWorld) {
    using ServerStatics::WorldStructure;
    Table("event_structure", R"([{"id": "RUG", "type": " carpet ", "enable_from_start": "TRUE"}])");
    WorldStructure rug;
    WorldStructure::ConvertEventStructureToWorldStructure(rug, *statics.event_structure.Get("RUG"));
    // The type is recognised despite the blanks and small letters, and is written back as
    // "Carpet".
    EXPECT_EQ(rug.type(), WorldStructure::EType::Carpet);
    EXPECT_EQ(ToJson(rug)["type"].View(), "Carpet");
    EXPECT_TRUE(rug.enable_from_start);
}

}  // namespace
