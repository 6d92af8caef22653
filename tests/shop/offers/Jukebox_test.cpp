#include <chrono>
#include <thread>

#include <gmock/gmock.h>

#include "data/model/UserFlagExtension.h"
#include "data/model/records/Jukebox.h"
#include "data/model/records/world/StructureStat.h"
#include "data/statics/Statics.h"
#include "data/statics/offers/MsgSpecialOffer.h"
#include "engine/Input.h"
#include "engine/interface/Label.h"
#include "locale/ProjectExtensions.h"
#include "server/KeptCalls.h"
#include "server/Server.h"
#include "server/UnseenRewards.h"
#include "shop/offers/JukeboxPackage.h"
#include "shop/offers/OnSale.h"
#include "shop/offers/PopupMsgOfferItemBuy.h"
#include "ui/IndicatorUI.h"
#include "ui/SimpleLoading.h"

namespace {

using EventHelper::JukeboxPackage;
using UserFlagExtension::MSG_SPECIAL_OFFER_INSTALL_DATE;

// A player on the map during a season of the jukebox, with the game's own row.
class Jukebox : public OnSale {
protected:
    static constexpr int SEASON = 7, RECORDS = 521, LAMPS = 522;

    void Begin() {
        if (WantsPictures()) OpenWindow();
        ServeEvents(R"([{"id": 15, "event_id": 15, "subevent_id": 7}])");
        ServeRows("msg_special_offer", R"([
            {"id": 1, "season": 7, "free_item_ids": "1:0:100,3:3004:1", "payment_id": "521,522/9", "bundle_path": "jukebox",
             "item_names": "JUKEBOX_PART_1,JUKEBOX_PART_2,JUKEBOX_PART_3", "letter": "JUKEBOX_LETTER",
             "daily_reward_times": 7, "start_lua_script": "jukebox_start", "end_lua_script": "jukebox_end"}])");
        Approach();
        TapOn("BTN_confirm", "PopupLetter");
        TapOn("BTN_close", "PopupMsgOfferShop");
        ASSERT_TRUE(WaitUntil(IsLive, 8)) << Sight::Describe();
    }
    static void OpenShop() {
        TapOn("JukeboxBanner", "");
        ASSERT_TRUE(WaitUntil([] { return Sight::TopPopup() == "PopupMsgOfferShop"; }, 3)) << Sight::Describe();
    }
    static void Get(const char* part, EOutcome outcome, const char* answer) {
        PretendStore::Install(outcome);
        Wait(2);  // the last part is being built in
        TapOn(part, "PopupMsgOfferShop");
        TapOn("BTN_buy", "PopupMsgOfferItemBuy");
        if (WaitUntil([] { return Sight::TopPopup() == "PopupPolicyAgreeBeforePayment"; }, 1)) Agree();
        TapOn("BTN_confirm", answer);
    }
    static std::string Parts() {
        const auto parts = JukeboxPackage::PartsOf(SEASON);
        return parts ? parts->seqs : "";
    }
    static std::string InstallDate() { return UserFlagExtension::GetText(MSG_SPECIAL_OFFER_INSTALL_DATE); }
    static void SetInstallDate(const std::string& date) {
        Server::Instance().userflag_update({}, MSG_SPECIAL_OFFER_INSTALL_DATE, date, false);
    }
    static bool StandsOnSquare() {
        const auto state = ServerModel::Instance().structure_stat_set.Get("JUKEBOX");
        return state && state->enable;
    }
    // To what the story tells, until something has happened.
    static bool Listen(const std::function<bool()>& hasHappened) {
        for (int line = 0; line < 40 && !WaitUntil(hasHappened, 1); ++line)
            if (const auto talk = Sight::Find(Sight::Buttons(), "BTN_line")) Tap(*talk);
        return hasHappened();
    }
    // What an arrival on the map does.
    static void Check() {
        const auto running = PopupManager::Instance().StartRoutine(
            JukeboxPackage::It().Co_CheckEvent(JukeboxPackage::FlowStatus::EssentialCheck, [] { return false; }));
        ASSERT_TRUE(Listen([&] { return !running; }));
    }
};

TEST_F(Jukebox, ItComesInThreePartsPlaysOnTheSquareAndLeavesAfterSixDays) {
    Begin();
    const int coins = Coins();
    OpenShop();
    Wait(0.5);
    EXPECT_THAT(GameObject::Find("TXT_title_2")->GetComponent<Label>()->GetText(),
                testing::AllOf(testing::HasSubstr("Saffron Quay"), testing::HasSubstr("six days")))
        << "nobody pays before they know where and how long";
    TapOn("BTN_item_1", "PopupMsgOfferShop");
    TapOn("BTN_confirm", "PopupCommonReward");
    EXPECT_EQ(Coins(), coins + 100);
    Get("BTN_item_3", EOutcome::FAIL, "PopupSimple");
    TapOn("BTN_close", "PopupMsgOfferItemBuy");
    EXPECT_EQ(Parts(), "1");
    Get("BTN_item_3", EOutcome::BUY, "PopupCommonReward");
    Get("BTN_item_2", EOutcome::BUY, "PopupCommonReward");
    EXPECT_EQ(Coins(), coins + 100 + CoinsIn(RECORDS) + CoinsIn(LAMPS));
    EXPECT_EQ(Parts(), "1,2,3");

    Wait(2);
    TapOn("BTN_install", "PopupMsgOfferShop");
    ASSERT_TRUE(Listen([] { return Parts() == "1,2,3,4"; })) << Sight::Describe();
    ASSERT_TRUE(WaitUntil(IsLive, 5));
    Wait(2);
    Picture("offer_jukebox_on_the_square");
    EXPECT_TRUE(StandsOnSquare());
    EXPECT_FALSE(GameObject::Find("JukeboxBanner"));
    EXPECT_FALSE(JukeboxPackage::It().IsOnOffer());

    const DateTime now = ServerModel::Instance().serverTime();
    for (const auto& date : {now.AddDays(-5.9).ToText(), now.AddDays(-5.9).ToText("M/d/yyyy h:mm:ss tt")}) {
        SetInstallDate(date);
        Check();
        EXPECT_EQ(InstallDate(), date);
    }
    const int flags = ServerModel::Instance().user_flag_set.Count();
    SetInstallDate(now.AddDays(-6).ToText());
    Check();
    EXPECT_EQ(InstallDate(), "");
    EXPECT_FALSE(StandsOnSquare());
    EXPECT_TRUE(IsLive());
    EXPECT_GE(ServerModel::Instance().user_flag_set.Count(), flags - 1) << "the others are still there";
}

TEST_F(Jukebox, ALostAnswerCostsNothingAndNobodyPaysTwiceForAPart) {
    Begin();
    const int coins = Coins();
    OpenShop();
    Get("BTN_item_2", EOutcome::LOSE_ANSWER, "PopupCommonReward");
    EXPECT_EQ(Coins(), coins + CoinsIn(RECORDS));
    Wait(2);
    TapOn("BTN_close", "PopupMsgOfferShop");
    ASSERT_TRUE(WaitUntil(IsLive));

    // The shop doesn't know yet of an order that went through late.
    const auto offer = Statics::Instance().msg_special_offer.First().value;
    PopupManager::Instance().Show<PopupMsgOfferItemBuy>(
        {{PopupMsgOfferItemBuy::EPARAM::item_index, 2}, {PopupMsgOfferItemBuy::EPARAM::msgOfferInfo, offer}});
    ServerModel::Instance().jukebox = nullptr;
    TapOn("BTN_buy", "PopupMsgOfferItemBuy");
    EXPECT_TRUE(WaitUntil([] { return PopupManager::Instance().hasNoPopup(); }, 3)) << Sight::Describe();
    EXPECT_EQ(Parts(), "2");
    EXPECT_EQ(Coins(), coins + CoinsIn(RECORDS));
}

// The start has done without them. Two taps in one frame open one shop.
TEST_F(Jukebox, TheShopWaitsForASlowServerWhileItDoesNotKnowTheParts) {
    Begin();
    ServerModel::Instance().jukebox = nullptr;
    Order("wpayment/jukebox", {Fault::HOLD});
    Wait(1);  // the bars are coming
    const Vector2 banner = *Sight::Find(Sight::Buttons(), "JukeboxBanner");
    for (int taps = 0; taps < 2; ++taps) {
        Input::Press(banner);
        Input::Release();
    }
    Wait(4);
    EXPECT_EQ(Sight::TopPopup(), "") << "the server is there";
    ReleaseHeld();
    TapOn("BTN_close", "PopupMsgOfferShop");
    ASSERT_TRUE(WaitUntil(IsLive, 3));
    Wait(1);
    EXPECT_EQ(Sight::TopPopup(), "");
}

// It would sell what the player has.
TEST_F(Jukebox, WithoutThePartsTheShopStaysClosedAndThePlayerReadsWhy) {
    Begin();
    for (const Fault& fault : {Fault{Fault::LOSE_REPLY}, {Fault::STATUS, 503}, {Fault::ERROR, 9004}}) {
        ServerModel::Instance().jukebox = nullptr;
        Order("wpayment/jukebox", fault);
        TapOn("JukeboxBanner", "");
        if (fault.kind == Fault::ERROR) {
            const auto reads = [] {
                const auto toast = GameObject::FindComponent<IndicatorUI>();
                return toast && toast->gameObject->GetComponentInChildren<Label>(true)->GetText() ==
                                    ProjectExtensions::Locale("E_SERVER_NOT_ALLOWED");
            };
            EXPECT_TRUE(WaitUntil(reads, 3));
        } else {
            TapOn("BTN_close", "PopupNetworkUnavailable");
        }
        Wait(2);
        EXPECT_EQ(Sight::TopPopup(), "");
        EXPECT_FALSE(SimpleLoading::IsShowing());
    }
    OpenShop();
}

TEST_F(Jukebox, ASlowAnswerIsNoFailedPayment) {
    Begin();
    OpenShop();
    PretendStore::Install(EOutcome::BUY);
    TapOn("BTN_item_2", "PopupMsgOfferShop");
    TapOn("BTN_buy", "PopupMsgOfferItemBuy");
    ASSERT_TRUE(WaitUntil([] { return Sight::TopPopup() == "PopupPolicyAgreeBeforePayment"; }, 3));
    Order("wpayment/jukebox", {Fault::HOLD});
    Agree();
    const auto isAsking = [] {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));  // other answers come first, in real time
        return Sight::TopPopup() == "PopupMsgOfferItemBuy";
    };
    ASSERT_TRUE(WaitUntil(isAsking, 3));
    for (int second = 0; second < 5; ++second) {
        Wait(1);
        EXPECT_EQ(Sight::TopPopup(), "PopupMsgOfferItemBuy");
    }
    ReleaseHeld();
    TapOn("BTN_confirm", "PopupCommonReward");
    EXPECT_EQ(Parts(), "2");
}

TEST_F(Jukebox, AGiftWhoseAnswerWasLostIsShownLater) {
    Begin();
    OpenShop();
    Order("wpayment/installjukebox", {Fault::LOSE_REPLY});
    TapOn("BTN_item_1", "PopupMsgOfferShop");
    TapOn("BTN_close", "PopupNetworkUnavailable");
    TapOn("BTN_close", "PopupMsgOfferShop");
    KeptCalls::SendAgain({});
    EXPECT_TRUE(WaitUntil([] { return UnseenRewards::Of("jukebox/gift").items == "1:0:100,3:3004:1"; }, 5));
}

// The server fails at the call, and the player goes to their tablet.
TEST_F(Jukebox, AGiftThatWasTakenOnAnotherDeviceIsNotShownHere) {
    Begin();
    OpenShop();
    Order("wpayment/installjukebox", {Fault::STATUS, 503});
    TapOn("BTN_item_1", "PopupMsgOfferShop");
    TapOn("BTN_close", "PopupNetworkUnavailable");
    ASSERT_TRUE(WaitUntil([] { return KeptCalls::ArePutOff(); }, 5));
    bool isTaken = false, isAnswered = false;
    Server::Instance().wpayment_installJukebox([&](bool isSuccess) { isTaken = isSuccess; }, SEASON, 1, false);
    ASSERT_TRUE(WaitUntil([&] { return isTaken; }, 5));
    UserFlagExtension::Write("JUKEBOX_GIFT", Text::From(SEASON));  // comes with the login
    KeptCalls::SendAgain([&](bool isSuccess) { isAnswered = isSuccess; });
    ASSERT_TRUE(WaitUntil([&] { return isAnswered; }, 5));
    EXPECT_EQ(UnseenRewards::Of("jukebox/gift").items, "");
}

// Else it could be put up once more after its days.
TEST_F(Jukebox, AnInstallationWhoseAnswerWasLostStillReachesTheServer) {
    Begin();
    OpenShop();
    TapOn("BTN_item_1", "PopupMsgOfferShop");
    TapOn("BTN_confirm", "PopupCommonReward");
    for (const char* part : {"BTN_item_2", "BTN_item_3"}) Get(part, EOutcome::BUY, "PopupCommonReward");
    Order("wpayment/installjukebox", {Fault::DROP});
    Wait(2);
    TapOn("BTN_install", "PopupMsgOfferShop");
    ASSERT_TRUE(Listen([] { return StandsOnSquare(); }));
    EXPECT_FALSE(JukeboxPackage::It().IsOnOffer());
    KeptCalls::SendAgain([](bool) { JukeboxPackage::RefreshParts(SEASON, [](bool) {}); });
    EXPECT_TRUE(WaitUntil([] { return Parts() == "1,2,3,4"; }, 5)) << Parts();
}

TEST_F(Jukebox, AnEndWithoutItsStoryLeavesTheMapAsItWas) {
    Begin();
    SetInstallDate("2025-12-01 10:00:00");
    Statics::Instance().msg_special_offer.First().value->end_lua_script = "of_another_world";
    Check();
    EXPECT_TRUE(IsLive());
    EXPECT_EQ(InstallDate(), "2025-12-01 10:00:00") << "it waits for the player's return";
    Server::Instance().userflag_update({}, UserFlagExtension::MSG_SPECIAL_OFFER_SEASON, "6", false);
    EXPECT_TRUE(JukeboxPackage::It().IsOnOffer());
    EXPECT_FALSE(JukeboxPackage::It().WorldMapKickCondition_Intro()) << "and so does the next season's letter";

    Statics::Instance().msg_special_offer.Clear();
    Check();
    EXPECT_TRUE(IsLive());
    EXPECT_EQ(InstallDate(), "");
}

}  // namespace
