#include "events/taro/Taro.h"

#include "Board.h"
#include "account/agegate/WithoutAgeGate.h"
#include "core/platform/NetworkHelper.h"
#include "data/Invitations.h"
#include "data/model/clocks/HeartSimulator.h"
#include "data/model/records/events/TaroInfo.h"
#include "data/statics/events/PermanentEvent.h"
#include "device/adverts/ADsWrapper.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "events/EventHelper.h"
#include "events/rewards/PopupAngelReward.h"
#include "events/shared/RewardsAtArrival.h"
#include "events/taro/PopupTaro.h"
#include "server/PopupNetworkUnavailable.h"
#include "server/UnseenRewards.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameTurnCounter.h"
#include "stage/StartPopup.h"
#include "stage/records/Attempt.h"
#include "tools/PopupPretendAdvert.h"
#include "tools/PretendAdverts.h"
#include "ui/SimpleLoading.h"

namespace {

using EventHelper::Taro;

// A player of the local server on five days of cards.
class TeaCards : public StartPopup {
protected:
    using CardID = Taro::CardID;

    explicit TeaCards(bool isFollowed = false) {
        const DateTime today = DateTime::UtcNow().Date();
        Json round = Json::Parse(R"({"id": 37, "event_id": 37, "subevent_id": 7, "enabled": 1, "market": "google",
            "max_version": "999.0.0", "inc_country": "all", "week_days": "0,1,2,3,4,5,6", "start": "00:00",
            "end": "00:00", "ui_out": "00:00", "checker": "true", "timer_type": 0})");
        round.Set("start_date", today.ToText()).Set("end_date", today.AddDays(5).AddSeconds(-1).ToText());
        Json rounds = Json::Array().Add(round);
        if (isFollowed) {
            Json next = Json::Parse(round.WriteCompact()).Set("id", 38).Set("subevent_id", 8);
            next.Set("start_date", today.AddDays(5).ToText());
            rounds.Add(next.Set("end_date", today.AddDays(10).AddSeconds(-1).ToText()));
        }
        ServeTable("permanent_event", rounds.WriteCompact());
        ServeTable("systems", SettingsWith({{"heart_time", "1800"}}));
        Begin(true);
        Reach(16);
        Upload();
    }
    static void Begin(bool isOnline) {
        Start(isOnline);
        LocalDataManager::Instance().Init("55");
        InstallAllDownloads();
        EventHelper::EventInstances();  // resets them when it is first asked
        Taro::It().PreCheck(false);
    }

    // The arrival on the map, up to its end or to a popup that it waits for.
    static void Arrives() {
        Invitations::BeginArrival();
        const RoutineHandle flow =
            PopupManager::Instance().StartRoutine(EventHelper::Co_CheckEventFlow([] { return false; }));
        EXPECT_TRUE(WaitUntil([&] { return !flow || IsOnTop<PopupTaro>(); }));
        Wait(2);
    }
    template <class Popup> static bool IsOnTop() {
        return Cast<Popup>(Top()) && Top()->IsOpened() && !Top()->IsAnimating() && !SimpleLoading::IsShowing();
    }
    static bool Shows(const char* name) { return bool(GameObject::Find(name)); }
    static void Leave() {
        Top()->OnAndroidBackbutton();
        EXPECT_TRUE(WaitUntil([] { return !Top(); }, 3));
    }

    static void Shuffle() {
        TapOn("BTN_ready");
        ASSERT_TRUE(WaitUntil([] { return Shows("RT_drawUI"); }, 10));
    }
    // The first card that is still to be had.
    static void Pick() {
        for (const auto& button : Top()->gameObject->GetComponentsInChildren<Button>())
            if (button->gameObject->name.starts_with("BTN_TaroCard") && button->GetComponent<Image>()->IsEnabled())
                return TapOn(button->gameObject->name);
        ADD_FAILURE() << "no card is left";
    }
    static void TakeReward() {
        ASSERT_TRUE(WaitUntil([] { return IsOnTop<PopupAngelReward>(); }, 10));
        Wait(2.5);
        Picture("reward");
        Top()->OnAndroidBackbutton();
        ASSERT_TRUE(WaitUntil([] { return Shows("RT_baseUI"); }, 10));
        EXPECT_TRUE(PopupManager::Instance().GetPopup<PopupAngelReward>()) << "the table was bare";
        ASSERT_TRUE(WaitUntil([] { return IsOnTop<PopupTaro>(); }, 10));
        Wait(3);
    }
    static void Draw() {
        Shuffle();
        Picture("shuffled");
        Pick();
        ASSERT_TRUE(WaitUntil([] { return Shows("RT_confirmUI"); }, 10));
        Wait(1.5);
        Picture("drawn");
        EXPECT_TRUE(Shows("BTN_cash") || Shows("Tap")) << "it waits for a tap";
        Tap({5, 5});
        TakeReward();
    }
    // From a failed request, and from the alert that it may leave.
    static bool ComesBack() {
        Wait(4);
        return WaitUntil(
            [] {
                if (!Cast<PopupTaro>(Top()) && Top()->IsOpened()) Top()->OnAndroidBackbutton();
                return IsOnTop<PopupTaro>() && Shows("RT_baseUI");
            },
            30);
    }
    void DrawWithoutAnswer() {
        Arrives();
        Shuffle();
        Order("taro/drawcard", {Fault::LOSE_REPLY});
        Pick();
        EXPECT_TRUE(ComesBack());
        Leave();
        ASSERT_TRUE(WaitUntil(NetworkHelper::IsOnline));
    }
    // What the popup says of the days until now.
    static std::string Marks() {
        std::string shown;
        for (const auto day : Cast<PopupTaro>(Top())->CheckAttendance()) shown += "-ox"[int(day)];
        return shown + (Text::Contains(TextOf("TXT_balloon2"), "You missed a day") ? " missed" : " welcome");
    }
    static int Cards() {
        return int(std::ranges::count_if(Model().taro_card_set, [](auto& card) { return card.value->IsReceived(); }));
    }

    // All five, one on each day; now it is the last of them.
    static void CollectCards() {
        for (int day = 1; day <= 5; ++day) {
            if (day > 1) Later(TimeSpan::FromHours(24));
            Json calls = Json::Array().Add(Calls().taro({}, 7, true)).Add(Calls().taro_drawCard({}, 7, true));
            std::optional<bool> isDrawn;
            Calls().batch([&](bool isSuccess) { isDrawn = isSuccess; }, calls);
            ASSERT_TRUE(WaitUntil([&] { return isDrawn.has_value(); }) && *isDrawn);
        }
        EXPECT_EQ(Cards(), 5);
    }

    // A stage with three boosters, on the day of this card.
    static void ExpectLuckInAStage(CardID card) {
        SCOPED_TRACE(int(card));
        Give("3:3001:1,3:3002:1,3:3004:1,5:0:1");
        Open();
        EXPECT_TRUE(Shows("Bookmark_1"));
        for (const int booster : {ZUDAVU, SKUNK, FERROW}) TapSlot(booster);
        PressPlay();
        const InGameTurnCounter& turns = *InGameController::Instance().TurnCounter();
        EXPECT_EQ(turns.RemainTurn() - turns.InitialTurnCount(), card == CardID::FERROW ? 4 : 2);
        EXPECT_EQ(Board::Count(EBlockType::SPECIAL_ZUDAVU), card == CardID::CRAB ? 3 : 2);
        EXPECT_EQ(Board::Count(EBlockType::SPECIAL_SKUNK), card == CardID::SKUNK ? 2 : 1);
        EXPECT_EQ(InGameItemManager::GetAxCount(), card == CardID::AXE ? 2 : 1);
        EXPECT_EQ(Model().heartSimulator->heartInterval(), card == CardID::HEART ? 900 : 1800);
        InGameController::Instance().Flow()->MoveToWorldMap(false, true);
        EXPECT_TRUE(ComesToTheMap());
    }
};

}  // namespace

TEST_F(TeaCards, EachDayACardWhoseLuckIsFeltAndAtLastOneGift) {
    for (int day = 1; day <= 5; ++day) {
        SCOPED_TRACE(day);
        Arrives();
        ASSERT_TRUE(IsOnTop<PopupTaro>());
        Draw();
        Picture("today");
        EXPECT_EQ(Cards(), day);
        EXPECT_EQ(Shows("BTN_reward"), day == 5);
        const CardID card = Taro::It().GetTodayCardID();
        ASSERT_NE(card, CardID::None);
        if (day == 5) break;
        Leave();
        Arrives();
        EXPECT_FALSE(Top()) << "it comes unasked until the card is drawn";
        ExpectLuckInAStage(card);
        Later(TimeSpan::FromHours(24));
    }
    const auto before = Progress();
    Order("taro/getfinalreward", {Fault::ERROR, 9004});
    TapOn("BTN_reward");
    EXPECT_TRUE(ComesBack());
    EXPECT_EQ(Progress(), before);
    TapOn("BTN_reward");
    Wait(2.5);
    Picture("magic");
    TakeReward();
    Picture("empty");
    const auto after = Progress();
    EXPECT_NE(after, before);
    TapOn("BTN_reward");
    EXPECT_TRUE(WaitUntil([] { return !Top(); }, 3));
    EXPECT_EQ(Progress(), after);
}

TEST_F(TeaCards, LastUntilTheEndOfAStageThatBeganWithThem) {
    Arrives();
    Draw();
    const CardID card = Taro::It().GetTodayCardID();
    Attempt::Begin("");
    Later(TimeSpan::FromHours(24));
    Taro::It().CheckTodayCardID();
    EXPECT_EQ(Taro::It().GetTodayCardID(), CardID::None);
    EXPECT_EQ(Taro::It().CardOfStage(), card);
    Attempt::End();
    EXPECT_EQ(Taro::It().CardOfStage(), CardID::None);

    Model().taro_card_set.Clear();  // the next round has begun
    Taro::It().CheckTodayCardID();
    EXPECT_EQ(Taro::It().GetYesterdayCardID(), card);
    Later(TimeSpan::FromHours(24));
    Taro::It().CheckTodayCardID();
    EXPECT_EQ(Taro::It().GetYesterdayCardID(), CardID::None);
}

TEST_F(TeaCards, AFailedDrawCanBeTriedAgainAndPaysOnce) {
    Order("taro", {Fault::ERROR, 9004});
    Arrives();
    EXPECT_TRUE(ComesBack());
    for (const Fault& fault : {Fault{Fault::ERROR, 9004}, Fault{Fault::LOSE_REPLY}}) {
        Shuffle();
        Order("taro/drawcard", fault);
        Pick();
        EXPECT_TRUE(ComesBack());
        Wait(1.5);
        Picture("failed");
        EXPECT_EQ(Cards(), 0);
    }
    Draw();
    EXPECT_EQ(Cards(), 1);
    const auto owned = Progress();
    Pull();
    EXPECT_EQ(Progress(), owned);
}

class TeaCardsLeftFor : public TeaCards, public testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(Days, TeaCardsLeftFor, testing::Values(1, 8));  // the round lasts for five

TEST_P(TeaCardsLeftFor, WhatACardBringsIsShownOnTheMapWhenItsAnswerWasLost) {
    DrawWithoutAnswer();
    for (const size_t gifts : {1, 0}) {
        Later(TimeSpan::FromDays(GetParam()));
        using enum EventHelper::EventBase::FlowStatus;
        const RoutineHandle check =
            PopupManager::Instance().StartRoutine(Taro::It().Co_CheckEvent(EssentialCheck, [] { return false; }));
        ASSERT_TRUE(WaitUntil([&] { return !check; }));
        EXPECT_EQ(Cards(), 1);
        EXPECT_EQ(RewardsAtArrival::Show().size(), gifts);
    }
}

struct TeaCardsAgain : TeaCards {
    TeaCardsAgain() : TeaCards(true) {}

    // The title asks about the running round; then the map sees to the last one.
    static void StartsAnew() {
        Taro::It().PreCheck(false);
        Json calls = Json::Array();
        Taro::It().AddPullCalls(calls);
        ASSERT_GT(calls.Count(), 0);
        std::optional<bool> isAnswered;
        Calls().batch([&](bool isSuccess) { isAnswered = isSuccess; }, calls);
        ASSERT_TRUE(WaitUntil([&] { return isAnswered.has_value(); }) && *isAnswered);
        const RoutineHandle arrival = PopupManager::Instance().StartRoutine(Taro::It().Co_SettleLastRound());
        ASSERT_TRUE(WaitUntil([&] { return !arrival; }));
    }
};

TEST_F(TeaCardsAgain, WhatTheLastRoundBroughtIsShownThoughTheNextHasBegun) {
    DrawWithoutAnswer();
    Later(TimeSpan::FromDays(6));
    for (const size_t gifts : {1, 0}) {
        StartsAnew();
        EXPECT_EQ(RewardsAtArrival::Show().size(), gifts);
        EXPECT_EQ(Model().taro_info->race_id, "8");
        EXPECT_EQ(Cards(), 0);
    }
}

// Each arrival asks what that one still owes, until the server has answered, and only then looks at the others.
TEST_F(TeaCardsAgain, TodaysCardHelpsRightAfterALookAtTheLastRound) {
    CollectCards();
    Later(TimeSpan::FromHours(24));
    Taro::It().PreCheck(false);
    Order("taro", {Fault::ERROR, 9004});
    Arrives();
    ASSERT_TRUE(ComesBack());
    Draw();
    Leave();
    const CardID card = Taro::It().GetTodayCardID();
    ASSERT_NE(card, CardID::None);
    const RoutineHandle look = PopupManager::Instance().StartRoutine(Taro::It().Co_SettleLastRound());
    ASSERT_TRUE(WaitUntil([&] { return !look; }));
    ExpectLuckInAStage(card);
}

class LastGiftLate : public TeaCards, public testing::WithParamInterface<bool> {};
INSTANTIATE_TEST_SUITE_P(Leaves, LastGiftLate, testing::Bool());

// The answer is lost, and comes behind the popup, or when the player has left it.
TEST_P(LastGiftLate, IsShownByTheNextTap) {
    const auto open = [] {
        PopupManager::Instance().StartRoutine(Taro::It().Co_ClickBanner(*Taro::It().Running().front()));
        ASSERT_TRUE(WaitUntil([] { return IsOnTop<PopupTaro>(); }));
        Wait(2);
    };
    CollectCards();
    open();
    Order("taro/getfinalreward", {Fault::LOSE_REPLY});
    TapOn("BTN_reward");
    EXPECT_TRUE(ComesBack());
    ASSERT_TRUE(WaitUntil([] { return bool(UnseenRewards::Of(Taro::LAST_GIFT)); }));
    if (GetParam()) {
        Leave();
        open();
    }
    Picture("late_gift");
    EXPECT_EQ(TextOf("TXT_reward"), "Get reward");
    TapOn("BTN_reward");
    Wait(2.5);
    Picture("late_magic");
    TakeReward();
    Picture("late_empty");
    EXPECT_TRUE(RewardsAtArrival::Show().empty());
    TapOn("BTN_reward");
    EXPECT_TRUE(WaitUntil([] { return !Top(); }, 3));
}

TEST_F(TeaCards, TheLastGiftComesByItselfWithinADayAfterTheRound) {
    CollectCards();
    Later(TimeSpan::FromHours(24));
    for (const size_t gifts : {1, 0}) {
        const RoutineHandle arrival = PopupManager::Instance().StartRoutine(Taro::It().Co_SettleLastRound());
        ASSERT_TRUE(WaitUntil([&] { return !arrival; }));
        EXPECT_EQ(RewardsAtArrival::Show().size(), gifts);
    }
}

TEST_F(TeaCards, TheLastGiftIsCollectedAlsoWhenTheRoundEndsUnderItsPopup) {
    CollectCards();
    PopupManager::Instance().StartRoutine(Taro::It().Co_ClickBanner(*Taro::It().Running().front()));
    ASSERT_TRUE(WaitUntil([] { return IsOnTop<PopupTaro>(); }));
    Wait(2);
    Later(TimeSpan::FromHours(24));
    Wait(2);
    ASSERT_TRUE(IsOnTop<PopupTaro>());
    EXPECT_EQ(TextOf("TXT_reward"), "Get reward");
    EXPECT_EQ(TextOf("TXT_balloon2"), "And now the cards may rest.");
    const auto before = Progress();
    TapOn("BTN_reward");
    TakeReward();
    EXPECT_NE(Progress(), before);
    EXPECT_TRUE(RewardsAtArrival::Show().empty());
}

TEST_F(TeaCards, MidnightBringsTheNextCardAndWithoutANetworkItsLuckStays) {
    Arrives();
    auto table = Top();
    int opened = 0;
    Later(Model().localServerTime().Date().AddDays(1) - Model().localServerTime() - TimeSpan::FromMinutes(1));
    WaitUntil(
        [&] {
            if (Top() && Top() != table) ++opened;
            if (Top()) table = Top();
            return false;
        },
        70);
    ASSERT_TRUE(IsOnTop<PopupTaro>());
    EXPECT_EQ(opened, 1);
    Draw();
    EXPECT_TRUE(GameObject::Find("Day1")->transform->Find("x")->gameObject->IsActive());
    EXPECT_TRUE(GameObject::Find("Day2")->transform->Find("o")->gameObject->IsActive());
    const CardID card = Taro::It().GetTodayCardID();

    Kill();
    Begin(false);
    StandInForTheMap();
    Arrives();
    EXPECT_FALSE(Top());
    EXPECT_EQ(Taro::It().GetTodayCardID(), card);
    EXPECT_GT(Taro::It().GetCardParam(card), 0);
    PopupManager::Instance().StartRoutine(Taro::It().Co_ClickBanner(*Taro::It().Running().front()));
    EXPECT_TRUE(Opens<PopupNetworkUnavailable>());

    Later(TimeSpan::FromHours(24));
    Taro::It().CheckTodayCardID();
    EXPECT_EQ(Taro::It().GetTodayCardID(), CardID::None);
    EXPECT_EQ(Taro::It().GetYesterdayCardID(), card);
}

TEST_F(TeaCards, WhoComesLateIsWelcomedAndHasMissedNothing) {
    Later(TimeSpan::FromHours(48));
    Arrives();
    ASSERT_TRUE(IsOnTop<PopupTaro>());
    Picture("first_visit");
    EXPECT_EQ(Marks(), "-- welcome");
    Leave();
    Later(TimeSpan::FromHours(24));
    Arrives();
    ASSERT_TRUE(IsOnTop<PopupTaro>());
    EXPECT_EQ(Marks(), "--x missed");
}

TEST_F(TeaCards, ASecondDeviceKnowsTheMissedDaysByTheCards) {
    Later(TimeSpan::FromHours(24));
    Arrives();
    Draw();
    Leave();
    LocalDataManager::Instance().Init("56");  // which has no note of that visit
    Later(TimeSpan::FromHours(48));
    Arrives();
    ASSERT_TRUE(IsOnTop<PopupTaro>());
    EXPECT_EQ(Marks(), "-ox missed");
}

TEST_F(TeaCards, AnAdvertDoublesTheCoinsOfTheCoinCard) {
    serverOptions.tables.Set("advertise_reward",
                             R"([{"id": 6, "enabled": 1, "type": 6, "form": 1, "tier": 1, "minimum_payment": 100000000,
                                  "daily_limit": 1, "cool_time": 60, "item_ids": "1:0:40"}])");
    ServeTable("taro_item", R"([{"id": 2, "reward_type": "card", "card_id": 2, "item_ids": "1:0:40", "param": 1.4,
                                 "weight": 1}])");
    Begin(true);
    SwitchAgeGateOff();
    PretendAdverts::Install({});
    ADsWrapper::Instance().CheckAds();
    Arrives();
    const int coins = Model().user_attr->cash;
    Shuffle();
    Pick();
    ASSERT_TRUE(WaitUntil([] { return Shows("BTN_cashAds"); }, 10));
    Wait(1.5);
    Picture("offer");
    EXPECT_EQ(Model().user_attr->cash, coins + 40);
    TapOn("BTN_cashAds");
    ASSERT_TRUE(WaitUntil([] { return Cast<PopupPretendAdvert>(Top()) && Control("BTN_confirm"); }, 20));
    Wait(1);
    TapOn("BTN_confirm");
    TakeReward();
    EXPECT_EQ(Model().user_attr->cash, coins + 80);
    EXPECT_EQ(Cards(), 1);
}

// The only card is that of the hearts, which halves their time.
class HeartCardIn : public TeaCards, public testing::WithParamInterface<int> {
protected:
    HeartCardIn() {
        QorVXP::SetGLOBAL_TIME_OFFSET(GetParam());
        ServeTable("taro_item", R"([{"id": 1, "reward_type": "card", "card_id": 1, "item_ids": "1:0:40", "param": 0.5,
                                     "weight": 1}])");
        Begin(true);
    }
    static double Interval() { return Model().heartSimulator->heartInterval() / 60; }
    // To so many minutes after the player's next midnight.
    static void GoToMidnight(double minutes) {
        const DateTime now = Model().localServerTime();
        Later(now.Date().AddDays(1).AddMinutes(minutes) - now);
        Frames(1);
    }
    static void LookAtHearts() {
        Taro::It().CheckTodayCardID();
        Model().heartSimulator->SimulateHeart();
    }
    static void DrawAnew() {
        const auto card = std::make_shared<ServerDatas::TaroCard>();
        FromJson(Json::Object().Set("id", 1).Set("received_date", Model().serverTime().ToText()), *card);
        Model().taro_card_set.Set("1", card);
    }
};
INSTANTIATE_TEST_SUITE_P(Zones, HeartCardIn, testing::Values(9, 0, -5, -8));

TEST_P(HeartCardIn, AHeartThatBeganToGrowInItsLuckKeepsItBeyondMidnightEachTime) {
    Arrives();
    Draw();
    Leave();
    for (const int day : {1, 3}) {  // and the game stays open
        SCOPED_TRACE(day);
        if (day == 3) DrawAnew();
        GoToMidnight(-10);
        LookAtHearts();
        Calls().userAttr_heart_decr({}, Model().heartSimulator->HeartCount(), true, false);
        LookAtHearts();
        EXPECT_EQ(Interval(), 15);
        GoToMidnight(1);
        LookAtHearts();
        EXPECT_EQ(Taro::It().GetTodayCardID(), CardID::None);
        EXPECT_EQ(Interval(), 15);
        Later(TimeSpan::FromMinutes(5));
        LookAtHearts();
        EXPECT_EQ(Model().heartSimulator->HeartCount(), 1);
        EXPECT_EQ(Interval(), 30) << "the next one grows on a day without a card";
        if (day == 1) Later(TimeSpan::FromDays(1));
    }
}

TEST_P(HeartCardIn, ItsLuckTravelsAlong) {
    GoToMidnight(30);
    Arrives();
    Draw();
    Leave();
    for (const int zone : {9, -8, 0}) {
        QorVXP::SetGLOBAL_TIME_OFFSET(zone);
        Taro::It().CheckTodayCardID();
        EXPECT_EQ(Taro::It().GetTodayCardID(), CardID::HEART) << zone;
    }
}
