#include "shop/offers/GrowthPackage.h"

#include "Setting.h"
#include "data/model/records/StageInfo.h"
#include "data/model/records/shop/PaymentStatsTotal.h"
#include "data/statics/Stage.h"
#include "data/statics/Statics.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "server/Server.h"
#include "shop/offers/OnSale.h"
#include "shop/offers/PopupGrowthPackage.h"

namespace {

using EventHelper::EventBase;

// A player on the map during a sale of the growth package.
class GrowthPackageSale : public OnSale {
protected:
    static constexpr int ROUND = 7, PRODUCT = 541;

    void Begin(EOutcome outcome) {
        if (WantsPictures()) OpenWindow();
        ServeEvents(R"([{"id": 25, "event_id": 25, "subevent_id": 7, "timer_type": 1}])");
        ServeTable("systems", SettingsWith({{"growth_reward", "1:0:1000"}}));
        Approach();
        ASSERT_TRUE(WaitUntil([] { return Sight::TopPopup() == "PopupGrowthPackage"; })) << "it opens by itself";
        PretendStore::Install(outcome);
    }
    static EventHelper::GrowthPackage& Package() { return EventHelper::GrowthPackage::It(); }
    static const ServerStatics::PermanentEvent& Round() { return *Statics::Instance().permanent_event.Get(25); }
    static int ClearStages(int count) {
        Json calls = Json::Array();
        for (int stage = 0; stage < count; ++stage) Package().UpdateClear(calls, false);
        return calls.Count();
    }
    static void TakeCard() {
        ASSERT_TRUE(WaitUntil([] { return Sight::TopPopup() == "PopupSubtitleMissionAllClear"; }, 8));
        Wait(2.5);
        Picture("offer_growth_card");
        Tap({640, 360});
        ASSERT_TRUE(WaitUntil([] { return Sight::TopPopup() == "PopupGrowthPackage"; }, 8)) << Sight::Describe();
    }
};

TEST_F(GrowthPackageSale, WhoBuysItIsPaidForTheStagesThatFollow) {
    Begin(EOutcome::CANCEL);
    const int coins = Coins();
    TapOn("BTN_buy", "PopupGrowthPackage");
    Agree();
    Wait(1);
    EXPECT_FALSE(Package().IsJoin(Round()));
    EXPECT_EQ(ClearStages(1), 0);

    PretendStore::Install(EOutcome::BUY);
    TapOn("BTN_buy", "PopupGrowthPackage");
    TapOn("BTN_confirm", "PopupPaymentSuccess");
    EXPECT_EQ(Coins(), coins + CoinsIn(PRODUCT));
    EXPECT_TRUE(Package().IsJoin(Round()));
    TapOn("BTN_close", "PopupGrowthPackage");
    ASSERT_TRUE(WaitUntil(IsLive));

    EXPECT_EQ(ClearStages(12), 12);
    EXPECT_TRUE(EventHelper::CheckKickToWorldMap());
    TapOn("GrowthPackageBanner", "");
    TakeCard();
    TakeCard();
    Wait(3);
    EXPECT_EQ(Coins(), coins + CoinsIn(PRODUCT) + 2000);
    EXPECT_FALSE(EventHelper::CheckKickToWorldMap());
    ClearStages(30);
    EXPECT_EQ(Package().GetClearCount(Round()), 20);
    TapOn("BTN_close", "PopupGrowthPackage");
    TapOn("GrowthPackageBanner", "");
    TakeCard();
    TakeCard();
    Wait(3);
    Picture("offer_growth_done");
    EXPECT_TRUE(Package().IsCompletedAll(Round()));
    EXPECT_EQ(Coins(), coins + CoinsIn(PRODUCT) + 4000);
}

TEST_F(GrowthPackageSale, APurchaseThatWentThroughLateCountsFromItsDay) {
    Begin(EOutcome::BUY);
    ASSERT_TRUE(WaitUntil([] { return Sight::Find(Sight::Buttons(), "BTN_buy").has_value(); }, 5));
    auto& purchases = ServerModel::Instance().payment_stats_total_set;
    const auto record = std::make_shared<ServerDatas::PaymentStatsTotal>();
    record->payment_id = std::to_string(PRODUCT);
    record->cnt = "1";
    record->created = "2025-12-09 10:00:00";  // of an earlier sale
    purchases.Set(record->payment_id, record);
    EXPECT_FALSE(Package().IsJoin(Round()));

    const RoundTime bought = Round().serverTimeLocalOrGmt().AddHours(-1);
    record->created += "," + bought.ToText();
    EXPECT_EQ(Package().GetEndTime(Round()).ToText(), bought.AddHours(168).ToText());
    EXPECT_EQ(ClearStages(1), 1);

    // The popup still shows the sale.
    const int coins = Coins();
    TapOn("BTN_buy", "PopupGrowthPackage");
    Agree();
    EXPECT_TRUE(WaitUntil([] { return Sight::TopPopup() == "PopupGrowthPackage"; }, 3)) << Sight::Describe();
    Wait(1);
    EXPECT_FALSE(Sight::Find(Sight::Buttons(), "BTN_buy"));
    EXPECT_EQ(Coins(), coins) << "nobody pays twice";
}

// Whoever closes the game at the store on the last day, and comes back when the sale is long over.
TEST_F(GrowthPackageSale, AnOrderThatGoesThroughAfterTheSaleHasAllOfItsDays) {
    Begin(EOutcome::BUY);
    auto& schedule = Statics::Instance().permanent_event;
    const auto sale = schedule.Get(25), next = std::make_shared<ServerStatics::PermanentEvent>(*sale);
    const RoundTime now = sale->serverTimeLocalOrGmt();
    const auto record = std::make_shared<ServerDatas::PaymentStatsTotal>();
    record->payment_id = std::to_string(PRODUCT);
    record->cnt = "1";
    record->created = now.ToText();
    ServerModel::Instance().payment_stats_total_set.Set(record->payment_id, record);
    for (const int daysSinceTheEnd : {1, 8, 20, 27}) {
        sale->start_date = now.AddDays(-daysSinceTheEnd - 7);
        sale->end_date = now.AddDays(-daysSinceTheEnd);
        Package().PreCheck(false);
        EXPECT_EQ(ClearStages(1), 1) << daysSinceTheEnd << " days after the sale";
    }

    next->subevent_id = ROUND + 1;
    next->start_date = now.AddHours(-1);
    schedule.Set(26, next);
    EXPECT_FALSE(Package().IsJoin(*sale)) << "it belongs to the next one by then";
    EXPECT_TRUE(Package().IsJoin(*next));
}

TEST_F(GrowthPackageSale, StagesCountUntilTheEndAndCardsCallBefore) {
    Begin(EOutcome::BUY);
    const RoundTime now = Round().serverTimeLocalOrGmt();
    Package().SetProgressData(ROUND - 1, 12, false);
    EXPECT_EQ(Package().GetClearCount(Round()), 0) << "of another sale";
    Package().SetProgressData(ROUND, 12, false);
    EXPECT_FLOAT_EQ(Package().GetCurrentProgress(Round()), 2.4f);
    EXPECT_EQ(Package().GetRemainedStageCount(Round()), 3);

    for (const auto& [hoursAgo, counts] : {std::pair{167, true}, {169, false}}) {
        Package().SetDateData(ROUND, now.AddHours(-hoursAgo));
        EXPECT_EQ(ClearStages(1) == 1, counts);
        EXPECT_EQ(Package().WorldMapKickCondition_IntermediateReward(), counts);
        EXPECT_TRUE(Package().HasCardToClaim(Round())) << "also afterwards";
    }
}

// Else nobody with a few stages left would expect all four cards.
TEST_F(GrowthPackageSale, WhereTheRoadEndsSoonerItsBannerSaysThatTheNightShiftCounts) {
    Begin(EOutcome::BUY);
    TapOn("BTN_close", "PopupGrowthPackage");
    ASSERT_TRUE(WaitUntil(IsLive));
    const int last = ServerStatics::Stage::GetLastStage();
    for (const auto& [stagesLeft, isSaid] : {std::pair{20, false}, {19, true}, {0, true}}) {
        ServerModel::Instance().stage_info->current_stage = last + 1 - stagesLeft;
        Wait(1.1);
        Picture(Text::Format("offer_growth_{0}_left", stagesLeft));
        const auto balloon = GameObject::Find("GrowthPackageBanner")->transform->Find("OBJ_balloon");
        EXPECT_EQ(balloon->gameObject->IsActive(), isSaid) << stagesLeft;
    }
}

TEST_F(GrowthPackageSale, ACardThatCannotBePaidLetsThePlayerLeave) {
    Begin(EOutcome::BUY);
    TapOn("BTN_close", "PopupGrowthPackage");
    ASSERT_TRUE(WaitUntil(IsLive));
    Package().Join(Round());
    ClearStages(5);
    const int coins = Coins();
    UseSetting("growth_reward", "");
    TapOn("GrowthPackageBanner", "");
    ASSERT_TRUE(WaitUntil([] { return Sight::TopPopup() == "PopupGrowthPackage"; }, 3));
    Wait(3);
    TapOn("BTN_close", "PopupGrowthPackage");
    EXPECT_TRUE(WaitUntil([] { return PopupManager::Instance().hasNoPopup(); }, 3));
    EXPECT_EQ(Coins(), coins);

    UseSetting("growth_reward", "1:0:1000");
    TapOn("GrowthPackageBanner", "");
    TakeCard();
    EXPECT_EQ(Coins(), coins + 1000);
}

}  // namespace
