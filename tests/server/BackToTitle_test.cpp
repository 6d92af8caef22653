#include "FromTitle.h"
#include "Screens.h"
#include "app/AppManager.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/world/MissionStat.h"
#include "data/model/records/world/StructureStat.h"
#include "engine/platform/Device.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "server/ServerRequestManager.h"

namespace {

// Calls to the server that meet a return to the title, in the whole game.
class BackToTitle : public WithScreens<FromTitle> {};

TEST_F(BackToTitle, TheTitleSaysWhyAnUploadWasRejectedBeforeItLogsIn) {
    StartInLobby(5);
    const auto logins = [&] { return std::ranges::count(Paths(), "init"); };
    for (const bool isAtStart : {false, true}) {
        SCOPED_TRACE(isAtStart);
        Server::Instance().stage_info_set({}, 6, 1, false, false);
        Order("offline/validate/log", {Fault::REJECT, 0, "invalid_timestamp"});
        const auto before = logins();
        if (isAtStart) Launch();
        else Server::Instance().item({}, false);

        ASSERT_TRUE(WaitUntil([] { return Scene::Active().Name() == "Title" && Top(); }, 60)) << TitleStatus();
        EXPECT_EQ(Shown(), ProjectExtensions::Locale("INVALID_TIMESTAMP"));
        Wait(3);
        Picture("rejected");
        EXPECT_EQ(logins(), before + isAtStart);

        Press("BTN_confirm");
        ASSERT_TRUE(Reaches("WorldMap")) << TitleStatus();
        EXPECT_EQ(ServerModel::Instance().currentStage(), 5);
    }
    ExpectLog(ELog::ERROR, "Offline validation data is invalid");
}

TEST_F(BackToTitle, AReplyOnTheWayThereLeavesTheCacheAlone) {
    StartInLobby(5);
    Server::Instance().item({}, false);
    AppManager::GoToTitle(false);
    ASSERT_TRUE(WaitUntil([] { return !ServerRequestManager::Instance().IsWaitingForServerResponse(); }));

    Device::SetNetworkStatus("NOT_CONNECTED");
    StartGame();
    EXPECT_EQ(ServerModel::Instance().currentStage(), 5);
}

TEST_F(BackToTitle, AReplyOnTheWayThereDoesntMeetTheNextPlayer) {
    StartInLobby(5);
    Server::Instance().message_list({}, false, 0, false);
    AppManager::GoToTitle(true);
    ASSERT_TRUE(WaitUntil([] { return !ServerModel::Instance().message_set.IsEmpty(); }, 2)) << "the reply";

    const auto logins = std::ranges::count(Paths(), "init");
    ASSERT_TRUE(WaitUntil([&] { return std::ranges::count(Paths(), "init") > logins; }, 60)) << TitleStatus();
    EXPECT_TRUE(ServerModel::Instance().message_set.IsEmpty());
}

TEST_F(BackToTitle, AMissionStaysDoneWhileTheServerFailsAtUploads) {
    StartInLobby(5);
    Server::Instance().stage_reward_clear({}, 5, "normal", false, false);  // its star
    Wait(1);
    for (const char* upload : {"offline/validate/log", "offline/hb/log"})
        for (int i = 0; i < 99; ++i) Order(upload, {Fault::STATUS, 503});
    constexpr const char *MISSION = "AREA01_ABORTWORK_BROKENWOOD", *STRUCTURE = "BROKENWOOD";
    Server::Instance().mission_clear({}, MISSION, false, false);
    Server::Instance().structure_set({}, Json::Object().Set(STRUCTURE, Json::Object().Set("world_id", "world_1")),
                                     false);
    Server::Instance().wendel_receive_reward({}, "", true, false);

    const auto expectTown = [&] {
        const ServerModel& model = ServerModel::Instance();
        EXPECT_TRUE(ServerDatas::MissionStat::CheckMissionClearState(MISSION));
        EXPECT_TRUE(model.structure_stat_set.Has(STRUCTURE));
        EXPECT_EQ(model.user_attr->star, 0);
        EXPECT_EQ(model.wendel_game_id, "") << "Wendel was found today";
    };
    for (int start = 0; start < 2; ++start) {
        StartGame();
        expectTown();
    }
    RestartServer();
    StartGame();
    expectTown();
    ServerModel::DeleteCacheFile();
    StartGame();
    expectTown();
}

}  // namespace
