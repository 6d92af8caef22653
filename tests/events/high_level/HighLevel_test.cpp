#include "events/high_level/HighLevel.h"

#include <set>

#include "WithoutMap.h"
#include "account/QorVXP.h"
#include "account/SNS.h"
#include "assets/Installed.h"
#include "core/ExtensionMethod.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/Ranking.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/UserFlag.h"
#include "data/model/records/UserProfile.h"
#include "data/model/records/team/TeamUserInfo.h"
#include "data/statics/Stage.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/interface/ScrollView.h"
#include "engine/platform/Device.h"
#include "engine/templates/Template.h"
#include "events/EventHelper.h"
#include "events/EventRows.h"
#include "events/high_level/HighLevelTotalTableView.h"
#include "events/high_level/PopupHighLevel.h"
#include "events/high_level/PopupHighLevelGetReward.h"
#include "events/shared/RewardsAtArrival.h"
#include "events/shared/StagePoints.h"
#include "locale/ProjectExtensions.h"
#include "server/KeptCalls.h"
#include "server/PopupNetworkUnavailable.h"
#include "stage/InGameStarter.h"
#include "stage/popups/PopupInGameStart.h"
#include "stage/records/InGameDataManager.h"
#include "ui/SimpleLoading.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"
#include "world/hud/WorldMapUI.h"

namespace {

using EventHelper::HighLevel;
using enum PopupHighLevel::E_PARAM;

constexpr int SEASON = 7, DAYS = 12;

// A player who has cleared all stages, on the first day of a season. The third level of the ranking is a treasure, and
// at the ninth a friend waits.
class NightShift : public EventRows {
protected:
    explicit NightShift(bool isFollowed = false) {
        const DateTime today = DateTime::UtcNow().Date();
        Json season = Json::Object().Set("id", 1).Set("event_id", HighLevel::EVENT_ID).Set("subevent_id", SEASON);
        season.Set("timer_type", 1).Set("start_date", today.ToText()).Set("end_date", today.AddDays(DAYS).ToText());
        Json seasons = Json::Array().Add(season);
        if (isFollowed) {
            Json next = Json::Parse(season.WriteCompact()).Set("id", 2).Set("subevent_id", SEASON + 1);
            next.Set("start_date", today.AddDays(DAYS).AddSeconds(1).ToText());
            seasons.Add(next.Set("end_date", today.AddDays(2 * DAYS).ToText()));
        }
        Serve("permanent_event", seasons.WriteCompact());
        Json levels = Json::Array();
        for (int level = 0; level <= 90; ++level) {
            Json row = Json::Object().Set("id", level).Set("stage", level).Set("type", 999).Set("stage_id", "3-3");
            if (level == 3) row.Set("type", 101).Set("item_ids", "1:0:50");
            if (level == 9) row.Set("type", 102).Set("item_ids", "5:0:1");
            levels.Add(row);
        }
        ServeTable("ranking_stage", levels.WriteCompact());
        ServeWrittenStages();
        SignIn(999);
        UseTexts("en");
        InstallAllDownloads();
        StandInForTheMap();
        EventHelper::EventInstances();  // resets them when it is first asked
        event.PreCheck(false);
        Model().highLevelSeason = SEASON;
    }
    ~NightShift() override { InGameStarter::SetHighLevel(false); }

    static bool Sends(const std::vector<ServerDatas::Batch>& calls) {
        Json all = Json::Array();
        for (const auto& call : calls) all.Add(call);
        return Answers([&](auto answered) { Calls().batch(answered, all); });
    }
    static void ClearLevels(int count) {
        for (int level = 1; level <= count; ++level)
            ASSERT_TRUE(Sends({Calls().ranking_update_point({}, SEASON, 10, true),
                               Calls().ranking_stageClear({}, SEASON, level, 0, true, true)}));
        ASSERT_TRUE(Sends({Calls().ranking({}, SEASON, true), Calls().ranking_list({}, SEASON, 1, 40, 0, 0, true)}));
    }
    static int Level() { return ExtensionMethod::IntValue(Model().ranking->stage); }
    static int Cash() { return Model().user_attr->cash; }

    static Ref<PopupHighLevel> Open(Parameters param = nullptr) {
        PopupManager::Instance().Show<PopupHighLevel>(std::move(param));
        EXPECT_TRUE(Comes<PopupHighLevel>());
        return PopupManager::Instance().GetPopup<PopupHighLevel>();
    }
    // Once the player may touch.
    static bool Rests(const Ref<PopupHighLevel>& popup) {
        return WaitUntil([&] { return popup && Top() == popup && !Control("OBJ_collider"); }, 30);
    }
    static void Press(const std::string& name) {
        for (const auto& button : Top()->gameObject->GetComponentsInChildren<Button>())
            if (button->gameObject->name == name) return button->Click();
        ADD_FAILURE() << "no " << name;
    }
    template <class Popup> static bool Comes() {
        return WaitUntil([] { return Cast<Popup>(Top()) && Top()->IsOpened() && !Top()->IsAnimating(); });
    }
    template <class Popup> static void TapAway() {
        ASSERT_TRUE(Comes<Popup>());
        const auto popup = Top();
        EXPECT_TRUE(WaitUntil([&] {
            if (popup) popup->OnButtonEvent(*popup->gameObject->GetComponentsInChildren<Button>().front());
            return !popup;
        }));
    }
    static std::string TextOf(const std::string& label) { return Control(label)->GetComponent<Label>()->GetText(); }

    HighLevel& event = HighLevel::It();
};

TEST_F(NightShift, ALevelThatWaitedCountsOnceWhateverIsLost) {
    constexpr const char* WAITING = UserFlagExtension::HIGH_LEVEL_STAGE_CLEAR_BACKUP;
    ClearLevels(1);
    for (const Fault::EKind fault : {Fault::DROP, Fault::LOSE_REPLY}) {
        const int level = Level(), points = ExtensionMethod::IntValue(Model().ranking->point);
        Calls().userflag_update({}, WAITING, Text::Format("{0}_50_{1}_0_1", SEASON, level), false);
        Order("batch", {fault});
        GivingUp([] {
            Json calls = Json::Array();
            Calls().ranking_check_backup(calls, SEASON);
            EXPECT_FALSE(Answers([&](auto tried) { StagePoints::Send(tried, calls); }));
        });
        EXPECT_EQ(UserFlagExtension::GetText(WAITING), "");
        if (fault == Fault::LOSE_REPLY) {
            Kill();
            SignIn(999);
        }
        EXPECT_TRUE(Answers([](auto answered) { Calls().ranking(answered, SEASON, false); }));
        EXPECT_EQ(Level(), level + 1);
        EXPECT_EQ(ExtensionMethod::IntValue(Model().ranking->point), points + 50);
    }
}

// The server fails at the call that clears a level, and at no other.
TEST_F(NightShift, LevelsThatWaitForTheServerNeedNotBeWonAgain) {
    const auto pull = [] { EXPECT_TRUE(Answers([](auto answered) { Calls().ranking(answered, SEASON, false); })); };
    const auto points = [] { return ExtensionMethod::IntValue(Model().ranking->point); };
    for (int level = 1; level <= 2; ++level) {
        SCOPED_TRACE(level);
        Calls().userflag_update({}, UserFlagExtension::HIGH_LEVEL_STAGE_CLEAR_BACKUP,
                                Text::Format("{0}_50_{1}_0_1", SEASON, level), false);
        Order("batch", {Fault::STATUS, 500});
        Json calls = Json::Array();
        Calls().ranking_check_backup(calls, SEASON);
        GivingUp([&] { EXPECT_FALSE(Answers([&](auto tried) { StagePoints::Send(tried, calls); })); });
        for (int visit = 0; visit < 2; ++visit) {
            pull();
            ASSERT_TRUE(HighLevel::MyRanking());
            EXPECT_EQ(Level(), level + 1);
            EXPECT_EQ(points(), 50 * level);
        }
    }
    EXPECT_TRUE(Answers([](auto tried) { KeptCalls::SendAgain(tried); }));
    pull();
    EXPECT_EQ(Level(), 3);
    EXPECT_EQ(points(), 100);
}

TEST_F(NightShift, ALevelOfTheLastEveningCountsAfterTheEnd) {
    ClearLevels(1);
    const int level = Level(), points = ExtensionMethod::IntValue(Model().ranking->point);
    Calls().userflag_update({}, UserFlagExtension::HIGH_LEVEL_STAGE_CLEAR_BACKUP,
                            Text::Format("{0}_50_{1}_0_1", SEASON, level), false);
    Frames(DAYS * 24 + 1, 3600);
    ASSERT_FALSE(event.IsActive());
    Finish(event.Co_Pull());
    EXPECT_EQ(Level(), level + 1);
    EXPECT_EQ(ExtensionMethod::IntValue(Model().ranking->point), points + 50);
}

TEST_F(NightShift, CallsThePlayerToANewSeasonToMoreStagesAndToTheReward) {
    EXPECT_TRUE(event.WorldMapKickCondition_Intro());
    Calls().userflag_update({}, UserFlagExtension::HIGH_LEVEL_SEE_OPENING_VIDEO, "7", false);
    EXPECT_FALSE(event.WorldMapKickCondition_Intro());
    Model().highLevelSeason = 8;
    EXPECT_TRUE(event.WorldMapKickCondition_Intro());
    Model().highLevelSeason = SEASON;

    EXPECT_FALSE(event.WorldMapKickCondition_RankUpOrEtc());
    InGameStarter::SetHighLevel(true);
    EXPECT_TRUE(event.WorldMapKickCondition_RankUpOrEtc());
    Device::SetNetworkStatus("NOT_CONNECTED");
    EXPECT_FALSE(event.WorldMapKickCondition_RankUpOrEtc());
    Device::SetNetworkStatus("WIFI");
    Model().user_attr->heart = 0;
    EXPECT_FALSE(event.WorldMapKickCondition_RankUpOrEtc());

    ServerModel::isFirstFlow = true;
    ClearLevels(1);
    EXPECT_FALSE(event.WorldMapKickCondition_EndReward());
    Frames(DAYS * 24 + 1, 3600);
    EXPECT_TRUE(event.WorldMapKickCondition_EndReward());
    Model().ranking->final_reward = "1";
    EXPECT_FALSE(event.WorldMapKickCondition_EndReward());
    Model().ranking->final_reward = "0";
    Frames(48, 3600);
    EXPECT_FALSE(event.WorldMapKickCondition_EndReward());
}

struct NightAfterNight : NightShift {
    NightAfterNight() : NightShift(true) {}
};

TEST_F(NightAfterNight, WhoSatASeasonOutIsLedToTheNextWhileTheGameStaysOpen) {
    SNS::SetPlatform(SNS::EPlatform::STANDALONE);
    Calls().userflag_update({}, UserFlagExtension::HIGH_LEVEL_SEE_OPENING_VIDEO, Text::From(SEASON + 1), false);
    Frames(DAYS * 24 + 1, 3600);
    event.Reset();
    event.PreCheck(false);
    ASSERT_EQ(event.RoundOnMap(), SEASON) << "it may owe something";
    Finish(event.Co_CheckEvent(HighLevel::FlowStatus::EssentialCheck, [] { return false; }));
    EXPECT_EQ(event.RoundOnMap(), SEASON + 1);
    EXPECT_EQ(Model().highLevelSeason, SEASON + 1);
}

// Each start asks first whether the last season still owes something.
TEST_F(NightAfterNight, ALevelOfTheNewSeasonThatWaitsOutlivesTheQuestionAboutTheLast) {
    Frames(DAYS * 24 + 1, 3600);
    for (const int next : {SEASON, SEASON + 1})
        EXPECT_TRUE(Answers([&](auto answered) { Calls().ranking(answered, next, false); }));
    Calls().userflag_update({}, UserFlagExtension::HIGH_LEVEL_STAGE_CLEAR_BACKUP,
                            Text::Format("{0}_50_1_0_1", SEASON + 1), false);
    event.Reset();
    event.PreCheck(false);
    Finish(event.Co_Pull());
    EXPECT_EQ(Model().highLevelSeason, SEASON + 1);
    ASSERT_TRUE(HighLevel::MyRanking());
    EXPECT_EQ(Level(), 2);
    EXPECT_EQ(ExtensionMethod::IntValue(Model().ranking->point), 50);
}

// Unless the server refuses it, which it would do for ever.
TEST_F(NightAfterNight, ALevelOfAClosedSeasonThatWaitsGoesOutBeforeTheNextIsAskedFor) {
    ClearLevels(1);
    const int level = Level(), points = ExtensionMethod::IntValue(Model().ranking->point);
    Frames(DAYS * 24 + event.RewardTime() + 1, 3600);
    for (const bool isRefused : {true, false}) {
        SCOPED_TRACE(isRefused);
        Calls().userflag_update({}, UserFlagExtension::HIGH_LEVEL_STAGE_CLEAR_BACKUP,
                                Text::Format("{0}_50_{1}_0_1", SEASON, level), false);
        event.Reset();
        event.PreCheck(false);
        if (isRefused) Order("batch", {Fault::STATUS, 400});
        Finish(event.Co_Pull());
        ASSERT_EQ(Model().highLevelSeason, SEASON + 1);
        EXPECT_EQ(UserFlagExtension::GetText(UserFlagExtension::HIGH_LEVEL_STAGE_CLEAR_BACKUP), "");
        EXPECT_TRUE(Answers([](auto answered) { Calls().ranking(answered, SEASON, false); }));
        EXPECT_EQ(Level(), isRefused ? level : level + 1);
        EXPECT_EQ(ExtensionMethod::IntValue(Model().ranking->point), isRefused ? points : points + 50);
    }
}

TEST_F(NightShift, ATreasureOnTheWayIsCollectedOnce) {
    ClearLevels(2);
    const int before = Cash();
    const auto popup = Open({{prev_clear_stage, 2}});
    TapAway<PopupSubtitleMissionAllClear>();
    ASSERT_TRUE(Rests(popup));
    EXPECT_EQ(Level(), 4);
    EXPECT_EQ(Cash(), before + 50);
    Press("BTN_startGame");
    EXPECT_TRUE(Comes<PopupInGameStart>());
}

TEST_F(NightShift, AFriendOnTheWayIsFreed) {
    ClearLevels(8);
    const int before = ServerDatas::UserAttr::GetHeart();
    const auto popup = Open({{prev_clear_stage, 8}});
    ASSERT_TRUE(WaitUntil([] { return bool(Control("spine_miravel")); }));
    Wait(0.5);
    Picture("rescue");
    ASSERT_TRUE(Comes<PopupSubtitleMissionAllClear>());
    Picture("rescue_reward");
    TapAway<PopupSubtitleMissionAllClear>();
    ASSERT_TRUE(Rests(popup));
    Picture("rescue_over");
    EXPECT_EQ(Level(), 10);
    EXPECT_EQ(ServerDatas::UserAttr::GetHeart(), before + 1);
}

TEST_F(NightShift, WithoutANetworkThePlayerIsToldAndStays) {
    ClearLevels(1);
    const auto popup = Open();
    ASSERT_TRUE(Rests(popup));
    Device::SetNetworkStatus("NOT_CONNECTED");
    for (const char* button : {"BTN_startGame", "BTN_tab_prevRank", "BTN_info"}) {
        Press(button);
        ASSERT_TRUE(Comes<PopupNetworkUnavailable>()) << button;
        Picture(std::string("offline_") + button);
        Top()->OnAndroidBackbutton();
        ASSERT_TRUE(Rests(popup)) << button;
    }
    Device::SetNetworkStatus("WIFI");
    Press("BTN_startGame");
    EXPECT_TRUE(Comes<PopupInGameStart>());
}

TEST_F(NightShift, ATreasureThatTheServerCouldNotHandOverStays) {
    ClearLevels(2);
    const int before = Cash();
    Order("batch", {Fault::ERROR, 9004});
    const auto popup = Open({{prev_clear_stage, 2}});
    ASSERT_TRUE(Rests(popup));
    EXPECT_EQ(Level(), 3);
    Order("batch", {Fault::ERROR, 9004});
    Press("BTN_startGame");
    Wait(1);
    ASSERT_TRUE(Rests(popup));
    Press("BTN_startGame");
    TapAway<PopupSubtitleMissionAllClear>();
    ASSERT_TRUE(Rests(popup));
    EXPECT_EQ(Level(), 4);
    EXPECT_EQ(Cash(), before + 50);
}

TEST_F(NightShift, TheFinalRewardIsShownWhenItIsPaid) {
    ClearLevels(1);
    const int before = Cash();
    Frames(DAYS * 24 + 1, 3600);
    Order("ranking/getfinalreward", {Fault::ERROR, 9004});
    const auto popup = Open({{auto_get_reward, true}});
    ASSERT_TRUE(WaitUntil([] { return !SimpleLoading::IsShowing() && !Control("OBJ_collider"); }));
    Wait(1);
    while (Top() != popup) {  // what the server's refusal has brought
        Top()->OnAndroidBackbutton();
        Wait(1);
    }
    EXPECT_EQ(Cash(), before);
    EXPECT_EQ(TextOf("TXT_startGame"), "Results");

    Press("BTN_startGame");
    TapAway<PopupHighLevelGetReward>();
    TapAway<PopupSubtitleMissionAllClear>();
    EXPECT_GT(Cash(), before);
    ASSERT_TRUE(Rests(popup));
    Press("BTN_startGame");
    EXPECT_TRUE(WaitUntil([&] { return !popup; }));
}

TEST_F(NightShift, RewardsWhoseAnswerIsLostAreShownOnTheMap) {
    ClearLevels(2);
    int cash = Cash();
    const auto loses = [this](const char* call, Parameters param) {
        Order(call, {Fault::LOSE_REPLY});
        GivingUp([&] {
            const auto popup = Open(std::move(param));
            Wait(5);
            EXPECT_TRUE(WaitUntil([&] {
                if (popup && Top() && !Top()->IsAnimating()) Top()->OnAndroidBackbutton();
                return !popup;
            }));
        });
        EXPECT_TRUE(Answers([](auto answered) { Calls().userAttr(answered, false); }));
    };
    loses("batch", {{prev_clear_stage, 2}});
    EXPECT_THAT(RewardsAtArrival::Show(), testing::ElementsAre("1:0:50"));
    EXPECT_EQ(Cash(), cash += 50);

    Frames(DAYS * 24 + 1, 3600);
    loses("ranking/getfinalreward", {{auto_get_reward, true}});
    EXPECT_EQ(RewardsAtArrival::Show().size(), 1u);
    EXPECT_GT(Cash(), cash);
    EXPECT_TRUE(RewardsAtArrival::Show().empty());
}

class NightShiftsLateAnswer : public NightShift, public testing::WithParamInterface<bool> {
protected:
    // The answer is lost, and comes behind the popup, or when the player has left it.
    Ref<PopupHighLevel> OpenInVain(const char* call, Parameters param) {
        Ref<PopupHighLevel> popup;
        Order(call, {Fault::LOSE_REPLY});
        GivingUp([&] {
            popup = Open(std::move(param));
            Wait(5);
        });
        EXPECT_TRUE(Rests(popup));
        return GetParam() ? Leave(popup), Open() : popup;
    }
    static void Leave(const Ref<PopupHighLevel>& popup) {
        popup->OnAndroidBackbutton();
        EXPECT_TRUE(WaitUntil([&] { return !popup; }));
    }
};
INSTANTIATE_TEST_SUITE_P(Leaves, NightShiftsLateAnswer, testing::Bool());

TEST_P(NightShiftsLateAnswer, TheNextTapShowsWhatItHasBrought) {
    using enum PopupSubtitleMissionAllClear::EParam;
    ClearLevels(2);
    const int cash = Cash();
    if (!GetParam()) {
        const auto popup = OpenInVain("batch", {{prev_clear_stage, 2}});
        Press("BTN_startGame");
        ASSERT_TRUE(Comes<PopupSubtitleMissionAllClear>());
        EXPECT_EQ(Top()->GetParam<std::string>(S_REWARD_ITEM_IDS), "1:0:50") << "once";
        TapAway<PopupSubtitleMissionAllClear>();
        ASSERT_TRUE(Rests(popup));
        EXPECT_EQ(Level(), 4);
        EXPECT_EQ(Cash(), cash + 50);
        Leave(popup);
    }
    Frames(DAYS * 24 + 1, 3600);
    const auto popup = OpenInVain("ranking/getfinalreward", {{auto_get_reward, true}});
    ASSERT_TRUE(Rests(popup));
    Picture("late_reward");
    Press("BTN_startGame");
    TapAway<PopupHighLevelGetReward>();
    Picture("late_reward_shown");
    TapAway<PopupSubtitleMissionAllClear>();
    EXPECT_GT(Cash(), cash + 50);
    EXPECT_TRUE(RewardsAtArrival::Show().empty());
    ASSERT_TRUE(Rests(popup));
    Press("BTN_startGame");
    EXPECT_TRUE(WaitUntil([&] { return !popup; }));
}

TEST_F(NightShift, ThePlayersOwnCardShowsTheirWholeNameAlsoWhenOthersDoNotSeeIt) {
    SNS::SetPlatform(SNS::EPlatform::STANDALONE);
    QorVXP::SetFACEBOOK_NAME("Marigolds");
    ClearLevels(1);
    for (const char* isVisible : {"0", "1"}) {
        Model().user_profile = std::make_shared<ServerDatas::UserProfile>();
        Model().user_profile->img_visible = isVisible;
        PopupManager::Instance().Show<PopupHighLevelGetReward>({{PopupHighLevelGetReward::EPARAM::profile, true}});
        ASSERT_TRUE(Comes<PopupHighLevelGetReward>());
        EXPECT_EQ(TextOf("TXT_userName"), "Marigolds");
        TapAway<PopupHighLevelGetReward>();
    }

    Model().my_team_user_info = std::make_shared<ServerDatas::MyTeamUserInfo>();
    Model().my_team_user_info->nickname = ProjectExtensions::Encrypt("Pip");
    PopupManager::Instance().Show<PopupHighLevelGetReward>({{PopupHighLevelGetReward::EPARAM::profile, true}});
    ASSERT_TRUE(Comes<PopupHighLevelGetReward>());
    EXPECT_EQ(TextOf("TXT_userName"), "Pip") << "as in the ranking";
    TapAway<PopupHighLevelGetReward>();
}

TEST_F(NightShift, ALostStageIsTriedAgainAndNoneComesTwice) {
    const auto play = [] {
        const auto popup = Open();
        EXPECT_TRUE(Rests(popup));
        Press("BTN_startGame");
        EXPECT_TRUE(Comes<PopupInGameStart>());
        EXPECT_TRUE(InGameStarter::IsHighLevel());
        const std::string stage = InGameDataManager::it().CurrentStageId();
        PopupManager::Instance().Clear();
        return stage;
    };
    const std::string first = play();
    EXPECT_EQ(play(), first);
    std::set<std::string> stages = {first};
    for (const int level : {1, 2}) {
        ClearLevels(level);
        if (level == 1) stages.insert(play());
    }
    EXPECT_EQ(stages.size(), 2u);
}

TEST_F(NightShift, InTheLastMinutesThePlayerIsWarned) {
    const auto left = [] { return HighLevel::It().Running().front()->GetLeftTime(); };
    while (left() > TimeSpan::FromHours(2)) Frames(1, 3600);
    while (left() > TimeSpan::FromMinutes(9.7)) Frames(1, 10);
    const auto popup = Open();
    ASSERT_TRUE(Rests(popup));
    Press("BTN_startGame");
    ASSERT_TRUE(WaitUntil([&] { return Top() != popup && !Top()->IsAnimating(); }));
    EXPECT_NE(Shown().find("9 min"), std::string::npos) << Shown();
    Top()->OnAndroidBackbutton();
    EXPECT_TRUE(Comes<PopupInGameStart>());
    EXPECT_FALSE(popup);
}

TEST_F(NightShift, WithoutItsStageThePlayerIsToldAndStays) {
    const auto level = std::make_shared<ServerStatics::RankingStage>();
    level->id = level->stage = level->type = 1;
    level->stage_id = "STAGE_0";
    Statics::Instance().ranking_stage.Set(1, level);
    const auto popup = Open();
    ASSERT_TRUE(Rests(popup));
    Press("BTN_startGame");
    ASSERT_TRUE(WaitUntil([&] { return Top() != popup && !Top()->IsAnimating(); }));
    EXPECT_FALSE(InGameStarter::IsHighLevel());
    Top()->OnAndroidBackbutton();
    EXPECT_TRUE(Rests(popup));
}

TEST_F(NightShift, EarlierSeasonsComePageByPage) {
    const auto popup = Open();
    ASSERT_TRUE(Rests(popup));
    Press("BTN_tab_prevRank");
    ASSERT_TRUE(WaitUntil([] { return !SimpleLoading::IsShowing(); }));
    EXPECT_EQ(TextOf("TXT_loading"), "Your earlier seasons will be listed here.");
    EXPECT_EQ(LastArguments("ranking/previous").Get("season_start"), "1");

    for (const int season : {8, 9, 10, 11, 12, 13, 14}) {
        const auto record = std::make_shared<ServerDatas::SeasonRank>();
        record->season = std::to_string(season);
        record->rank = season == 14 ? "0" : std::to_string(season - 7);
        Model().season_rank_set.Set(record->season, record);
    }
    Press("BTN_tab_curRank");
    Press("BTN_tab_prevRank");
    const auto table = popup->gameObject->GetComponentsInChildren<HighLevelTotalTableView>().front();
    EXPECT_EQ(table->GetTotalCellCount(), 3);
    Wait(1);
    const auto pull = [&] {
        table->GetComponent<ScrollView>()->content->SetAnchoredPosition({0, 400});
        Frames(1);
        EXPECT_TRUE(WaitUntil([] { return !SimpleLoading::IsShowing(); }));
    };
    const auto requests = [this] { return std::ranges::count(Paths(), "ranking/previous"); };
    const auto before = requests();
    Order("ranking/previous", {Fault::ERROR, 9004});
    pull();
    EXPECT_EQ(LastArguments("ranking/previous").Get("season_start"), "2");
    EXPECT_EQ(LastArguments("ranking/previous").Get("season_end"), "7");
    pull();
    EXPECT_EQ(requests(), before + 2);
    pull();  // there are none before
    EXPECT_EQ(requests(), before + 2);
}

}  // namespace
