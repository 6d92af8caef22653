#include "Headless.h"
#include "Setting.h"
#include "core/GameConfig.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/Friend.h"
#include "data/model/records/Item.h"
#include "data/model/records/Maintenance.h"
#include "data/model/records/Message.h"
#include "data/model/records/RecordJson.h"
#include "data/model/records/Stage.h"
#include "data/model/records/StageInfo.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/UserEventGift.h"
#include "data/model/records/UserFlag.h"
#include "data/model/records/UserProfile.h"
#include "data/model/records/WendelReward.h"
#include "data/model/records/world/Character.h"
#include "data/statics/Item.h"
#include "data/statics/Statics.h"
#include "engine/files/Preferences.h"
#include "engine/values/Text.h"

namespace {

using namespace ServerDatas;

template <class T> T Decoded(std::string_view json) {
    T record;
    DecodeFromJson(record, Json::Parse(json));
    return record;
}

class PlayerRecords : public Headless {
protected:
    PlayerRecords() { model.Init(true); }
    ~PlayerRecords() override {
        model.Init(true);
        Statics::Instance().item.Clear();
        Statics::Instance().systems.Clear();
    }

    ServerModel& model = ServerModel::Instance();
};

TEST_F(PlayerRecords, AnyTextOfTheServerIsReadAndOnlyWhatThereIsIsWritten) {
    UserAttr player = Decoded<UserAttr>(R"({"cash":" -7 ", "heart":1.5, "star":"12abc", "tie":1600000000123,
        "coin":99999999999, "level":12.50, "exp":{"a":1}, "win":null, "lose":"NONE", "tz":true,
        "parlo_cash_buy":"3"})");
    EXPECT_EQ(player.parlo_cash_buy, 3);
    EXPECT_EQ(player.lose, "NONE");
    EXPECT_EQ(EncodeAsJson(player).Write(), R"({"coin":"0", "cash":"-7", "heart":"0", "level":"12.50", )"
                                            R"("tie":"1600000000123", "star":"0", "tz":"true"})");

    DecodeFromJson(player, Json::Object().Set("heart", 4));
    EXPECT_EQ(EncodeAsJson(player).Write(), R"({"coin":"0", "cash":"-7", "heart":"4", "level":"12.50", )"
                                            R"("tie":"1600000000123", "star":"0", "tz":"true"})");

    EXPECT_EQ(EncodeAsJson(StageInfo()).Write(), R"({"current_stage":"0", "current_episode":"0"})");
    EXPECT_EQ(EncodeAsJson(Decoded<Stage>(R"({"cash":"5", "star_cnt":"1"})")).Write(), R"({"star_cnt":"1"})");
}

// As the story of December 2026 has left them: Ferrow in front of Pibbo, who has the cell 28,33, and Quenby at the
// mill.
TEST_F(PlayerRecords, WhoeverWasLeftInFrontOfAFriendOrBehindStandsElsewhere) {
    const auto cellOf = [](const char* id, const char* cell) {
        return Decoded<Character>(Text::Format(R"({{"id":"{0}", "world_id":"world_1", "index":"{1}"}})", id, cell))
            .Index();
    };
    EXPECT_EQ(cellOf("NPC_FERROW", "26,31"), Vector2(27, 29));
    EXPECT_EQ(cellOf("NPC_FERROW", "26,34"), Vector2(26, 34));
    EXPECT_EQ(cellOf("NPC_TAMSIN", "26,31"), Vector2(26, 31));
    EXPECT_EQ(cellOf("CHAR_QUENBY", "42,30"), Vector2(32, 31));
}

TEST_F(PlayerRecords, ItemsKnowWhenTheyRunOutAndWhatTheyMakeEndless) {
    auto row = std::make_shared<ServerStatics::Item>();
    row->inf_type = "heart";
    Statics::Instance().item.Set(7, row);
    Item item = Decoded<Item>(R"({"count":5, "item_id":7, "expire_at":"soon", "event_end_at":1600000000000})");
    EXPECT_EQ(item.inf_type, "heart");
    EXPECT_EQ(item.expiredTime, 0);
    EXPECT_EQ(item.eventExpiredTime, 1600000000000);
    EXPECT_EQ(EncodeAsJson(item).Write(), R"({"count":"5", "item_id":"7", "expire_at":"soon"})");
    item.SetExpireTime(1600000000123);
    EXPECT_EQ(item.expire_at, "1600000000123");
    EXPECT_EQ(Decoded<Item>(R"({"item_id":8})").inf_type, "");
}

TEST_F(PlayerRecords, AHiddenRewardIsTypeItemAndCount) {
    struct Case {
        const char* ids;
        WendelReward::Type type;
        const char* item;
        int count;
    };
    for (const Case& c : {Case{"3:12:2", WendelReward::Type::Item, "12", 2},
                          {"", WendelReward::Type::None, "", 0},
                          {"1", WendelReward::Type::Cash, "", 0}}) {
        WendelReward reward;
        DecodeFromJson(reward, Json::Object().Set("item_ids", c.ids));
        EXPECT_EQ(reward.rewardType, c.type) << c.ids;
        EXPECT_EQ(reward.itemId, c.item) << c.ids;
        EXPECT_EQ(reward.rewardCount, c.count) << c.ids;
    }
}

TEST_F(PlayerRecords, FlagsAreTextsByName) {
    UserFlagExtension::Set(model.user_flag_set, "COUNT", "3");
    const auto before = UserFlagExtension::Get(model.user_flag_set, "COUNT");
    UserFlagExtension::Set(model.user_flag_set, "COUNT", "1600000000123");
    EXPECT_EQ(before->value, "3");
    EXPECT_EQ(UserFlagExtension::GetText("COUNT"), "1600000000123");
    EXPECT_EQ(UserFlagExtension::GetText("missing"), "");

    for (const auto& [season, key] : {std::pair("2", "WORLD_MAP_DATA_2"),
                                      {"734", "EVENT_WORLD_DATA_SUMMER"},
                                      {"735", "EVENT_WORLD_DATA_HALLOWEEN"},
                                      {"1", "WORLD_MAP_DATA"}}) {
        UserFlagExtension::Set(model.user_flag_set, UserFlagExtension::CURRENT_SEASON, season);
        EXPECT_EQ(UserFlagExtension::WORLD_MAP_DATA(), key);
    }
}

TEST_F(PlayerRecords, TheStateIsSearchedForWhatCounts) {
    ASSERT_TRUE(model.ParseServerResponse(R"({"_stm":1600000000000, "data":{
        "maintenance_list":[{"id":"1", "enabled":"0"}, {"id":"2", "enabled":""}, {"id":"3", "enabled":"1"}],
        "user_event_gift_list":[{"id":"4", "gift_code":"a"}, {"id":"5", "gift_code":"b"}],
        "user_info":{"id":"7"}, "user_profile_set":{"7":{"img_visible":"1"}, "8":{"img_visible":"true"}},
        "message_set":{"1":{"m_type":8, "campaign":"spring"}, "2":{"m_type":2}, "3":{"m_type":"8"}}}})"));
    EXPECT_EQ(model.GetMaintenance()->id, "3");
    EXPECT_EQ(model.GetUserEventGift("b")->id, "5");
    EXPECT_FALSE(model.GetUserEventGift("B"));
    EXPECT_TRUE(model.IsAllowedProfileOpen());
    EXPECT_FALSE(model.IsAllowedProfileOpen("8"));
    EXPECT_FALSE(model.IsAllowedProfileOpen("9"));
    EXPECT_EQ(model.GetMessagesByType(EMessageType::GIFT_SEND).size(), 2u);
    EXPECT_EQ(model.GetMessagesByCampaign("spring").size(), 1u);
}

TEST_F(PlayerRecords, FriendsAreRememberedForSomeMinutes) {
    const auto reply = [&](double minutes, const char* friends) {
        Json json = Json::Object().Set("_stm", 1600000000000 + minutes * 60'000);
        EXPECT_TRUE(model.ParseServerResponse(json.Set("data", Json::Parse(friends)).Write()));
    };
    UseSetting("friend_set_cache_period", "30");

    reply(0, R"({"user_info":{"id":"7"},
        "friend_set":{"p1":{"user_id":"1", "heart_snd_tm":"5", "user_data":{"sess_tm":"9"}}}})");
    model.AllowUpdateTime();
    model.CacheFriendSet();
    reply(20, R"({"friend_set":{"p2":{"user_id":"2"}}})");
    model.CacheFriendSet();  // the time of the first one goes on to count

    model.friend_set.Clear();
    reply(30, "{}");
    ASSERT_TRUE(model.LoadFriendSetFromFile());
    EXPECT_EQ(model.friend_set.Count(), 2);
    EXPECT_EQ(EncodeAsJson(*model.friend_set_by_user_id.Get("1")).Write(),
              R"({"user_id":"1", "user_data":{"sess_tm":"9"}, "closeness_pt":"0", )"
              R"("invite_snd_tm":"0", "heart_snd_tm":"5", "heart_rqt_tm":"0"})");

    model.friend_set.Clear();
    reply(30 + 1.0 / 60'000, "{}");
    EXPECT_FALSE(model.LoadFriendSetFromFile());
    EXPECT_EQ(model.friend_set.Count(), 0);
}

}  // namespace
