#include "events/burrito/Burrito.h"
#include "data/statics/events/PermanentEvent.h"

#include "core/routines/Unasked.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/team/Burrito.h"
#include "data/statics/team/Team.h"
#include "engine/platform/Device.h"
#include "events/EventController.h"
#include "events/EventHelper.h"
#include "events/burrito/PopupTeamBurrito.h"
#include "events/burrito/PopupTeamBurritoInfo.h"
#include "events/burrito/PopupTeamBurritoIntro.h"
#include "events/shared/RewardsAtArrival.h"
#include "events/shared/StagePoints.h"
#include "stage/popups/PopupInGameStart.h"
#include "team/TeamScreens.h"

namespace {

using EventHelper::Burrito;

// Anna and Ben are in the neighbours' team TideTable. A race of three days has begun; its number is 7.
class BurritoRace : public TeamScreens {
protected:
    static constexpr int RACE = 7, GOAL = 300;

    explicit BurritoRace(const char* language = "en") {
        const DateTime begins = DateTime::UtcNow().Date();
        Json race = Json::Object().Set("id", 736).Set("event_id", 736).Set("subevent_id", RACE).Set("timer_type", 1);
        race.Set("start_date", begins.ToText()).Set("end_date", begins.AddDays(3).AddSeconds(-1).ToText());
        Serve("permanent_event", Json::Array().Add(race).Write());
        ServeTable("team", R"([{"key": "join_min_level", "value": "20"}, {"key": "kick_cool_time", "value": "1"},
                               {"key": "team_burrito_goal_point", "value": "300"},
                               {"key": "team_burrito_reward", "value": "1:0:200,3:3001:1"}])");
        EnterTheGame(language);
        ben.Call("team/jointeam", {{"team_id", "1"}, {"nickname", "Ben"}, {"img_id", "0"}});
        EventHelper::PreCheck(false);
    }

    static void Join() {
        EXPECT_TRUE(Answers([](auto done) { Calls().team_joinTeam(done, 1, "Anna", 0, false); }));
    }
    // A stage is cleared, and its calls go out as the clear screen sends them.
    static bool Clear() {
        Json calls = Json::Array();
        Reach(++stage);
        const bool isNeeded = Burrito::It().IsCollectablePoint(false);
        const auto shown = Burrito::It().UpdateClear(calls, false);
        EXPECT_EQ(shown ? shown->count : 0, isNeeded ? 10 : 0) << "also of the stage that fills it";
        if (calls.Count() == 0) return true;
        return Answers([&](auto done) { StagePoints::Send(done, calls); });
    }
    Routine CheckEvent() {
        return Burrito::It().Co_CheckEvent(EventHelper::EventBase::FlowStatus::EssentialCheck,
                                           [this] { return isBusy; });
    }
    // The map asks; to the end, or to a popup.
    void Arrive() {
        flow = PopupManager::Instance().StartRoutine(CheckEvent());
        EXPECT_TRUE(WaitUntil([this] { return !flow || (Top() && Top()->IsOpened() && !Top()->IsAnimating()); }));
    }
    void Leave() {
        WaitUntil([] {
            if (Top()) Top()->OnAndroidBackbutton();
            return !Top();
        });
        EXPECT_TRUE(WaitUntil([this] { return !flow; }));
    }
    void BenAdds(int points) {
        ben.Upload("1012:1:0:10:10:0;", R"({"stage_info": {"current_stage": "30"}})");
        ben.Call("burrito/addpoint", {{"race_id", "7"}, {"point", std::to_string(points)}});
    }
    int Served() {
        return ben.Call("burrito", {{"team_id", "1"}, {"race_id", "7"}})["burrito_team_info"]["total"].AsInt();
    }
    static int Own() { return Model().burrito_user_info ? Model().burrito_user_info->point : -1; }
    static int Waiting() { return Burrito::It().GetProgressData(RACE); }
    static std::string Flag() { return UserFlagExtension::GetText(UserFlagExtension::BURRITO_USER_INFO); }
    static int Coins() { return Model().user_attr->cash; }

    bool isBusy = false;
    RoutineHandle flow;
    static inline int stage = 30;
};

}  // namespace

TEST_F(BurritoRace, FromItsInvitationToTheReward) {
    Arrive();
    EXPECT_FALSE(Top()) << "without a team there is no race";
    Join();
    isBusy = true;
    Arrive();
    EXPECT_FALSE(Top());
    isBusy = false;
    Arrive();
    ASSERT_TRUE(Cast<PopupTeamBurritoIntro>(Top()));
    Picture("burrito_intro");
    Leave();
    Arrive();
    EXPECT_FALSE(Top()) << "one invitation";

    // The first points are celebrated, the next ones only in the popup's gauge.
    const int before = Served();
    ASSERT_TRUE(Clear());
    EXPECT_EQ(Own(), 10);
    EXPECT_EQ(Served(), before + 10);
    EXPECT_EQ(Waiting(), 0);
    Arrive();
    ASSERT_TRUE(Cast<PopupTeamBurrito>(Top()));
    Wait(3);
    Picture("burrito_grows");
    EXPECT_EQ(TextOf("TXT_gaugeCurrent"), std::to_string(before + 10));
    Press("BTN_info");
    ASSERT_TRUE(Opens<PopupTeamBurritoInfo>());
    Leave();
    ASSERT_TRUE(Clear());
    Arrive();
    EXPECT_FALSE(Top());

    // The goal. The server fails once, and nothing is lost.
    BenAdds(GOAL);
    const int coins = Coins();
    Order("batch", {Fault::HOLD});  // the standing comes, the claim fails
    Order("batch", {Fault::ERROR, 9004});
    const RoutineHandle claim = PopupManager::Instance().StartRoutine(CheckEvent());
    Frames(5);
    ReleaseHeld();
    EXPECT_TRUE(WaitUntil([&] { return !claim; }));
    EXPECT_EQ(Coins(), coins);
    WaitUntil([] { return !Top(); }, 2);
    isBusy = true;
    Arrive();
    EXPECT_EQ(Coins(), coins + 200) << "paid, while the map was busy";
    isBusy = false;
    Arrive();
    ASSERT_TRUE(Cast<PopupTeamBurrito>(Top()));
    Picture("burrito_before_goal");
    ASSERT_TRUE(Opens<PopupAngelReward>() || WaitUntil([] { return bool(Cast<PopupAngelReward>(Top())); }, 10));
    Wait(1);
    Picture("burrito_reward");
    TakeGift();
    ASSERT_TRUE(Opens<PopupTeamBurrito>());
    Wait(1);
    Picture("burrito_done");
    Leave();
    EXPECT_EQ(Coins(), coins + 200);
    EXPECT_TRUE(Flag().starts_with("7:") && Flag().ends_with(":True")) << Flag();
    Arrive();
    EXPECT_FALSE(Top());
    EXPECT_TRUE(Burrito::It().IsBurritoBlockActivatable());
    EXPECT_FALSE(Burrito::It().IsCollectablePoint(false));
}

TEST_F(BurritoRace, PointsWaitUntilTheServerHasThem) {
    Join();
    Arrive();
    Leave();
    const int before = Served();
    Device::SetNetworkStatus("NOT_CONNECTED");
    Clear();
    Clear();
    EXPECT_EQ(Waiting(), 20);
    Arrive();
    EXPECT_TRUE(Burrito::It().IsOfflineMode);
    Device::SetNetworkStatus("WIFI");

    Order("batch", {Fault::ERROR, 9004});
    Arrive();
    EXPECT_EQ(Waiting(), 20) << "refused on the map";
    Leave();
    Order("batch", {Fault::ERROR, 9004});
    Clear();
    EXPECT_EQ(Waiting(), 30) << "refused after a stage";
    WaitUntil([] { return !Top(); }, 2);

    // The popup before a stage hands them in too.
    bool isReady = false;
    PopupInGameStart::PreProcess([&] { isReady = true; });
    ASSERT_TRUE(WaitUntil([&] { return isReady; }));
    EXPECT_EQ(Waiting(), 0);
    EXPECT_EQ(Served(), before + 30);
    EXPECT_EQ(Own(), 30);
}

TEST_F(BurritoRace, AStageCountsOnceWhenItsAnswerIsLost) {
    Join();
    Arrive();
    Leave();
    const int before = Served();
    int points = 0;
    for (const Fault::EKind fault : {Fault::DROP, Fault::LOSE_REPLY}) {
        Order("batch", {fault});
        GivingUp([] { Clear(); });
        ASSERT_TRUE(Clear());
        EXPECT_EQ(Served(), before + (points += 20));
    }
}

TEST_F(BurritoRace, WhoComesToADoneTeamHasHadNoPartInIt) {
    BenAdds(GOAL);
    Later(TimeSpan::FromMinutes(1));
    Join();
    Burrito::It().OnJoinTeam(1);
    Drain();
    Frames(2);
    EXPECT_TRUE(Flag().ends_with(":True")) << Flag();
    Arrive();
    EXPECT_FALSE(Top());

    Burrito::It().ResetUserData();
    Drain();
    EXPECT_EQ(Flag(), "");
    Start(true);
    EXPECT_EQ(Flag(), "") << "gone from the server too";

    UserFlagExtension::BURRITO_USER_INFO.Set("7:300:True");
    for (int i = 0; i < 3; ++i) Order("offline/validate/log", {Fault::STATUS, 503});
    const Unasked::Answer quietly(true);
    Burrito::It().ResetUserData();
    Drain();
    for (const char* uploads : {"fail", "work", "have worked"}) {
        Start(true);
        EXPECT_EQ(Flag(), "") << "when uploads " << uploads;
    }
}

// The first arrival in a race may show nothing. The bookmark before a stage pays all the same.
TEST_F(BurritoRace, AMemberWhoWasNeverShownTheRaceIsPaidAtItsBookmark) {
    Join();
    isBusy = true;
    Arrive();
    EXPECT_EQ(Flag(), "");
    BenAdds(GOAL);
    const int coins = Coins();
    EXPECT_TRUE(Answers([](auto done) { Burrito::It().UpdateTeamBurritoInfo(done); }));
    ASSERT_TRUE(Burrito::It().TeamRewardRequired());
    Finish(Burrito::It().Co_ClaimReward(RACE));
    EXPECT_EQ(Coins(), coins + 200);
    EXPECT_THAT(RewardsAtArrival::Show(), testing::ElementsAre("1:0:200,3:3001:1"));
}

// By a leader, while she plays. Her stages count from her next arrival on the map, and so does what the team has done.
TEST_F(BurritoRace, WhoIsLetInHearsOfItOnTheMap) {
    ben.Call("team/withdrawteam", {{"team_id", "1"}});
    const std::string crumbs = FoundedByBen("Crumbs");
    const auto lead = [&](const char* call, WireClient::Arguments arguments) {
        arguments.emplace_back("team_id", crumbs);
        ben.Call(call, arguments);
    };
    lead("team/changeteaminfo", {{"emblem", "3"}, {"is_open", "0"}, {"min_level", "20"}, {"intro", "Hi"}});
    ASSERT_TRUE(Answers([&](auto done) { Calls().team_joinTeam(done, std::stoi(crumbs), "Anna", 0, false); }));
    const auto arrive = [] {
        EventController().OnEnterLobby();
        Drain();
        Frames(2);
        Drain();
    };
    arrive();
    EXPECT_FALSE(Burrito::It().IsCollectablePoint(false));
    lead("team/memberapproval", {{"tgt_user_id", Model().user_id()}});
    Later(TimeSpan::FromMinutes(1));
    arrive();
    EXPECT_TRUE(Burrito::It().IsCollectablePoint(false));

    Burrito::It().ResetUserData();  // as if she only came now
    BenAdds(GOAL);
    Burrito::It().OnJoinTeam(std::stoi(crumbs));
    Drain();
    Frames(2);
    EXPECT_TRUE(Flag().ends_with(":False")) << Flag();
    const int coins = Coins();
    Arrive();
    EXPECT_EQ(Coins(), coins + 200) << "she was in before the goal";
}

TEST_F(BurritoRace, AGoalReachedInTheLastHourPaysWhoComesBackAfterTheRace) {
    Join();
    ASSERT_TRUE(Clear());
    BenAdds(GOAL);
    const int coins = Coins();
    for (const auto& [id, race] : Statics::Instance().permanent_event)
        race->end_date = RoundTime(DateTime::UtcNow().AddDays(-1));
    EventHelper::PreCheck(false);
    for (const size_t rewards : {1, 0}) {
        Finish(Burrito::It().Co_SettleLastRound());
        EXPECT_EQ(Coins(), coins + 200);
        EXPECT_EQ(RewardsAtArrival::Show().size(), rewards);
    }
    EXPECT_EQ(RewardsAtArrival::lastTitle, "TEAM_BURRITO_WHILE_AWAY");
}

TEST_F(BurritoRace, WhoIsRemovedWhilePlayingHearsNoMoreOfIt) {
    ben.Call("team/withdrawteam", {{"team_id", "1"}});
    const int crumbs = std::stoi(FoundedByBen("Crumbs"));
    ASSERT_TRUE(Answers([&](auto done) { Calls().team_joinTeam(done, crumbs, "Anna", 0, false); }));
    Arrive();
    Leave();
    ben.Call("team/memberkick", {{"team_id", std::to_string(crumbs)}, {"tgt_user_id", Model().user_id()}});
    ASSERT_TRUE(Clear());
    Arrive();
    EXPECT_FALSE(Top());
}

TEST_F(BurritoRace, APopupThatIsLeftAtOnceStillShowsTheReward) {
    Join();
    Arrive();
    Leave();
    BenAdds(GOAL);
    Arrive();
    ASSERT_TRUE(Cast<PopupTeamBurrito>(Top()));
    Top()->OnAndroidBackbutton();
    EXPECT_TRUE(WaitUntil([] { return bool(Cast<PopupAngelReward>(Top())); }, 3));
}

namespace {
struct BurritoInKorean : BurritoRace {
    BurritoInKorean() : BurritoRace("ko") {}
};
}  // namespace

TEST_F(BurritoInKorean, HasItsTexts) {
    Join();
    Arrive();
    Picture("burrito_intro_ko");
    Leave();
    BenAdds(120);
    Clear();
    Arrive();
    ASSERT_TRUE(Cast<PopupTeamBurrito>(Top()));
    Wait(3.2);
    Picture("burrito_ko");
}
