#include <filesystem>

#include "WireClient.h"
#include "app/title/Title.h"
#include "data/model/PlayerFlag.h"
#include "data/model/records/UserAttr.h"
#include "engine/platform/Device.h"
#include "events/hero/Hero.h"
#include "events/pizza/Pizza.h"
#include "events/punch/Punch.h"
#include "localserver/Database.h"
#include "puzzle/goals/MissionManager.h"
#include "server/Server.h"
#include "server/ServerRequestManager.h"
#include "server/offline/UploadOfflineLog.h"
#include "stage/InGameStarter.h"
#include "stage/records/Attempt.h"
#include "stage/records/ClearBooks.h"
#include "stage/records/InGameDataManager.h"
#include "team/TeamSystemHelper.h"

using EventHelper::Hero, EventHelper::Pizza, EventHelper::Punch;

namespace {

TEST_F(Title, AClearThatAKillCutOffIsBookedOnce) {
    StartInLobby(5);
    const int cash = Model().user_attr->cash, stars = Model().user_attr->star;
    InGameDataManager::it().SaveClearInfoCache("STAGE_5", 30);

    for (const bool isFirst : {true, false}) {
        StartGame();
        EXPECT_EQ(InGameDataManager::it().StageClearInfoUpdated, isFirst);
        EXPECT_EQ(Model().currentStage(), 6);
        EXPECT_GE(Model().user_attr->cash, cash + 30);
        EXPECT_EQ(Model().user_attr->star, stars + 1);
    }
}

TEST_F(Title, AClearThatAKillCutOffReachesTheEvents) {
    constexpr int ROUND = 7;
    ServeRounds({Punch::EVENT_ID, Hero::EVENT_ID, Pizza::EVENT_ID}, 2);
    StartInLobby(20);
    Attempt::Begin("");
    Attempt::OnPlayable();
    ASSERT_TRUE(Punch::It().IsPowerDirty(ROUND) && Hero::It().IsPowerDirty(ROUND) && Pizza::It().IsPowerDirty(ROUND));
    InGameDataManager::it().SaveClearInfoCache("STAGE_20", 30);

    for (const char* start : {"first", "second"}) {
        SCOPED_TRACE(start);
        StartGame();
        EXPECT_FALSE(Punch::It().IsPowerDirty(ROUND));
        EXPECT_FALSE(Hero::It().IsPowerDirty(ROUND));
        EXPECT_FALSE(Pizza::It().IsPowerDirty(ROUND));
        EXPECT_EQ(Pizza::It().GetBackupData(ROUND), 1);
    }
    EXPECT_FALSE(InGameDataManager::it().HasCachedClearInfo()) << "the server has it";
}

// That one had no record of the attempt, which has cost a heart.
TEST_F(Title, AClearThatTheVersionBeforeHasNotedIsAWin) {
    constexpr int ROUND = 7;
    ServeRounds({Punch::EVENT_ID, Pizza::EVENT_ID}, 2);
    StartInLobby(20);
    const int hearts = Model().user_attr->heart;
    Pizza::It().SetBackupData(ROUND, 3);
    Punch::It().SetProgressData(ROUND, 2, false);
    Server::Instance().userAttr_heart_decr({}, 1, true, false);
    Attempt::Begin("5:0:1");
    Attempt::OnPlayable();
    PlayerFlag<std::string>("ATTEMPT").Forget();
    InGameDataManager::it().SaveClearInfoCache("STAGE_20", 30);

    StartGame();
    EXPECT_EQ(Model().currentStage(), 21);
    EXPECT_EQ(Model().user_attr->heart, hearts);
    EXPECT_EQ(Pizza::It().GetBackupData(ROUND), 4);
    EXPECT_EQ(Punch::It().GetPower(ROUND), 3);
}

// Also when the log doesn't survive that, since they have done a mission there.
TEST_F(Title, StagesThatWereWonStayWonWhenAnotherDeviceWasOpenedMeanwhile) {
    StartInLobby(5);
    WireClient tablet("tablet");
    tablet.Call("vxp/platform", {{"platform", "QOR_GUEST"}, {"platform_id", QorVXP::QOR_GUEST_ID()}});
    tablet.playerId = QorVXP::SERVER_PID();
    for (const bool playsThere : {false, true}) {
        SCOPED_TRACE(playsThere);
        Server::Instance().userAttr_heart_decr({}, 1, true, false);
        Attempt::Begin("5:0:1");  // it is lost, and so is its heart
        Attempt::OnPlayable();
        Attempt::End();
        bool isSent = false;
        UploadOfflineLog([&](bool isSuccess) { isSent = isSuccess; });
        ASSERT_TRUE(WaitUntil([&] { return isSent; }));
        const int stars = Model().user_attr->star, first = Model().currentStage(), hearts = Model().user_attr->heart;
        Device::SetNetworkStatus("NOT_CONNECTED");
        for (int stage = first; stage < first + 2; ++stage) {
            const std::string id = Text::Format("STAGE_{0}", stage);
            Attempt::Begin("");
            InGameStarter::Load(id, 1);
            MissionManager::it().SetStageId(id);
            ClearBooks::Book();
            Attempt::End();
        }
        ASSERT_EQ(Model().currentStage(), first + 2);
        Device::SetNetworkStatus("WIFI");
        tablet.Call("init/re", {{"platform_id", tablet.playerId}});
        tablet.LogIn();
        if (playsThere) tablet.Upload("", R"({"mission_stat_set": {"FENCE": {"id": "FENCE", "clear": 1}}})");

        Launch();
        const std::string question = NextPopup();
        EXPECT_EQ(Text::Contains(question, Says("MOVE_KEEPS_STAGES")), playsThere) << question;
        Press("BTN_confirm");
        ASSERT_TRUE(Reaches("WorldMap")) << TitleStatus();
        EXPECT_EQ(Model().currentStage(), first + 2);
        EXPECT_EQ(Model().user_attr->star, stars + 2);
        EXPECT_EQ(Model().user_attr->heart, hearts);
        StartGame();
        EXPECT_EQ(Model().user_attr->star, stars + 2);
        EXPECT_TRUE(InGameDataManager::it().NotedClears().empty()) << "the server has them";
    }
}

// The team has the point of a level that was won with a network, however the next starts go.
TEST_F(Title, ATeamGetsThePointsOfAWinWhoseLastMovesAKillHasCutOff) {
    constexpr int SEASON = 7;
    ServeRounds({PermanentEventExtension::HIGH_LEVEL}, 2);
    StartInLobby(20);
    Server::Instance().team_joinTeam({}, 1, "Anna", 0, false);
    ASSERT_TRUE(WaitUntil([] { return TeamSystemHelper::TeamID() == 1; }));
    const auto teamsPoints = [&] {
        Local::Database database(serverOptions.database, false);
        return Text::ParseInt(*database.First("SELECT icy_points FROM members WHERE nickname = 'Anna'")).value();
    };
    const auto startOn = [](const std::string& device) {
        ServerModel::FinishSaving();
        Engine::Reset();
        Files::UseSaveFolder(device);
    };
    const std::string phone = Files::SaveFolder(), tablet = phone + " of the tablet";
    ServerModel::FinishSaving();
    std::filesystem::copy(phone, tablet, std::filesystem::copy_options::recursive);
    Files::Write(tablet + "/device", "tablet");
    WireClient("tablet").Call("vxp/platform", {{"platform", "QOR_GUEST"}, {"platform_id", QorVXP::QOR_GUEST_ID()}});
    int expected = 0;
    for (const bool isElsewhereMeanwhile : {false, true}) {
        SCOPED_TRACE(isElsewhereMeanwhile);
        Model().highLevelSeason = SEASON;
        InGameStarter::SetHighLevel(true);
        InGameStarter::Load("STAGE_20", 1);
        MissionManager::it().SetStageId("STAGE_20");
        Attempt::Begin("");
        Attempt::OnPlayable();
        expected += Model().ranking ? 1 : 2;  // the first level brings more
        ClearBooks::Book();
        ASSERT_TRUE(WaitUntil([] { return !ServerRequestManager::Instance().IsWaitingForServerResponse(); }));

        Device::SetNetworkStatus("NOT_CONNECTED");
        StopServer();
        Launch();
        ASSERT_TRUE(Reaches("WorldMap")) << TitleStatus();
        RestartServer();
        Device::SetNetworkStatus("WIFI");
        if (isElsewhereMeanwhile) {
            startOn(tablet);
            Launch();
            EXPECT_EQ(NextPopup(), Says("E_CHANGED_DEVICE"));
            Press("BTN_confirm");
            ASSERT_TRUE(Reaches("WorldMap")) << TitleStatus();
            EXPECT_EQ(teamsPoints(), expected);
            startOn(phone);
        }
        Launch();
        if (isElsewhereMeanwhile) NextPopup(), Press("BTN_confirm");
        ASSERT_TRUE(Reaches("WorldMap")) << TitleStatus();
        EXPECT_EQ(teamsPoints(), expected);
    }
}

}  // namespace
