/*
 * Changes goods, items, stages, missions and skins without a server and checks what that leaves in
 * the offline log, in the records for the upload and in the model. A test fills its own tables,
 * makes calls on the server object or the offline manager, and then takes the pending entries out
 * with Saved(), which also fills `records`. A second Saved() therefore shows what came after the
 * first. The `note` callback adds a plus or a minus to `answers`, so that string tells in order
 * how the calls ended. Amounts carry on from step to step within a test, starting at 100 cash, 5
 * stars and 3 hearts.
 */
#include "Changes.h"
#include "core/GameConfig.h"
#include "data/TimeManager.h"
#include "data/model/records/Item.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/world/MissionStat.h"
#include "data/model/records/world/StructureSkins.h"

namespace {

class OfflineChangesTest : public Changes {
protected:
    // Both times are in milliseconds, 60'000 to the minute. The item must already be in the set,
    // as its record is used without a check.
    double MinutesLeft(const char* item) const {
        return (model.item_set.Get(item)->expiredTime - TimeManager::GetUnixTimeStampNow()) / 60'000;
    }
};

// An entry reads action, goods, sub id, amount after the change, change: 5 cash on top of 100
// gives 1012:1:0:105:5.
TEST_F(OfflineChangesTest, GoodsAreLoggedOrRefused) {
    // The cases run on one player in this order, so 105 cash less 110 is logged as -5. A case with
    // an error text expects a refusal without an entry.
    const struct {
        int action, goods, sub, change;
        const char *entry, *error = nullptr;
    } cases[] = {
        {1012, 1, 0, 5, "1012:1:0:105:5"},
        {2006, 1, 0, -110, "2006:1:0:-5:-110"},
        {2007, 8, 0, -2, "2007:8:0:3:-2"},
        {1014, 3, 3001, 3, "1014:3:3001:3:3"},
        {1015, 5, 9, 2, "1015:5:0:5:2"},
        {1012, 1, 0, 0, "", "변경된 내역이 없습니다.(ActionId: 1012, goods:1:0:0)"},
        {1012, 1, 0, -5, "", "일치하지 않습니다.(ActionId: 1012, goods:1:0:-5)"},
        {2002, 3, 7, 5, "", "일치하지 않습니다.(ActionId: 2002, goods:3:7:5)"},
        {1012, 2, 0, 5, "", "Invalid goods id[2]."},
        {999, 1, 0, 5, "", "offline_action has no such row"},
    };
    for (const auto& [action, goods, sub, change, entry, error] : cases) {
        EXPECT_EQ(offline.UpdateOfflineLog(action, goods, sub, change, true), !error) << action;
        EXPECT_EQ(Saved(), entry);
        if (error) ExpectLog(ELog::ERROR, error);
    }
    // 100 + 5 - 110: the refused cases moved nothing.
    EXPECT_EQ(model.user_attr->cash, -5);
}

// The last part of an entry is the time in milliseconds, cut to the whole second. The changes come
// at 0, 0.6 and 1.2 seconds, so the second gets 1 added to differ from the first, and the third
// opens a new second at 1767614401000.
TEST_F(OfflineChangesTest, EntriesOfOneSecondAreCountedThrough) {
    for (int i = 0; i < 3; ++i) {
        offline.UpdateOfflineLog(1012, 1, 0, 1, false);
        Frames(1, 0.6);
    }
    EXPECT_EQ(offline.GetOfflineVaildateData()->data.offlineLog,
              "1012:1:0:101:1:1767614400000;1012:1:0:102:1:1767614400001;1012:1:0:103:1:1767614401000;");
}

TEST_F(OfflineChangesTest, TimedItemsStartAnewAndEndlessOnesPoolTheirTime) {
    Table("item", R"([{"id": 7, "type": 7, "value": 60}, {"id": 81, "type": 8, "inf_type": "a", "value": 30},
                      {"id": 82, "type": 8, "inf_type": "a", "value": 60}, {"id": 83, "type": 8, "inf_type": "b", "value": 5},
                      {"id": 84, "type": 8, "inf_type": "null", "value": 5}])");
    // Four of item 7 are logged as one, because a timed item is held or not held. Item 84, whose
    // kind is the text "null", is counted: 2.
    offline.GrantAll(1004, "3:7:4,3:81:1,3:83:1,3:84:2");
    // Ten minutes pass, which leaves item 81 with 20 of its 30.
    Frames(10, 60);
    // Item 7 is back at its full 60 minutes. Items 81 and 82 share kind "a", so their time adds up
    // to 20 + 30 + 60 = 110, held by 82 alone, and 81 ends with an expiry of 0.
    offline.GrantAll(1004, "3:7:1,3:81:1,3:82:1");
    // Taking 9 where one is held stops at 0 and logs -1.
    offline.UpdateOfflineLog(2002, 3, 83, -9, true);
    EXPECT_EQ(Saved(), "1004:3:7:1:1 1004:3:81:1:1 1004:3:83:1:1 1004:3:84:2:2 "
                       "1004:3:7:1:0 1004:3:81:1:0 1004:3:82:1:1 2002:3:83:0:-1");
    EXPECT_EQ(MinutesLeft("7"), 60);
    EXPECT_EQ(MinutesLeft("82"), 110);
    EXPECT_EQ(model.item_set.Get("81")->expiredTime, 0);
}

TEST_F(OfflineChangesTest, Hearts) {
    // The player has 3 hearts already, so this succeeds without an entry.
    server.userAttr_heart_sync(note, 3, 1000, false);
    server.userAttr_heart_sync(note, 5, 2000, false);
    // With false as the third argument the clock of the hearts stays at the 2000 of the last sync.
    server.userAttr_heart_decr(note, 1, false, true);
    EXPECT_EQ(model.user_attr->heart_last_changed, "2000");
    server.userAttr_heart_decr(note, 1, true, false);
    server.userAttr_heart_sync(note, 0, 3000, false);
    EXPECT_EQ(Saved(), "1011:5:0:5:2 2001:5:0:4:-1 2001:5:0:3:-1 1011:5:0:0:-3");
    EXPECT_EQ(answers, "+++++");
}

TEST_F(OfflineChangesTest, StagesItemsAndPackages) {
    Table("stage_reward", R"([{"stage_index": 4, "item_ids": "1:0:50,3:3001:2"}])");
    Table("item_package", R"([{"id": 1, "cash": 70, "item_ids": "3:3002:1,5:0:2"}, {"id": 2, "item_ids": "1:0:5"}])");
    server.stage_attr_set(note, 4, Json::Parse(R"({"cash": 7, "star_cnt": 1})"), true);
    server.stage_info_set(note, 5, 2, false, true);
    EXPECT_EQ(server.stage_reward_clear(note, 4, "normal", false, true).api, "");
    // Cash goes 100, 107, 157. The rewards of the stage's row are entries of their own, one for
    // each kind of goods.
    EXPECT_EQ(Saved(), "1012:1:0:107:7 1006:5:0:4:1 1014:1:0:157:50 1014:3:3001:2:2 1013:8:0:6:1");
    EXPECT_EQ(records["stage_set"].Write(), R"({"4":{"star_cnt":"1", "cl_rwd_normal":"1767614400000"}})");
    EXPECT_EQ(records["stage_info"]["current_stage"].AsInt(), 5);

    // No cash was won and stage 5 has no reward row, so the star is all that gets logged.
    server.stage_attr_set(note, 5, Json::Parse(R"({"cash": 0})"), true);
    server.stage_reward_clear(note, 5, "normal", true, true);
    // The price is the 70 of the package's row, 157 - 70 = 87, and not the 9 that is passed in.
    server.payment_package(note, 1, "shop", 9, false);
    server.item_use(note, 1, Json::Object(), false);
    EXPECT_EQ(Saved(), "1013:8:0:7:1 2006:1:0:87:-70 1004:3:3002:1:1 1004:5:0:6:2");
    EXPECT_EQ(std::exchange(answers, ""), "+++++++");

    server.payment_package(note, 2, "shop", 1, false);
    server.payment_package(note, 3, "shop", 1, false);
    // One of the two 3001 is used. Neither the zero amount nor 3003, which the player doesn't
    // have, leaves an entry.
    server.item_use(note, 1, Json::Parse(R"({"3001": 1, "3002": 0, "3003": 1})"), false);
    server.item_add(note, "3001", 1, false);
    ExpectLog(ELog::ERROR, "변경된 내역이 없습니다.");
    ExpectLog(ELog::ERROR, "item_package has no row 3");
    EXPECT_EQ(Saved(), "2002:3:3001:1:-1");
    EXPECT_EQ(answers, "---");
}

TEST_F(OfflineChangesTest, Missions) {
    Table("mission", R"([{"id": "A", "star": 3, "item_ids": "1:0:5,3:3001:1"}, {"id": "B", "item_ids": "null"},
                         {"id": "T", "star": 1, "duration": 600, "item_ids": "1:0:1"}, {"id": "C", "star": 1}])");
    // The blank after the comma does no harm. A costs 3 of the 5 stars, and B, without a star cost
    // or rewards, leaves just its record.
    server.mission_clear(note, "A, B", false, false);
    EXPECT_EQ(Saved(), "2007:8:0:2:-3 1008:1:0:105:5 1008:3:3001:1:1");
    EXPECT_EQ(records["mission_stat_set"]["B"].Write(),
              R"({"id":"B", "count":"0", "tm":"1767614400000", "clear":"1"})");

    // A timed mission takes its star at the start, so the clear below doesn't log it again.
    server.mission_set(note, "T", Json::Object(), false);
    EXPECT_EQ(Saved(), "2007:8:0:1:-1");
    Frames(1, 60);
    server.mission_set(note, "T", Json::Object().Set("count", 2), false);
    // Called for the records. The end is still the start plus 600 seconds, although a minute has
    // passed since.
    Saved();
    EXPECT_EQ(records["mission_stat_set"]["T"]["complete_tm"].AsText(), "1767615000000");
    // Finishing early costs these 5 cash, 105 - 5 = 100, before the reward of 1 is added.
    model.mission_stat_set.Get("T")->TimeMissionPrice = 5;
    server.mission_clear(note, "T", true, false);
    EXPECT_EQ(Saved(), "2003:1:0:100:-5 1008:1:0:101:1");
    EXPECT_EQ(std::exchange(answers, ""), "++++");

    // Without this row the star that C costs can't be logged, so its clear has to fail as a whole.
    statics.offline_action.Remove(2007);
    for (const char* ids : {"", "X", "C"}) server.mission_clear(note, ids, false, false);
    for (const char* error : {"inMissionIds is Null or Empty", " X is not contained.", "has no such row"})
        ExpectLog(ELog::ERROR, error);
    EXPECT_EQ(answers, "---");
    EXPECT_EQ(Saved(), "");
    EXPECT_FALSE(records);
    EXPECT_FALSE(model.mission_stat_set.Has("C"));
}

TEST_F(OfflineChangesTest, AnEventsMissionThatCantBePaidChangesNothing) {
    Table("event_mission", R"([{"id": "FREE", "item_ids": "1:0:5"}, {"id": "DEAR", "price": 9, "item_ids": "1:0:7"}])");
    // Refused under 734, while the same mission goes through under 900 below. FREE leaves a record
    // but no entry: the cash goes straight from 100 to 107.
    server.eventworld_missionClear(note, "DEAR", 734, false, false);
    EXPECT_FALSE(model.ev_mission_stat_set.Has("DEAR"));
    server.eventworld_missionClear(note, "FREE", 734, false, false);
    server.eventworld_missionClear(note, "DEAR", 900, false, false);
    EXPECT_EQ(answers, "-++");
    EXPECT_EQ(Saved(), "1025:1:0:107:7");
    EXPECT_EQ(records["ev_mission_stat_set"].Count(), 2);
    EXPECT_EQ(records["ev_mission_stat_set"]["EV_734_FREE"]["event_id"].AsInt(), 734);
}

TEST_F(OfflineChangesTest, SkinsAndTheWorldOfAnEvent) {
    Table("world_structure_skin_v2", R"([{"id": "R1", "target_group_id": "ROOF", "price": "1:0:10"},
        {"id": "R2", "target_group_id": "ROOF", "price": "1:0:20,8:0:0"}, {"id": "R3", "target_group_id": "ROOF", "price": "1:0:30"},
        {"id": "R4", "target_group_id": "ROOF", "price": "1:0:40", "event_check": "p:1"}])");
    // All the purchases together log a single payment of 20 cash, which is R2's price.
    server.skin_buySkin(note, "R1,R4,R2", false, false);
    server.skin_buySkin_real(note, "R3", true, false);
    EXPECT_EQ(model.structure_skins_set.Get("ROOF")->usingSkinId(), "R3");
    server.skin_changeSkin(note, "R2", false);
    EXPECT_EQ(Saved(), "2003:1:0:80:-20");
    std::string uses;
    // The skins stand in the order in which they were bought, R1, R4, R2, R3, so the 1 in third
    // place is R2.
    for (const auto& [id, skin] : records["structure_skins_set"]["ROOF"].Members()) uses += skin["use"].AsText();
    EXPECT_EQ(uses, "0010");

    GameConfig::SetWorldMapInfo(GameConfig::summer_19, {});
    // The new world isn't in force at once, and the record's key depends on it.
    ASSERT_TRUE(WaitUntil(GameConfig::IsEventWorld, 1));
    server.structure_set(note, Json::Parse(R"({"HUT": {"enable": true}})"), false);
    Saved();
    // The key for the server names the event's world, while the record and the model keep the
    // plain id.
    EXPECT_EQ(records["structure_stat_set"]["EV_summer_19_HUT"]["id"].AsText(), "HUT");
    EXPECT_TRUE(model.structure_stat_set.Has("HUT"));
}

}  // namespace
