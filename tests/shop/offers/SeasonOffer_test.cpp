#include "shop/offers/SeasonOffer.h"

#include "app/LoadingManager.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/shop/PaymentStatsTotal.h"
#include "data/model/records/world/StructureStat.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/offers/SeasonOffer.h"
#include "engine/interface/Label.h"
#include "engine/values/Text.h"
#include "events/mission_event/Summer19.h"
#include "locale/ProjectExtensions.h"
#include "payment/PaymentManager.h"
#include "shop/offers/OnSale.h"
#include "shop/offers/PopupSeasonOffer.h"
#include "shop/offers/PopupSeasonOfferCell.h"
#include "ui/popup/PopupManager.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"
#include "world/script/MissionScriptEventManager.h"

namespace {

using EventHelper::Summer19;

// A player in the town during a season's offer, with the game's own steps: a gift and two things to buy.
class SeasonOfferSale : public OnSale {
protected:
    static constexpr int SANDBAR = 1, GIFT = 1, ICES = 2, BEACH = 3;
    static constexpr const char* SLIDE = "AREA_SUMMER01_SLIDE";

    void Begin() {
        if (WantsPictures()) OpenWindow();
        ServeSale("2026-02-01 00:00:00");
        ServeRows("season_offer", R"([
            {"id": 1, "offer_id": 1, "payment_id_aos": -1, "payment_id_ios": -1, "item_ids": "1:0:50",
             "seasonal_item": 10, "popup_data": "season_offer_summer", "final_reward_data": "{\"popup\":
             {\"skeleton\": \"SUMMER\", \"asset_path\": \"pictures\", \"picture_name\": \"season_offer_summer\",
             \"image_size\": \"400x256\"}, \"lua\": \"sandbar_slide\", \"reward\": \"AREA_SUMMER01_SLIDE\"}"},
            {"id": 2, "offer_id": 2, "payment_id_aos": 531, "payment_id_ios": 531},
            {"id": 3, "offer_id": 3, "payment_id_aos": 532, "payment_id_ios": 532}])",
                  R"({"condition_val": 7, "related_event_type": 734})");
        Approach(14);
        ASSERT_TRUE(WaitUntil(IsLive));
        PretendStore::Install(EOutcome::BUY);
    }
    void ServeSale(const char* end) {
        ServeEvents(Text::Format(R"([{{"id": 44, "event_id": 44, "subevent_id": 7, "timer_type": 1, "end_date": "{0}"}},
                                    {{"id": 734, "event_id": 734, "subevent_id": 1, "timer_type": 1}}])",
                                 end));
    }
    static EventHelper::SeasonOffer& Offer() { return EventHelper::SeasonOffer::It(); }
    static bool Has(int step) { return Offer().IsPurchasedItem(step); }
    static int Shells() { return Summer19::It().GetBackupData(SANDBAR); }
    static bool IsOpen() { return Sight::TopPopup() == "PopupSeasonOffer"; }

    static void OpenOffer() {
        TapOn("SeasonOfferBanner", "");
        ASSERT_TRUE(WaitUntil(IsOpen, 5)) << Sight::Describe();
        Wait(1.5);
    }
    static void TapStep(int step) {
        ASSERT_TRUE(WaitUntil(IsOpen, 8)) << Sight::Describe();
        Wait(0.5);
        Picture("season_offer_before_" + std::to_string(step));
        const auto cells = Offer().GetPopupCells();
        for (const auto& button : Sight::Buttons())
            if (button.object->Parent() == cells.at(size_t(step) - 1)->gameObject) return Tap(button.point);
    }
    static void TakeGift() {
        TapStep(GIFT);
        ASSERT_TRUE(WaitUntil([] { return Sight::TopPopup() == "PopupAngelReward"; }, 5)) << Sight::Describe();
        Wait(2.5);
        Picture("season_offer_gift");
        TapUntil(IsOpen);
        Wait(2);
    }
    // As a player would who wants to see the end of a story.
    static void TapUntil(const std::function<bool()>& isThere) {
        for (int tap = 0; tap < 600 && !isThere(); ++tap) {
            auto& story = MissionScriptEventManager::Instance();
            if (story.playingEvent() && !WantsPictures()) story.SetFastFoward(true);
            Wait(0.5);
            const auto yes = Sight::Find(Sight::Buttons(), "BTN_yes BTN_ok");
            if (!isThere()) Tap(yes ? *yes : Vector2(568, 320));
            if (tap % 4 == 0 && story.playingEvent()) Picture("season_offer_story_" + std::to_string(1000 + tap));
        }
        ASSERT_TRUE(isThere()) << Sight::Describe();
    }
    static bool HasSlide() { return bool(ServerModel::Instance().structure_stat_set.Get(SLIDE)) && IsLive(); }
};

TEST_F(SeasonOfferSale, TheGiftComesFirstUnlessTheServerHasNone) {
    Begin();
    OpenOffer();
    Tap(Sight::Find(Sight::Buttons(), "BTN_close").value_or(Vector2()));
    PopupManager::Instance().OnAndroidBackButton();
    TapStep(ICES);
    Wait(1);
    EXPECT_TRUE(IsOpen());

    for (const char* call : {"batch", "seasonoffer"}) Order(call, {Fault::ERROR, 9004});
    TapStep(GIFT);
    TapOn("BTN_confirm", "PopupSimple");
    EXPECT_EQ(Coins() + Shells(), 0);
    TapOn("BTN_close", "PopupSeasonOffer");
    EXPECT_TRUE(WaitUntil([] { return PopupManager::Instance().hasNoPopup(); }, 3));
}

TEST_F(SeasonOfferSale, OfAGiftThatAServerIsTooBusyForThePlayerReadsOnce) {
    Begin();
    OpenOffer();
    for (const char* call : {"offline/validate/log", "batch", "seasonoffer"})
        for (int i = 0; i < 3; ++i) Order(call, {Fault::STATUS, 503});
    TapStep(GIFT);
    TapOn("BTN_close", "PopupNetworkUnavailable");
    for (int second = 0; second < 4; ++second) {
        Wait(1);
        EXPECT_TRUE(IsOpen()) << Sight::Describe();
    }
    EXPECT_FALSE(Has(GIFT));
}

TEST_F(SeasonOfferSale, WhoHasNotTakenTheGiftCanLeaveOnceTheSaleIsOver) {
    Begin();
    ServerStatics::PermanentEvent& round = *Offer().Running().front();
    round.end_date = round.serverTimeLocalOrGmt().AddSeconds(12);
    OpenOffer();
    PopupManager::Instance().OnAndroidBackButton();
    Wait(1);
    EXPECT_TRUE(IsOpen());
    Wait(12);
    TapStep(ICES);
    Wait(1);
    EXPECT_TRUE(IsOpen()) << "nobody is asked to agree to a purchase that can't be made";
    TapOn("BTN_close", "PopupSeasonOffer");
    EXPECT_TRUE(WaitUntil([] { return PopupManager::Instance().hasNoPopup(); }, 3)) << Sight::Describe();
}

TEST_F(SeasonOfferSale, AGiftWhoseAnswerWasLostIsThereAtTheNextTapAndOnlyOnce) {
    Begin();
    OpenOffer();
    Server::Instance().seasonoffer_reward({}, 7, GIFT, false);
    ASSERT_TRUE(WaitUntil([] { return Coins() == 50; }, 3));
    EXPECT_FALSE(Has(GIFT));
    TakeGift();
    EXPECT_TRUE(Has(GIFT));
    const auto balloon = [](const char* banner) {
        const auto object = GameObject::Find(banner)->transform->Find("OBJ_balloon");
        return object->gameObject->IsActive() ? object->gameObject->GetComponentInChildren<Label>()->GetText() : "";
    };
    Wait(1);
    EXPECT_EQ(balloon("SeasonOfferBanner"), "") << "the gift is taken";
    EXPECT_EQ(balloon("Summer19Banner"), ProjectExtensions::Locale("MISSION_EVENT_BANNER_POINTS", Shells()));
    TapStep(GIFT);
    Wait(1);
    EXPECT_TRUE(IsOpen());
    EXPECT_EQ(Coins(), 50);
    EXPECT_EQ(Shells(), 10);
}

TEST_F(SeasonOfferSale, AGiftWhoseAnswerWasLostIsShownAtTheNextStartAndBringsItsPoints) {
    Begin();
    OpenOffer();
    Order("batch", {Fault::LOSE_REPLY});
    TapStep(GIFT);
    ASSERT_TRUE(WaitUntil([] { return Sight::TopPopup() == "PopupNetworkUnavailable"; }, 60)) << Sight::Describe();
    EXPECT_EQ(Shells(), 0);
    for (int start = 0; start < 2; ++start) {
        StartGame();
        bool isShown = false;
        const auto arrives = [&] {
            const auto gift = PopupManager::Instance().GetPopup<PopupSubtitleMissionAllClear>();
            if (gift && !gift->IsAnimating()) isShown = true, gift->OnAndroidBackbutton();
            return IsLive() && Has(GIFT);
        };
        ASSERT_TRUE(WaitUntil(arrives, 60)) << Sight::Describe();
        EXPECT_EQ(isShown, start == 0);
        EXPECT_EQ(Shells(), 10);
    }
}

TEST_F(SeasonOfferSale, WhileAnAnswerIsOnItsWayTheOfferKnowsWhatItKnew) {
    Begin();
    const auto arrive = [this] {
        Order("seasonoffer", {Fault::HOLD});
        const auto isBusy = [] { return true; };
        PopupManager::Instance().StartRoutine(
            Offer().Co_CheckEvent(EventHelper::SeasonOffer::FlowStatus::EssentialCheck, isBusy));
        Wait(0.5);
    };
    Offer().Reset();
    Offer().PreCheck(false);
    arrive();
    TapOn("SeasonOfferBanner", "");
    Wait(1);
    EXPECT_FALSE(IsOpen());
    ReleaseHeld();
    ASSERT_TRUE(WaitUntil(IsOpen, 5)) << "the first arrival's answer is the player's too";
    Wait(1.5);
    TakeGift();

    arrive();
    EXPECT_TRUE(Has(GIFT));
    EXPECT_FALSE(Offer().HasGiftLeft());
    ReleaseHeld();
    Wait(1);
    EXPECT_TRUE(Has(GIFT));
}

TEST_F(SeasonOfferSale, EachSummerHasPacksOfItsOwn) {
    Begin();
    const auto buy = [](const char* date) {
        const auto record = std::make_shared<ServerDatas::PaymentStatsTotal>();
        record->payment_id = "531";
        record->cnt = "1";
        record->created = date;
        ServerModel::Instance().payment_stats_total_set.Set("531", record);
    };
    buy("2025-07-20 10:00:00");
    EXPECT_FALSE(Has(ICES)) << "that was last year";
    buy("2025-07-20 10:00:00,2026-01-02 10:00:00");
    EXPECT_TRUE(Has(ICES));
}

TEST_F(SeasonOfferSale, OnlyWhatWasPaidIsOpened) {
    Begin();
    OpenOffer();
    TakeGift();
    const int coins = Coins();
    bool hasAgreed = false;
    for (const EOutcome outcome : {EOutcome::CANCEL, EOutcome::FAIL, EOutcome::FORGE}) {
        PretendStore::Install(outcome);
        TapStep(ICES);
        if (!std::exchange(hasAgreed, true)) Agree();
        if (outcome != EOutcome::CANCEL) TapOn("BTN_confirm", "PopupSimple");
        ASSERT_TRUE(WaitUntil(IsOpen, 5)) << Sight::Describe();
        Wait(1);
        EXPECT_FALSE(Has(ICES));
        EXPECT_EQ(Coins(), coins);
    }

    PretendStore::Install(EOutcome::BUY);
    Order("payment/cash/accept", {Fault::ERROR, 9101});
    TapStep(ICES);
    TapOn("BTN_confirm", "PopupSimple");
    TapOn("BTN_close", "PopupSeasonOffer");
    TapOn("SeasonOfferBanner", "");
    TapOn("BTN_confirm", "PopupSimple");
    ASSERT_TRUE(WaitUntil(IsOpen, 5)) << Sight::Describe();
    EXPECT_TRUE(Has(ICES)) << "the order is found, and its step opens by itself";
    EXPECT_EQ(Coins(), coins + CoinsIn(531));
    Wait(2);
    Picture("season_offer_two_taken");
    TapStep(ICES);
    Wait(1);
    EXPECT_TRUE(IsOpen()) << "it can't be bought twice";

    PretendStore::Install(EOutcome::LOSE_ANSWER);
    TapStep(BEACH);
    TapOn("BTN_confirm", "PopupPaymentSuccess");
    EXPECT_TRUE(Offer().HasAllPurchased());
    EXPECT_EQ(Coins(), coins + CoinsIn(531) + CoinsIn(532));
}

TEST_F(SeasonOfferSale, IntroducesItselfAboveTheMissionsOfItsWorld) {
    Begin();
    LoadingManager::Instance().MoveWorld(LoadingManager::ESceneType::summer_19);
    TapUntil([] { return GameConfig::GetWorldInfo() == GameConfig::summer_19 && IsLive(); });
    for (const bool isNew : {true, false}) {
        TapOn("Summer19Banner", "");
        ASSERT_TRUE(WaitUntil([] { return Sight::TopPopup() == "PopupMissionEvent"; }, 5)) << Sight::Describe();
        Wait(3);
        EXPECT_EQ(IsOpen(), isNew);
        if (isNew) TakeGift();
        if (isNew) TapOn("BTN_close", "PopupSeasonOffer");
        Picture("season_offer_missions");
        TapOn("BTN_close", "PopupMissionEvent");
        ASSERT_TRUE(WaitUntil([] { return PopupManager::Instance().hasNoPopup(); }, 3));
    }
}

enum class EPacks { ONE_BY_ONE, IN_A_HURRY, WITH_A_LATE_ORDER };
class SeasonOfferAgain : public SeasonOfferSale, public testing::WithParamInterface<EPacks> {};

TEST_P(SeasonOfferAgain, PromisesNothingThatThePlayerHasFromAnEarlierSummerAndCanBeLeft) {
    Begin();
    UserFlagExtension::Set(ServerModel::Instance().user_flag_set, "SEASON_OFFER_STRUCTURES", std::string(SLIDE) + ",");
    OpenOffer();
    EXPECT_FALSE(GameObject::Find("OBJ_reward"));
    TakeGift();
    const bool isLate = GetParam() == EPacks::WITH_A_LATE_ORDER;
    if (isLate) Order("payment/cash/accept", {Fault::ERROR, 9101});
    TapStep(ICES);
    Agree();
    TapOn("BTN_confirm", isLate ? "PopupSimple" : "PopupPaymentSuccess");
    if (GetParam() == EPacks::ONE_BY_ONE) Wait(2);
    TapStep(BEACH);
    if (GetParam() == EPacks::IN_A_HURRY) Wait(2);    // over the thanks for it, while the first one opens
    if (isLate) TapOn("BTN_confirm", "PopupSimple");  // it is here now
    TapOn("BTN_confirm", "PopupPaymentSuccess");
    Wait(4);
    if (isLate) TapStep(ICES);
    Wait(4);
    EXPECT_TRUE(Offer().HasAllPurchased());
    EXPECT_TRUE(IsOpen()) << Sight::Describe();
    TapOn("BTN_close", "PopupSeasonOffer");
    EXPECT_TRUE(WaitUntil([] { return PopupManager::Instance().hasNoPopup(); }, 3)) << Sight::Describe();
}

INSTANTIATE_TEST_SUITE_P(Buys, SeasonOfferAgain,
                         testing::Values(EPacks::ONE_BY_ONE, EPacks::IN_A_HURRY, EPacks::WITH_A_LATE_ORDER));

enum class EQuits { NEVER, BEFORE_THE_STORY, UNTIL_THE_SALE_IS_OVER };
class SeasonOfferReward : public SeasonOfferSale, public testing::WithParamInterface<EQuits> {};

TEST_P(SeasonOfferReward, AllStepsBringTheSlide) {
    Begin();
    OpenOffer();
    TakeGift();
    const int coins = Coins();
    TapStep(ICES);
    Agree();
    TapOn("BTN_confirm", "PopupPaymentSuccess");
    TapStep(BEACH);
    TapOn("BTN_confirm", "PopupPaymentSuccess");
    ASSERT_TRUE(WaitUntil([] { return Sight::TopPopup() == "PopupAngelReward"; }, 8)) << Sight::Describe();
    Wait(2.5);
    Picture("season_offer_final");
    EXPECT_EQ(Coins(), coins + CoinsIn(531) + CoinsIn(532));

    if (GetParam() == EQuits::NEVER) {
        PopupManager::Instance().OnAndroidBackButton();  // which the offer below hears too
    } else {
        if (GetParam() == EQuits::UNTIL_THE_SALE_IS_OVER) ServeSale("2026-01-02 00:00:00");
        StartGame();
        ASSERT_TRUE(WaitUntil([] { return Sight::TopPopup() == "PopupSimple"; }, 20)) << "they are asked to ride there";
    }
    TapUntil(HasSlide);
    EXPECT_EQ(GameConfig::GetWorldInfo(), GameConfig::summer_19);
    EXPECT_FALSE(GameObject::Find("SeasonOfferBanner"));
    Wait(2);
    Picture("season_offer_slide");
    EXPECT_FALSE(Offer().IsFinalRewardPossible());
}

INSTANTIATE_TEST_SUITE_P(Quits, SeasonOfferReward,
                         testing::Values(EQuits::NEVER, EQuits::BEFORE_THE_STORY, EQuits::UNTIL_THE_SALE_IS_OVER));

}  // namespace
