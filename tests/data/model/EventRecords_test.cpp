/*
 * Checks how the records of events, races and rankings read the server's replies, look up their
 * static rows, and are cached or written as JSON. State parses a reply into the shared model,
 * Table adds static rows, and Cached passes the model through its bytes. Replies within a test
 * build on what earlier ones left in the model, so their order matters.
 */
#include "data/Tables.h"
#include "data/model/records/Ranking.h"
#include "data/model/records/RecordJson.h"
#include "data/model/records/events/TaroInfo.h"
#include "data/model/records/races/HeroInfo.h"
#include "data/model/records/races/RoyaleInfo.h"
#include "data/model/records/tube/TubeInfo.h"
#include "data/model/records/tube/TubeUserInfo.h"
#include "data/statics/events/TaroItem.h"
#include "data/statics/events/WendelTypeHvn.h"
#include "data/statics/rewards/RankingFinalReward.h"
#include "engine/values/FieldsBinary.h"

namespace {

class EventRecords : public Tables {
protected:
    // Reads the model's bytes into a separate model, so a value worked out while parsing a reply
    // is there only if it was cached or can be worked out again. The type is named outright
    // because both sides must list the same fields.
    QorServerModel Cached() const {
        QorServerModel loaded;
        EXPECT_TRUE(FromBytes(ToBytes<QorServerModel>(model), loaded));
        return loaded;
    }
};

TEST_F(EventRecords, ACardsDayIsInThePlayersTimeZoneAndIsCached) {
    // The card came at 23:30. An hour later it is 00:30 on the 6th, an hour earlier still the 5th.
    // Without a time zone, or with a taro_info that is no record, the date stays as it was sent.
    for (const auto& [player, day] : {std::pair(R"({"time_zone": 1})", "2020-03-06"),
                                      {R"({"time_zone": -1})", "2020-03-05"},
                                      {"{}", "2020-03-05"},
                                      {"0", "2020-03-05"}}) {
        State(R"({"taro_info": )" + std::string(player) +
              R"(, "taro_card_set": {"a": {"id": 2, "received_date": "2020-03-05 23:30:00"}}})");
        EXPECT_EQ(model.taro_card_set.Get("a")->Date().Plain(), Date(day)) << player;
        EXPECT_EQ(Cached().taro_card_set.Get("a")->Date().Plain(), Date(day)) << player;
    }
}

TEST_F(EventRecords, ACardWithoutADateTakesNothingElseWithIt) {
    Log::Recorder log;
    State(R"({"taro_card_set": {"a": {"id": 1, "received_date": "soon"}, "b": {"id": 2, "received_date": "none"}},
        "left": 4})");
    // "soon" can't be read as a date, yet the card counts as received, with an empty date. "none"
    // stands for a card not received, so it causes no warning and the log below has just one.
    EXPECT_TRUE(model.taro_card_set.Get("a")->IsReceived());
    EXPECT_EQ(model.taro_card_set.Get("a")->Date().Plain(), DateTime());
    EXPECT_FALSE(model.taro_card_set.Get("b")->IsReceived());
    // This field follows the cards in the reply, so it shows that reading went on after the bad
    // date. The number 4 is kept as text.
    EXPECT_EQ(model.left, "4");
    EXPECT_EQ(log.Count(ELog::WARNING), 1) << log.Text();
}

TEST_F(EventRecords, TheDeckIsMadeOnceFromTheFirstCardsThatCome) {
    // Asking too early gives nothing, but doesn't settle it: the deck is still made once there are
    // rows.
    EXPECT_FALSE(statics.taro_card());
    // Only the first row gets into the deck: the second names no card, the third is no card
    // reward, and the fourth repeats card 4.
    Table("taro_item", R"([{"id": 1, "reward_type": "card", "card_id": 4}, {"id": 2, "reward_type": "card"},
        {"id": 3, "reward_type": "final", "card_id": 5}, {"id": 4, "reward_type": "card", "card_id": 4}])");
    ASSERT_TRUE(statics.taro_card());
    // The deck exists by now, so card 1 doesn't get into it.
    Table("taro_item", R"([{"id": 5, "reward_type": "card", "card_id": 1}])");
    ASSERT_EQ(statics.taro_card()->Count(), 1);
    EXPECT_EQ(statics.taro_card()->Get(4)->id, 1);
}

TEST_F(EventRecords, WendelHidesInTheFirstPictureOfHisNameThatHasAShape) {
    using ServerStatics::WendelTypeHvn;
    // The first picture has two cells where 2x2 needs four, so it has no shape. The second has six
    // for its 3X2, where the capital X and the line break do no harm. The third would fit and has
    // the exact name, but comes too late.
    Table("wendel_type_hvn", R"([{"id": 1, "img_name": "asleep_1", "size": "2x2", "data": "1,1"},
        {"id": 2, "img_name": "asleep_2", "size": "3X2", "data": "0,1,2,\r\n1,1,0"},
        {"id": 3, "img_name": "asleep", "size": "1x1", "data": "1"}])");
    EXPECT_FALSE(WendelTypeHvn::Find("awake"));
    const auto shape = WendelTypeHvn::Find("asleep")->GetShape().value();
    EXPECT_EQ(shape.width, 3);
    // Only a 1 covers a cell, row by row: "0,1,2" gives false, true, false.
    EXPECT_EQ(shape.covers, (std::vector{false, true, false, true, true, false}));
}

TEST_F(EventRecords, TheTubesLimitsComeInsideTheRewardAndAreCached) {
    State(R"({"tube_user_info": {"reward": {"reset_cnt": "2", "item_cnt": {"9": 3, "7": "1", "a": 4, "b": 5}}}})");
    const auto player = Cached().tube_user_info;
    // The keys become numbers. "a" and "b" both turn into 0, where the later value, 5, replaces
    // the 4.
    EXPECT_EQ(ToJson(player->tubeUserItemInfo).WriteCompact(),
              R"({"date":"","reset_cnt":2,"item_cnt":{"9":3,"7":1,"0":5}})");
    EXPECT_EQ(EncodeAsJson(*player).Write(),
              R"({"is_tutorial_complete":"False", "first_item_received":"False", "is_run_over":"True"})");

    // A reward that is no record still gives limits, all at their defaults, while a reply without
    // any reward leaves none.
    State(R"({"tube_user_info": {"reward": "later"}})");
    EXPECT_EQ(model.tube_user_info->tubeUserItemInfo->reset_cnt, 0);
    State(R"({"tube_user_info": {}})");
    EXPECT_FALSE(model.tube_user_info->tubeUserItemInfo);
}

TEST_F(EventRecords, TheRunningTubeGameHasAnEntryOfItsOwn) {
    State(R"({"user_info": {"id": 7}, "tube_info": {"img_url": "me.png", "cnt": 40}})");
    ServerDatas::TubeInfo run;
    // The run takes the picture from the player's record but starts at 0 instead of its 40. The
    // user id comes from user_info.
    run.SetMyCurrentRecord(model.tube_info.get());
    EXPECT_TRUE(run.IsMyCurrentRecord);
    EXPECT_EQ(EncodeAsJson(run).Write(), R"({"rank":"0", "user_id":"7", "cnt":"0", "img_url":"me.png"})");
    // Without a record there is no picture to take over, and the count may go below zero.
    run.SetMyCurrentRecord(nullptr);
    run.UpdateMyCount(-3);
    EXPECT_EQ(EncodeAsJson(run).Write(), R"({"rank":"0", "user_id":"7", "cnt":"-3"})");
    DecodeFromJson(run, Json::Object());
    EXPECT_FALSE(run.IsMyCurrentRecord);
}

TEST_F(EventRecords, TheHerosEntryIsFetchedUnlessItIsOfThisRun) {
    struct Case {
        const char* entry;
        bool isFetched, isRewardable;
    };
    // Asked about race 5, an entry has to be a record of that race with a start stage above 0 to
    // be kept. Numbers may come as text with blanks around them, as in " 3 ".
    for (const Case& c : {Case{"0", true, false},
                          {R"({"race_id": 5, "start_stage": 0, "clear_stage": 7.5})", true, false},
                          {R"({"race_id": 4, "start_stage": 12, "clear_stage": 3, "rank": 2})", true, false},
                          {R"({"race_id": 5, "start_stage": 12, "clear_stage": " 3 ", "rank": "-"})", false, true}}) {
        State(R"({"hero_info": )" + std::string(c.entry) + "}");
        EXPECT_EQ(ServerDatas::HeroInfo::IsCheckServerModel(5), c.isFetched) << c.entry;
        EXPECT_EQ(model.hero_info && model.hero_info->IsRewardable(), c.isRewardable) << c.entry;
    }
}

TEST_F(EventRecords, ARankFallsIntoTheNarrowestBand) {
    ServerDatas::Ranking entry;
    EXPECT_FALSE(entry.GetRankInfo());
    Table("ranking_final_reward",
          R"([{"id": 1, "limit": 10}, {"id": 2, "limit": 100}, {"id": 3, "limit": 1}, {"id": 4, "limit": 3}])");
    // The row with the smallest limit that still holds the rank is taken, whatever the order of
    // the rows: 2 goes to 3, and 10 to 10. 500 is past them all and gets the widest, 100, while an
    // empty rank gets the narrowest.
    for (const auto& [rank, limit] : {std::pair("2", 3), {"10", 10}, {"500", 100}, {"", 1}}) {
        entry.SetRank("7", "Pibbo", rank, "0");
        EXPECT_EQ(entry.GetRankInfo()->limit, limit) << rank;
        EXPECT_EQ((ServerDatas::SeasonRank{"1", rank}.GetRankInfo()), entry.GetRankInfo()) << rank;
    }

    State(R"({"ranking_list": [{"user_id": 7, "rank": 0, "point": 0, "updated": "today"},
        {"user_id": 7, "rank": -1, "point": 0, "updated": "today"}, {"user_id": 7, "rank": 1, "point": 0, "updated": "none"}]})");
    // A rank of 0 is valid, but -1 isn't, nor is a row whose update is "none".
    for (const auto& row : model.ranking_list) EXPECT_EQ(row->IsValidRanker(), row == model.ranking_list[0]);
}

TEST_F(EventRecords, TheRoyaleKnowsThePlayersTeamAndGoal) {
    // A royale_race_info of 0 is no record, so the player has no team yet. The next reply brings
    // just the team and leaves the sections in place.
    State(R"({"royale_race_info": 0, "royale_private_info": {"cnt": 100},
        "royale_section_info_set": {"a": {"group_id": 3}, "b": {"group_id": 4}}})");
    EXPECT_FALSE(model.royale_section_info_set.Get("a")->IsMyTeam());
    State(R"({"royale_race_info": {"group_id": 3}})");
    EXPECT_TRUE(model.royale_section_info_set.Get("a")->IsMyTeam());
    EXPECT_FALSE(model.royale_section_info_set.Get("b")->IsMyTeam());

    EXPECT_TRUE(model.royale_private_info->IsRewardable());
    // The goal is looked up at each question, so 101 takes the reward away from a count of 100
    // without a new reply.
    Table("systems", R"([{"key": "royale_personal_mission_goal", "value": 101}])");
    EXPECT_FALSE(model.royale_private_info->IsRewardable());
}

}  // namespace
