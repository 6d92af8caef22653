#include "SlowAnswers.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/Ranking.h"
#include "engine/interface/Label.h"
#include "events/EventRound.h"
#include "events/high_level/HighLevel.h"
#include "events/high_level/PopupHighLevel.h"
#include "events/high_level/PopupHighLevelGetReward.h"
#include "shop/PopupCashShopV2.h"
#include "sound/SoundManager.h"
#include "stage/popups/PopupInGameStart.h"
#include "ui/SimpleLoading.h"
#include "world/hud/TopCoinUI.h"
#include "world/hud/WorldMapUI.h"

namespace {

class NightShiftRound : public OnEventDays {
protected:
    // Season 7 until the end of tomorrow, and 8 without a pause after it.
    void ServeTwoSeasons() {
        const DateTime today = DateTime::UtcNow().Date();
        Json season = Json::Object().Set("id", 13).Set("event_id", 13).Set("subevent_id", 7).Set("timer_type", 1);
        season.Set("start_date", today.ToText()).Set("end_date", today.AddDays(2).ToText());
        Json next = Json::Parse(season.Write()).Set("id", 14).Set("subevent_id", 8);
        next.Set("start_date", today.AddDays(2).AddSeconds(1).ToText()).Set("end_date", today.AddDays(9).ToText());
        ServeEvents(Json::Array().Add(season).Add(next).Write());
    }
    static void CloseAll() {
        ASSERT_TRUE(WaitUntil([] {
            if (Top()) PressBack();
            return PopupManager::Instance().hasNoPopup() && IsLive();
        }));
    }
    static void Press(const std::string& button) {
        for (const auto& one : Top()->gameObject->GetComponentsInChildren<Button>())
            if (one->gameObject->name == button) return one->Click();
        ADD_FAILURE() << "no " << button;
    }
    static void TapCrown() {
        for (const auto& button : GameObject::FindComponents<Button>())
            if (button->gameObject->name == "BTN_highLevel") button->Click();
    }
    // By the ranking's button.
    static void EnterStage() {
        bool isNextKnown = false;
        ASSERT_TRUE(WaitUntil([&] {
            if (IsOnTop(typeid(PopupHighLevel))) Press("BTN_startGame");
            isNextKnown |= PopupManager::Instance().reservedPopupCount() > 0;
            return IsOnTop(typeid(PopupInGameStart));
        }));
        EXPECT_TRUE(isNextKnown) << "the map would light up between them";
        EXPECT_EQ(PopupManager::Instance().reservedPopupCount(), 0) << "each further press has brought a page";
        GameObject::FindComponent<TopCoinUI>()->OnClick();
        ASSERT_TRUE(Meets<PopupCashShopV2>());
        Top()->OnAndroidBackbutton();
        ASSERT_TRUE(Meets<PopupInGameStart>());
        ASSERT_TRUE(InGameStarter::IsHighLevel());
        Press("BTN_start");
        ASSERT_TRUE(WaitUntil([] {
            const auto touch = InGameController::Instance().Touch();
            return InGame::isInitialized && touch && touch->IsTouchable() && !LoadingManager::Instance().IsShowing();
        }));
    }
    // Leaves what else is on the way.
    template <class Popup> static bool GetsTo(double longestSeconds = 60) {
        return WaitUntil(
            [] {
                if (IsOnTop(typeid(Popup))) return true;
                if (Top() && !IsOnTop(typeid(PopupHighLevel))) Top()->OnAndroidBackbutton();
                return false;
            },
            longestSeconds);
    }
    void LookAtTheFirstOfTwoSeasons() {
        ServeTwoSeasons();
        Approach(999);
        UserFlagExtension::TEAM_POLICY_AGREE.Set("1");
        ASSERT_TRUE(GetsTo<PopupHighLevel>());
        CloseAll();
    }
};

TEST_F(NightShiftRound, WhoHasClearedAllStagesPlaysOnInTheRankingUntilItsReward) {
    ServeTwoSeasons();
    Approach(999);
    Server::Instance().userflag_update({}, UserFlagExtension::TEAM_POLICY_AGREE, "1", false);  // knows the teams
    ASSERT_TRUE(GetsTo<PopupHighLevel>());                                                     // after the film
    EXPECT_FALSE(EventHelper::HighLevel::MyRanking());
    CloseAll();
    WorldMapManager::Instance()->worldMapUI()->ShowPopupPuzzle({});  // the crown leads there too
    ASSERT_TRUE(Meets<PopupHighLevel>());

    EnterStage();
    InGameController::Instance().MissionFinisher()->ClearGame();
    ASSERT_TRUE(GetsTo<PopupHighLevelGetReward>());  // the card of whoever has joined
    const auto ranking = EventHelper::HighLevel::MyRanking();
    ASSERT_TRUE(ranking);
    EXPECT_EQ(ranking->stage, "2");
    EXPECT_GT(std::stoi(ranking->point), 0);
    EXPECT_EQ(ServerModel::Instance().currentStage(), 999);

    ASSERT_TRUE(WaitUntil([] {
        if (IsOnTop(typeid(PopupHighLevelGetReward))) Press("BTN_bg");
        return IsOnTop(typeid(PopupHighLevel));
    }));
    EnterStage();
    const int points = std::stoi(ranking->point);
    // As if the server hadn't had the clear of level 2 yet.
    Server::Instance().userflag_update({}, UserFlagExtension::HIGH_LEVEL_STAGE_CLEAR_BACKUP, "7_500_2_0_1", false);
    InGameController::Instance().MissionFinisher()->ClearGame();
    ASSERT_TRUE(GetsTo<PopupHighLevel>());
    EXPECT_EQ(EventHelper::HighLevel::MyRanking()->stage, "4");
    EXPECT_GT(std::stoi(EventHelper::HighLevel::MyRanking()->point), points + 500);

    Later(TimeSpan::FromHours(60));
    StartGame();
    ASSERT_TRUE(GetsTo<PopupHighLevelGetReward>());  // the trophy comes by itself
    EXPECT_EQ(EventHelper::HighLevel::MyRanking()->final_reward, "1");

    ASSERT_TRUE(WaitUntil([] {
        if (IsOnTop(typeid(PopupHighLevelGetReward))) Press("BTN_bg");
        else if (Top()) PressBack();
        return PopupManager::Instance().hasNoPopup() && IsLive();
    }));
    EXPECT_THAT(GameObject::Find("BTN_highLevel")->GetComponentInChildren<Label>()->GetText(),
                testing::EndsWith("d left"))
        << "the next season has begun";
    WorldMapManager::Instance()->worldMapUI()->OnHighLevel({});
    ASSERT_TRUE(GetsTo<PopupHighLevel>());
    EXPECT_EQ(ServerModel::Instance().highLevelSeason, 8);
    EXPECT_FALSE(EventHelper::HighLevel::MyRanking()) << "everybody begins anew";
}

// The ranking opens by itself after a stage, once two answers have come. A tap joins it.
TEST_F(NightShiftRound, WhoComesFromAStageHasTheMapUntilTheRankingIsThere) {
    const SlowAnswers answers(serverOptions);
    ServeTwoSeasons();
    Approach(999);
    UserFlagExtension::TEAM_POLICY_AGREE.Set("1");
    ASSERT_TRUE(GetsTo<PopupHighLevel>());
    for (const bool taps : {false, true}) {
        SCOPED_TRACE(taps);
        EnterStage();
        answers.Take(2);
        InGameController::Instance().Flow()->MoveToWorldMap(false, true);
        ASSERT_TRUE(answers.Until([] { return Scene::Active().Name() == "WorldMap" && IsLive(); }));
        EXPECT_FALSE(Top());
        EXPECT_FALSE(SimpleLoading::IsShowing());
        if (taps) {
            TapCrown();
            EXPECT_TRUE(SimpleLoading::IsShowing());
        }
        ASSERT_TRUE(answers.Until([] { return IsOnTop(typeid(PopupHighLevel)); }));
        EXPECT_FALSE(SimpleLoading::IsShowing());
        answers.Take(0);
    }
}

// A treasure is the third.
TEST_F(NightShiftRound, ALevelBehindATreasureIsPlayedAlsoAfterALookWithoutAnAnswer) {
    ASSERT_NO_FATAL_FAILURE(LookAtTheFirstOfTwoSeasons());
    Server& server = Server::Instance();
    Json calls = Json::Array();
    for (const int level : {1, 2}) calls.Add(server.ranking_stageClear({}, 7, level, 0, true, true));
    server.batch({}, calls.Add(server.ranking({}, 7, true)));
    UserFlagExtension::HIGH_LEVEL_PREV_CLEARED_STAGE.Set(2);
    const auto level = [] { return EventHelper::HighLevel::MyRanking()->stage; };
    ASSERT_TRUE(WaitUntil([&] { return EventHelper::HighLevel::MyRanking() && level() == "3"; }));

    for (const bool isLost : {true, false}) {
        SCOPED_TRACE(isLost);
        if (isLost) Order("batch", {Fault::LOSE_REPLY});
        TapCrown();
        ASSERT_TRUE(GetsTo<PopupHighLevel>());
        ASSERT_TRUE(WaitUntil([] {
            if (IsOnTop(typeid(PopupHighLevel))) Press("BTN_startGame");
            else if (Top() && !IsOnTop(typeid(PopupInGameStart))) PressBack();
            return IsOnTop(typeid(PopupInGameStart));
        }));
        EXPECT_EQ(level(), "4");
        CloseAll();
    }
}

TEST_F(NightShiftRound, ATapOnTheCrownLeadsWhoSatASeasonOutToTheNext) {
    ASSERT_NO_FATAL_FAILURE(LookAtTheFirstOfTwoSeasons());
    ASSERT_EQ(ServerModel::Instance().highLevelSeason, 7);

    Later(TimeSpan::FromHours(60));
    Order("batch", {Fault::HOLD});
    TapCrown();
    const auto isHeard = [] { return SoundManager::Instance().IsPlaying("UI_Icyicon", SoundManager::SFX_UI); };
    EXPECT_TRUE(isHeard());
    SoundManager::Instance().StopSFX("UI_Icyicon");
    ReleaseHeld();
    ASSERT_TRUE(GetsTo<PopupHighLevel>());
    EXPECT_EQ(ServerModel::Instance().highLevelSeason, 8);
    EXPECT_EQ(UserFlagExtension::HIGH_LEVEL_SEE_OPENING_VIDEO.Get(), 8) << "its film was shown";
    EXPECT_FALSE(isHeard()) << "once for a tap";
}

// The game lay asleep between the clear without a network and the tap.
TEST_F(NightShiftRound, ALevelWonWithoutANetworkCountsAlsoWhenTheNextSeasonHasBegun) {
    ASSERT_NO_FATAL_FAILURE(LookAtTheFirstOfTwoSeasons());
    const auto levelOf = [](int season) {
        std::optional<bool> answer;
        Server::Instance().ranking([&](bool isSuccess) { answer = isSuccess; }, season, false);
        EXPECT_TRUE(WaitUntil([&] { return answer.has_value(); }) && *answer);
        const auto ranking = EventHelper::HighLevel::MyRanking();
        return ranking ? ranking->stage + " of " + ranking->season : "none";
    };
    UserFlagExtension::HIGH_LEVEL_STAGE_CLEAR_BACKUP.Set("7_500_1_0_1");
    Device::SetNetworkStatus("NOT_CONNECTED");
    Later(TimeSpan::FromHours(48 + EventHelper::HighLevel::It().RewardTime() + 1));
    Device::SetNetworkStatus("WIFI");
    TapCrown();
    ASSERT_TRUE(GetsTo<PopupHighLevel>());
    EXPECT_EQ(ServerModel::Instance().highLevelSeason, 8);
    EXPECT_EQ(levelOf(7), "2 of 7");
}

}  // namespace
