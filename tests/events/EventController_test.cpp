#include "events/EventController.h"

#include "WireClient.h"
#include "data/model/records/Message.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/messages/MessageStat.h"
#include "events/EventRows.h"
#include "events/prizes/PopupDeliveryComplete.h"
#include "events/prizes/PopupGetUserAddress.h"
#include "events/prizes/PopupWinEvent.h"
#include "events/shared/RewardsAtArrival.h"
#include "localserver/Database.h"
#include "ui/popup/PopupSimple.h"

namespace {

class Campaigns : public EventRows {
protected:
    void Begin() {
        campaigns->InitializeController();
        Json calls = Json::Array();
        campaigns->RequestEssentialServerModel(calls);
        ASSERT_TRUE(Answers([&](auto done) { Calls().batch(done, calls); }));
        campaigns->UpdateManualy();
    }
    // What an arrival on the map would announce.
    std::string Claimed() {
        Finish(EventController::Co_ClaimRewards(campaigns));
        std::string all;
        for (const auto& reward : campaigns->GetRewardsByConditionType(EventController::ALL_CONDITIONS))
            all +=
                Text::Format("{0} {1}x{2}, ", reward.targetEvent->campaign, reward.rewardType, reward.rewardQuantity);
        campaigns->ClearRewards();
        return all;
    }
    static int Cash() { return Model().user_attr->cash; }
    void Write(const std::string& field, const std::string& text) {
        TapControl(field);
        Input::Type(text);
        Frames(2);
    }

    std::shared_ptr<EventController> campaigns = std::make_shared<EventController>();
};

class Prizes : public Campaigns, public testing::WithParamInterface<const char*> {};

}  // namespace

TEST_F(Campaigns, EachPaysWhenItIsEarnedAndAsOftenAsItsRowSays) {
    Serve("events", R"([
        {"id": 1, "campaign": "reach", "condition_type": 701, "condition_val": "6", "item_ids": "1:0:10,3:3001:2"},
        {"id": 2, "campaign": "more", "condition_type": 702, "condition_val": "2", "item_ids": "1:0:20", "max_count": 2},
        {"id": 3, "campaign": "daily", "condition_type": 712, "item_ids": "1:0:1", "limit_per_day": 1},
        {"id": 4, "campaign": "odd", "condition_type": 708, "item_ids": "1:0:999"},
        {"id": 5, "campaign": "over", "condition_type": 712, "item_ids": "1:0:999", "ui_out": "2026-01-02"},
        {"id": 6, "campaign": "double", "condition_type": 101, "condition_val": "coins_1", "item_ids": "1:0:999"}])");
    SignIn(5);
    Begin();
    const int before = Cash();
    EXPECT_FALSE(campaigns->IsAvailable(708));
    EXPECT_EQ(Claimed(), "daily 1x1, ");
    EXPECT_EQ(Claimed(), "");
    Reach(7);
    Device::SetNetworkStatus("NOT_CONNECTED");
    EXPECT_EQ(Claimed(), "");
    Device::SetNetworkStatus("WIFI");
    EXPECT_EQ(Claimed(), "reach 1x10, reach 3x2, more 1x20, ");
    EXPECT_EQ(Claimed(), "");
    Reach(9);
    Frames(24, 3600);
    Begin();
    EXPECT_EQ(Claimed(), "more 1x20, daily 1x1, ");
    Reach(11);
    EXPECT_EQ(Claimed(), "");

    campaigns->BoughtOnePlusOneItem("coins_2");
    campaigns->BoughtOnePlusOneItem("coins_1");
    Wait(0.5);
    EXPECT_EQ(std::ranges::count(Paths(), "event/update"), 1);
    EXPECT_EQ(Cash(), before + 52);
}

TEST_F(Campaigns, ARefusedClaimIsNotAnnouncedAndNotTriedAgain) {
    Serve("events", R"([{"id": 1, "campaign": "gift", "condition_type": 712, "item_ids": "1:0:10"}])");
    SignIn(5);
    Begin();
    ASSERT_TRUE(
        Answers([](auto done) { Calls().event_update(done, "gift", "", {}, false); }));  // the list is stale now
    const RoutineHandle claim = PopupManager::Instance().StartRoutine(EventController::Co_ClaimRewards(campaigns));
    ASSERT_TRUE(WaitUntil([&] {
        if (Top() && Top()->IsOpened() && !Top()->IsAnimating()) Top()->OnAndroidBackbutton();
        return !claim;
    }));
    EXPECT_TRUE(campaigns->GetRewardsByConditionType(712).empty());
    EXPECT_FALSE(campaigns->IsActivated("gift"));
}

TEST_F(Campaigns, WhatWasPaidUnseenIsShownLater) {
    Serve("events", R"([{"id": 1, "campaign": "gift", "condition_type": 712, "item_ids": "1:0:10"},
                        {"id": 2, "campaign": "reach", "condition_type": 701, "condition_val": "7", "item_ids": "1:0:20"}])");
    SignIn(5);
    Begin();
    const int before = Cash();
    Order("batch", {Fault::LOSE_REPLY});
    GivingUp([&] {
        EXPECT_EQ(Claimed(), "");
        EXPECT_THAT(RewardsAtArrival::Show(), testing::IsEmpty());
    });
    Reach(7);
    EXPECT_EQ(Claimed(), "reach 1x20, ");
    EXPECT_THAT(RewardsAtArrival::Show(), testing::ElementsAre("1:0:30")) << "nobody has announced either";
    Pull();
    EXPECT_EQ(Cash(), before + 30);
}

TEST_F(Campaigns, TheServerPaysOnlyWhatIsOwedAndInStock) {
    Serve("events",
          R"([{"id": 1, "campaign": "reach", "condition_type": 701, "condition_val": "6", "item_ids": "1:0:10"},
                        {"id": 2, "campaign": "now", "condition_type": 712, "item_ids": "event_gifts"},
                        {"id": 3, "campaign": "post", "condition_type": 712, "item_ids": "event_gifts", "msg_type": 1501}])");
    Serve("event_gifts", R"([{"code": "purse", "campaign": "now", "weight": 1, "budget": 1, "item_ids": "1:0:70"},
                             {"code": "blank", "campaign": "now", "weight": 0, "item_ids": "1:0:1"},
                             {"code": "jar", "campaign": "post", "weight": 1, "item_ids": "1:0:5"}])");
    WireClient anna("anna"), ben("ben");
    anna.LogIn();
    ben.LogIn();
    const auto cashIn = [](const Json& reply) { return reply["user_attr"]["cash"].AsInt(); };
    const int cash = cashIn(anna.Call("userattr"));
    EXPECT_TRUE(anna.Call("event/update", {{"campaign", "reach"}}).Has("error"));
    EXPECT_EQ(cashIn(anna.Call("eventgift/complete", {{"campaign", "now"}})), cash + 70);
    EXPECT_TRUE(ben.Call("eventgift/complete", {{"campaign", "now"}}).Has("error"));

    const Json won = anna.Call("eventgift/msg", {{"campaign", "post"}, {"count", "1"}})["message_set"][0];
    const WireClient::Arguments message = {{"msg_id", won["id"].AsText()}};
    const WireClient::Arguments address = {
        {"user_event_gift_id", won["user_event_gift_id"].AsText()}, {"gift_code", "jar"}, {"data", "{}"}};
    const int bensCash = cashIn(ben.Call("userattr"));
    ben.Call("message/accept", message);  // somebody else's is passed over
    EXPECT_EQ(cashIn(ben.Call("userattr")), bensCash);
    EXPECT_TRUE(ben.Call("eventgift/update", address).Has("error"));
    EXPECT_EQ(anna.Call("message/list", {{"reset_stat", "False"}})["message_set"].Count(), 2)
        << "the prize and the welcome";
    EXPECT_EQ(cashIn(anna.Call("message/accept", message)), cash + 75);
    anna.Call("message/accept", message);
    EXPECT_EQ(cashIn(anna.Call("userattr")), cash + 75);

    anna.Call("eventgift/update", address);
    const auto prizes = [this](const char* condition) {
        const std::string count = std::string("SELECT COUNT(*) FROM prizes WHERE ") + condition;
        return *Local::Database(serverOptions.database, false).First(count.c_str());
    };
    EXPECT_EQ(prizes("address != ''"), "1");
    anna.Call("register/un", {{"platform_id", anna.playerId}});
    Later(TimeSpan::FromDays(7));
    ben.LogIn();
    EXPECT_EQ(prizes("address != '' OR user_id != ''"), "0") << "of a deleted player nothing stays but the count";
    EXPECT_EQ(prizes("1"), "2");
}

TEST_F(Campaigns, ALiveEventMayHaveOneInEachRound) {
    Serve("permanent_event", R"([{"id": 7, "event_id": 900, "repeat": {"every": 7, "from": 0, "days": 7}}])");
    Serve("events", R"([{"id": 1, "for_rounds_of": 7, "campaign": "kites_{round}", "condition_type": 712,
                         "market": "none", "item_ids": "1:0:30", "start": "{begins}"}])");
    WireClient anna("anna");
    anna.LogIn();
    const int cash = anna.Call("userattr")["user_attr"]["cash"].AsInt();
    const int present = (DateTime::UtcNow() - DateTime(2024, 1, 1)).Days() / 7 + 1;
    const auto claim = [&](int round) {
        return anna.Call("event/update", {{"campaign", Text::Format("kites_{0}", round)}});
    };
    for (const int round : {present - 1, present})
        EXPECT_EQ(claim(round)["user_attr"]["cash"].AsInt(), cash + 30 * (round - present + 2));
    EXPECT_TRUE(claim(present).Has("error"));
    EXPECT_TRUE(claim(present + 2).Has("error"));
}

TEST_P(Prizes, AWinnerAgreesAndTellsWhereHisPrizeIsToGo) {
    const std::string language = GetParam();
    Serve("events",
          R"([{"id": 1, "campaign": "fair", "condition_type": 712, "item_ids": "event_gifts", "msg_type": 1501}])");
    Serve("event_gifts", R"([{"code": "apron", "campaign": "fair", "weight": 1, "private_info": 1,
                              "name": "A baker's apron", "item_ids": "NONE"}])");
    OpenWindow(language == "en" ? 1422 : 853, 640);
    ShowMap(GetParam());
    Begin();
    ASSERT_EQ(Claimed(), "fair 1001x1, ");
    const auto message = Model().GetMessagesByType(ServerDatas::EMessageType::MSG_EVENT_GIFT_PRIZES).at(0);

    std::string address;
    PopupManager::Instance().Show<PopupWinEvent>({{"gift_code", message->gift_code}}, [&](const Parameters& answer) {
        address = answer.Get<std::string>("user_info");
    });
    ASSERT_TRUE(Opens<PopupWinEvent>());
    EXPECT_FALSE(Control("BTN_confirm"));
    TapControl("BTN_check_agree");
    Wait(0.5);
    Picture("win_" + language);
    TapControl("BTN_confirm");
    ASSERT_TRUE(Opens<PopupGetUserAddress>());
    Write("IF_name", "Anna \"A\" 김");
    Write("IF_phone", "555 0100");
    TapControl("BTN_confirm");
    ASSERT_TRUE(Opens<PopupSimple>());
    CloseAlert();
    Write("IF_address", "1 Quay Lane");
    TapControl("BTN_confirm");
    Picture("address_" + language);
    TapControl("BTN_confirm_final");
    ASSERT_TRUE(WaitUntil([] { return !Top(); }, 2));
    EXPECT_EQ(Json::Parse(address).WriteCompact(),
              R"({"userName":"Anna \"A\" 김","phoneNum":"555 0100","address":"1 Quay Lane","gift_code":"apron"})");

    // Without the prize's record its message will do; without both the address would be lost.
    if (language == "ko") Model().user_event_gift_list.clear();
    const size_t requests = Paths().size();
    EXPECT_FALSE(Answers([&](auto done) { campaigns->UpdateShippingInfo(done, "yacht", address, "99"); }));
    EXPECT_EQ(Paths().size(), requests);
    EXPECT_TRUE(Answers([&](auto done) { campaigns->UpdateShippingInfo(done, "apron", address, message->id); }));
    EXPECT_EQ(Model().message_stat->total_cnt, 0);

    PopupManager::Instance().Show<PopupDeliveryComplete>();
    ASSERT_TRUE(Opens<PopupDeliveryComplete>());
    Picture("delivery_" + language);
    CloseAlert();
}

INSTANTIATE_TEST_SUITE_P(Languages, Prizes, testing::Values("en", "ko"));
