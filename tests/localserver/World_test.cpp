/*
 * Checks that the local server keeps the records of several worlds apart although one save holds
 * them together. The fixture uploads such a save, and the tests read it back through the calls for
 * the main worlds and for the event worlds. Event records carry a prefix such as EV_summer_19_ in
 * the save, which the replies leave out. Resets and area changes must touch only the world they
 * are meant for.
 */
#include "Online.h"
#include "WireClient.h"

namespace {

class ServedWorlds : public Online {
protected:
    ServedWorlds() {
        // The record of cook in the save is empty, so this row is what puts it into world_2.
        // Structures name their world themselves.
        serverOptions.tables.Set("character", R"([{"id": "cook", "world_id": "world_2"}])");
        ServeTable("mission", R"([{"id": "m1", "world_id": "world_1"}, {"id": "m2", "world_id": "world_2"}])");
        anna.LogIn();
        anna.Upload("", R"({
            "mission_stat_set": {"m1": {"clear": "1"}, "m2": {"clear": "1"}},
            "ev_mission_stat_set": {"EV_734_beach_1": {"clear": "1"}, "EV_735_ghost": {"clear": "1"}},
            "structure_stat_set": {"oven": {"world_id": "world_1"}, "mill": {"world_id": "world_2"},
                                   "EV_summer_19_sun_shade": {"world_id": "summer_19"}},
            "character_set": {"cook": {}, "EV_summer_19_cook": {}, "EV_halloween_19_bat": {}},
            "structure_skins_set": {"roofs": {"id": "roofs"}, "doors": {"id": "doors"}}})");
    }

    // The ids in the one collection that the call answers with.
    std::string Ids(const std::string& path, const WireClient::Arguments& arguments = {}) {
        // A space follows each id, so results can be joined with + and an empty collection gives
        // an empty string.
        std::string ids;
        for (const auto& [id, record] : anna.Call(path, arguments)[0].Members()) ids += std::string(id) + " ";
        return ids;
    }

    const WireClient::Arguments first = {{"season_num", "1"}}, second = {{"season_num", "2"}};
    const WireClient::Arguments summer = {{"world_id", "summer_19"}}, halloween = {{"world_id", "halloween_19"}};
    WireClient anna{"anna"};
};

}  // namespace

TEST_F(ServedWorlds, EachWorldGetsItsOwnRecordsUnderTheirPlainIds) {
    EXPECT_EQ(Ids("mission"), "m1 m2 ");
    EXPECT_EQ(Ids("eventworld/mission"), "beach_1 ghost ");
    EXPECT_EQ(Ids("structure", first), "oven ");
    EXPECT_EQ(Ids("eventworld/structure", summer), "sun_shade ");
    EXPECT_EQ(Ids("character", first), "");
    EXPECT_EQ(Ids("character", second), "cook ");
    EXPECT_EQ(Ids("eventworld/character", halloween), "bat ");
    EXPECT_EQ(Ids("skin"), "roofs doors ");
    EXPECT_EQ(Ids("skin", {{"group_id", "doors"}}), "doors ");
}

TEST_F(ServedWorlds, AResetLeavesTheOtherWorldsAlone) {
    anna.Batch({{"mission/reset", second}, {"structure/reset", second}, {"character/reset", second}});
    // The characters add nothing here, as cook belonged to season 2. The event's cook has the same
    // plain id and stays.
    EXPECT_EQ(Ids("mission") + Ids("structure") + Ids("character"), "m1 oven ");
    EXPECT_EQ(Ids("eventworld/character", summer), "cook ");

    anna.Batch({{"eventworld/missionreset", {{"event_id", "734"}}},
                {"eventworld/structurereset", summer},
                {"eventworld/characterreset", summer}});
    EXPECT_EQ(Ids("eventworld/structure", summer) + Ids("eventworld/character", summer), "");
    // The prefix of ghost names event 735, and only 734 was reset.
    EXPECT_EQ(Ids("eventworld/mission") + Ids("eventworld/character", halloween), "ghost bat ");

    EXPECT_EQ(Ids("mission/test/clear", {{"ids", "m2"}}), "m2 ");
    // Clearing works without an earlier record too: beach_2 wasn't in the save.
    EXPECT_EQ(Ids("eventworld/missionclear", {{"ids", "beach_2"}, {"event_id", "734"}, {"test", "True"}}), "beach_2 ");
    EXPECT_EQ(Ids("mission") + Ids("eventworld/mission", {{"event_id", "734"}}), "m1 m2 beach_2 ");
}

TEST_F(ServedWorlds, TheAreaMovesInTheWorldThatThePlayerIsIn) {
    // The save has no CURRENT_SEASON yet, so the area goes to world 1; after the upload the same
    // call changes world 2.
    EXPECT_EQ(anna.Call("stage/episode/set", {{"episode", "2"}})["episode_hvn_set"]["1"]["area"].AsInt(), 2);
    anna.Upload("", R"({"user_flag_set": {"CURRENT_SEASON": {"value": "2"}}})");
    anna.Call("stage/episode/set", {{"episode", "5"}});
    anna.Call("wepisode/set", {{"world_id", "734"}, {"area", "3"}});
    EXPECT_EQ(anna.Call("wepisode")["episode_hvn_set"].Write(),
              R"({"1":{"id":"1", "area":"2"}, "2":{"id":"2", "area":"5"}, "734":{"id":"734", "area":"3"}})");
}
