#include "Setting.h"
#include "app/AppControllers.h"
#include "app/AppManager.h"
#include "app/StreamingVideo.h"
#include "assets/AssetbundleManager.h"
#include "assets/DataUrlExtension.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/clocks/HeartSimulator.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/world/StructureSkins.h"
#include "data/statics/Stage.h"
#include "data/statics/Statics.h"
#include "data/statics/world/Mission.h"
#include "data/statics/world/WorldmapBanner.h"
#include "engine/Application.h"
#include "engine/Input.h"
#include "engine/files/Files.h"
#include "engine/objects/MessageBroker.h"
#include "engine/platform/Device.h"
#include "events/skin_collect/PopupValentine.h"
#include "puzzle/board/LayerManager.h"
#include "shop/PopupHeartShop.h"
#include "sound/SoundManager.h"
#include "stage/InGame.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameMissionFinisher.h"
#include "stage/InGameStarter.h"
#include "stage/InGameTouchController.h"
#include "stage/display/InGameUI.h"
#include "stage/records/InGameDataManager.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/PopupSimple.h"
#include "world/OnTheMap.h"
#include "world/TramObject.h"
#include "world/WorldMapUserFlagDataManager.h"
#include "world/missions/PopupNormalMissionList.h"
#include "world/objects/WorldObjectManager.h"
#include "world/script/MissionScriptEventManager.h"
#include "world/script/WorldMapScriptEventManager.h"

namespace {

class Arrival : public OnTheMap {
protected:
    Arrival() {
        if (WantsPictures()) OpenWindow();
    }

    static void PlayStage(int stage = 12) {
        InGameStarter::Start("STAGE_" + std::to_string(stage), 1);
        ASSERT_TRUE(WaitUntil([] {
            const auto touch = InGameController::Instance().Touch();
            return InGame::isInitialized && touch && touch->IsTouchable() && !LoadingManager::Instance().IsShowing();
        }));
        EXPECT_FALSE(WorldMapManager::Instance()->IsActiveAndEnabled());
    }
    static void LeaveStage() {
        InGameController::Instance().Flow()->MoveToWorldMap(false, true);
        ASSERT_TRUE(WaitUntil(IsLive));
    }

    // Presses the back key at every popup on the way, as a player who wants to go to the map.
    static bool BacksOutUntil(const std::function<bool()>& isThere) {
        return WaitUntil(
            [&] {
                const auto top = PopupManager::Instance().topPopup();
                if (!isThere() && top && top->IsOpened() && !top->IsAnimating()) top->OnAndroidBackbutton();
                return isThere();
            },
            90);
    }

    static bool Stands(const char* id) {
        const auto object = WorldMapManager::Instance()->ObjectManager()->GetObject(id);
        return object && object->HasBuilding();
    }
    static int CountComponents() { return int(GameObject::FindComponents<Component>(true).size()); }
    int CountRequests(const std::string& path) const { return int(std::ranges::count(Paths(), path)); }
};

}  // namespace

TEST_F(Arrival, FromTheTitleAndFromAStageThatWasClearedLostOrLeft) {
    Arrive();
    const auto map = WorldMapManager::Instance();
    Picture("from_title");
    EXPECT_TRUE(Stands("BAKERY"));
    EXPECT_FALSE(map->worldOpenByLevelScene);
    EXPECT_FALSE(ServerModel::isFirstFlow);
    EXPECT_EQ(PopupManager::Instance().viewCamera, map->uiCamera());

    struct Case {
        const char* way;
        std::function<void()> end;
        int result;
    };
    const auto finisher = [] { return InGameController::Instance().MissionFinisher(); };
    for (const Case& c : {Case{"cleared", [&] { finisher()->ClearGame(); }, 1},
                          {"lost", [&] { finisher()->FailGame(false); }, 0},
                          {"left", [&] { LayerManager::it().InGameUI()->EndStage(); }, 0}}) {
        SCOPED_TRACE(c.way);
        PlayStage();
        Picture(std::string("stage_") + c.way);
        c.end();
        ASSERT_TRUE(BacksOutUntil(IsLive));
        Picture(std::string("from_") + c.way);
        EXPECT_EQ(WorldMapManager::Instance(), map);
        EXPECT_EQ(InGameDataManager::it().LastGameResult(), c.result);
        EXPECT_EQ(map->worldOpenByLevelScene, c.way != std::string("left"));
        EXPECT_TRUE(SoundManager::Instance().IsPlaying("BGM_Town", "bgm"));
    }

    WorldMapUserFlagDataManager::Instance().SetWeather("rain", "day");
    PlayStage();
    LeaveStage();
    EXPECT_FALSE(SoundManager::Instance().PlaySFX("Town_Rain")) << "it is heard already, and never twice";
}

TEST_F(Arrival, TwentyStagesLeaveNothingBehind) {
    Arrive();
    int objects = 0, updaters = 0;
    for (int time = 1; time <= 20; ++time) {
        PlayStage();
        LeaveStage();
        if (time != 2) continue;  // the first ones fill pools
        objects = CountComponents();
        updaters = WorldMapManager::Instance()->Updater.Count();
    }
    EXPECT_GT(objects, 0);
    EXPECT_LE(CountComponents(), objects + 10);  // birds come and go
    EXPECT_EQ(WorldMapManager::Instance()->Updater.Count(), updaters);
}

TEST_F(Arrival, ARideToAWorldWithoutItsMapDoesNotBegin) {
    Arrive();
    const auto map = WorldMapManager::Instance();
    Files::Remove(DataUrlExtension::GetFullPath("tiled_2"));
    LoadingManager::Instance().MoveWorld(LoadingManager::ESceneType::world_2);
    Wait(4);
    const auto alert = PopupManager::Instance().GetPopup<PopupSimple>();
    ASSERT_TRUE(alert);
    Picture("no_way");
    alert->Close();
    Wait(1);
    EXPECT_TRUE(IsLive());
    EXPECT_EQ(WorldMapManager::Instance(), map);
    EXPECT_EQ(GameConfig::GetWorldInfo(), GameConfig::world_1);
}

TEST_F(Arrival, ARideThatCantReachTheServerLeadsBackToTheTown) {
    Arrive();
    ServerModel& model = ServerModel::Instance();
    model.structure_skins_set.Set("KITCHEN", std::make_shared<ServerDatas::StructureSkins>());
    const int buildings = model.structure_stat_set.Count();
    for (const bool hearsOfTheRide : {false, true}) {
        SCOPED_TRACE(hearsOfTheRide);
        const auto old = WorldMapManager::Instance();
        const int batches = CountRequests("batch");
        if (hearsOfTheRide) Order("batch", {Fault::HOLD});
        Order("batch", {Fault::STATUS, 503});
        LoadingManager::Instance().MoveWorld(LoadingManager::ESceneType::world_2);
        ASSERT_TRUE(WaitUntil([&] { return !old && CountRequests("batch") > batches; }));
        if (hearsOfTheRide) ReleaseHeld();
        ASSERT_TRUE(BacksOutUntil(IsLive));
        Picture("back_again");
        EXPECT_EQ(GameConfig::GetWorldInfo(), GameConfig::world_1);
        EXPECT_TRUE(Stands("BAKERY"));
        EXPECT_TRUE(model.structure_skins_set.Has("KITCHEN"));
        EXPECT_EQ(model.structure_stat_set.Count(), buildings);
        EXPECT_TRUE(model.AutoSave);
    }
}

// Whoever has read of it once rides on without the upload.
TEST_F(Arrival, ARideHidesNothingThatTheServerFailsToBook) {
    Arrive();
    for (int i = 0; i < 99; ++i)
        for (const char* upload : {"offline/validate/log", "offline/hb/log"}) Order(upload, {Fault::STATUS, 503});
    const Json isHere = Json::Object().Set("world_id", "world_1");
    Server::Instance().structure_set({}, Json::Object().Set("SHED", isHere), false);
    Server::Instance().character_set({}, Json::Object().Set("NPC_TAMSIN", isHere), false);
    using enum LoadingManager::ESceneType;
    for (const auto& [to, arrivesIn] : {std::pair(world_2, world_1), {world_2, world_2}, {world_1, world_1}}) {
        LoadingManager::Instance().MoveWorld(to);
        Wait(1);
        ASSERT_TRUE(BacksOutUntil(IsLive));
        ASSERT_EQ(int(GameConfig::GetWorldInfo()), int(arrivesIn));
        EXPECT_EQ(ServerModel::Instance().structure_stat_set.Has("SHED"), arrivesIn == world_1);
        EXPECT_EQ(ServerModel::Instance().character_set.Has("NPC_TAMSIN"), arrivesIn == world_1);
    }
}

// The device has the buildings of one town. In another, the first change would be uploaded over the real ones.
TEST_F(Arrival, AStartWithoutTheServerAfterARideThatWasCutShortIsInTheTownBefore) {
    Arrive();
    Order("batch", {Fault::HOLD});
    LoadingManager::Instance().MoveWorld(LoadingManager::ESceneType::world_2);
    ASSERT_TRUE(WaitUntil([] { return GameConfig::GetWorldInfo() == GameConfig::world_2; }));
    Frames(5);
    gameServer.reset();
    Device::SetNetworkStatus("NOT_CONNECTED");
    StartGame();
    ASSERT_TRUE(WaitUntil(IsLive));
    EXPECT_EQ(GameConfig::GetWorldInfo(), GameConfig::world_1);
    EXPECT_TRUE(Stands("BAKERY"));
}

TEST_F(Arrival, TheRideToTheSecondWorldAndBack) {
    ServeRows("mission", R"([{"id": "AREA01_ABORTWORK_BROKENWOOD", "world_id": "world_1", "star": 1},
                             {"id": "HILL_PATH", "world_id": "world_2", "star": 0, "script_name": "hill_path"}])",
              R"({"type": 1, "area": 1, "prev": "null"})");
    Arrive();
    const auto ride = [](LoadingManager::ESceneType world) {
        const auto old = WorldMapManager::Instance();
        LoadingManager::Instance().MoveWorld(world);
        ASSERT_TRUE(WaitUntil([&] { return !old; }));
        Wait(0.3);
        Picture("ride");
        ASSERT_TRUE(Reaches("WorldMap"));
    };
    const auto isFilmShowing = [] { return bool(GameObject::FindComponent<StreamingVideo>()); };

    ride(LoadingManager::ESceneType::world_2);
    EXPECT_TRUE(isFilmShowing());
    Wait(9);
    Picture("film");
    ASSERT_TRUE(WaitUntil(IsLive));
    Wait(1.5);
    Picture("world_2");
    EXPECT_TRUE(Stands("JAM_KITCHEN"));
    EXPECT_FALSE(Stands("BAKERY"));
    const auto tram = WorldMapManager::Instance()->m_tram();
    ASSERT_TRUE(tram);
    bool hasEnded = false;
    MissionScriptEventManager::Instance().StartMission([&] { hasEnded = true; }, 1, "HILL_PATH");
    EXPECT_FALSE(tram->IsActiveAndEnabled()) << "it would drive through the story";
    Frames(5);
    MissionScriptEventManager::Instance().SkipAllEvents();
    ASSERT_TRUE(WaitUntil([&] { return hasEnded; }));
    EXPECT_TRUE(tram->IsActiveAndEnabled());

    ride(LoadingManager::ESceneType::world_1);
    ASSERT_TRUE(WaitUntil(IsLive));
    Picture("world_1_again");
    EXPECT_TRUE(Stands("BAKERY"));
    EXPECT_FALSE(WorldMapManager::Instance()->m_tram());

    // The film is shown once, and the next start begins where the player is.
    ride(LoadingManager::ESceneType::world_2);
    EXPECT_FALSE(isFilmShowing());
    ASSERT_TRUE(WaitUntil(IsLive));
    StartGame();
    ASSERT_TRUE(WaitUntil(IsLive, 5));
    EXPECT_TRUE(Stands("JAM_KITCHEN"));
}

TEST_F(Arrival, TheTitleEndsTheMapAndBuildsANewOne) {
    Approach();
    int objects = 0;
    for (const bool isArrivalOver : {false, true, true}) {
        const auto old = WorldMapManager::Instance();
        if (isArrivalOver) objects = CountComponents();
        AppManager::GoToTitle(false);
        ASSERT_TRUE(Reaches("Title"));
        Picture("title_again");
        ASSERT_TRUE(WaitUntil([&] { return !old && IsLive(); }, 60));
        EXPECT_TRUE(Stands("BAKERY"));
    }
    EXPECT_GT(objects, 0);
    EXPECT_EQ(CountComponents(), objects);
}

// The server would answer that nobody is signed in.
TEST_F(Arrival, ADayThatBeginsOnTheWayToTheTitleAsksNothingForThePlayerWhoHasLeft) {
    Arrive();
    const int asked = CountRequests("batch");
    Later(TimeSpan::FromDays(1));
    AppManager::GoToTitle(false);
    ASSERT_TRUE(Reaches("Title"));
    EXPECT_EQ(CountRequests("batch"), asked);
}

TEST_F(Arrival, ASceneThatFindsNoMapBuildsIt) {
    Arrive();
    PlayStage();
    GameObject::Destroy(WorldMapManager::Instance()->gameObject);
    InGameStarter::EndRunningStage();
    LoadingManager::Instance().LoadScene("WorldMap", LoadingManager::ELoadingType::DAILY_PICTURE);
    ASSERT_TRUE(WaitUntil(IsLive));
    EXPECT_TRUE(Stands("BAKERY"));
}

// A new player's bundles come while they play, and are stored a few at a time.
TEST_F(Arrival, TheMapIsNotBuiltBeforeItsBundlesAreStored) {
    StartGame();
    ASSERT_TRUE(AssetbundleManager::Instance().HasToDownloadAssetBundles());
    LoadingManager::Instance().LoadScene("WorldMap", LoadingManager::ELoadingType::DAILY_PICTURE);
    ASSERT_TRUE(Reaches("GameMain"));
    EXPECT_TRUE(Stands("BAKERY"));
}

TEST_F(Arrival, ABeginnerGoesStraightIntoTheFirstStage) {
    Arrive();
    Server::Instance().stage_info_set({}, 1, 1, true, false);
    LoadingManager::Instance().LoadScene("WorldMap", LoadingManager::ELoadingType::DAILY_PICTURE);
    ASSERT_TRUE(Reaches("GameMain"));
    EXPECT_EQ(InGameDataManager::it().CurrentStageId(), "STAGE_1");
    EXPECT_TRUE(ServerModel::Instance().quitInitFlow);
    EXPECT_FALSE(ServerModel::Instance().isBeginnerTutorialFlow);
}

TEST_F(Arrival, ABeginnerWhoseFirstStageIsMissingIsNotLockedIn) {
    Arrive();
    Server::Instance().stage_info_set({}, 1, 1, true, false);
    for (const auto& [number, stage] : Statics::Instance().stage)
        if (stage->id == "STAGE_1") stage->data.clear();
    LoadingManager::Instance().LoadScene("WorldMap", LoadingManager::ELoadingType::DAILY_PICTURE);
    EXPECT_TRUE(BacksOutUntil([] { return IsLive() && PopupManager::Instance().hasNoPopup(); }));
    ExpectLog(ELog::ERROR, "damaged");
}

TEST_F(Arrival, AClearLeadsToAMissionThatCanBePaidOrElseToTheNextStage) {
    Approach(6);
    ASSERT_TRUE(WaitUntil(IsLive));
    Statics::Instance().mission.Clear();
    const auto next = std::make_shared<ServerStatics::Mission>();
    next->id = "MILL";
    next->prev = "null";
    next->type = ServerStatics::Mission::NORMAL;
    next->area = 1;
    Statics::Instance().mission.Set(next->id, next);
    UseSetting("auto_mission_popup_stage", "8");
    for (const bool isAffordable : {false, true}) {
        next->star = isAffordable ? 1 : 9;
        PlayStage(ServerModel::Instance().currentStage());
        InGameController::Instance().MissionFinisher()->ClearGame();
        const auto list = [] { return PopupManager::Instance().GetPopup<PopupNormalMissionList>(); };
        ASSERT_TRUE(BacksOutUntil([&] { return IsLive() || list(); }));
        EXPECT_EQ(bool(list()), isAffordable);
        if (isAffordable) continue;
        EXPECT_TRUE(GameObject::Find("BTN_stage")->transform->Find("Hand")->gameObject->IsActive());
        Wait(1);
        Picture("hand_at_stage");
    }
}

TEST_F(Arrival, TheHeartShopOpensAfterALossThatLeftNoHeart) {
    Arrive();
    for (const int hearts : {1, 0}) {
        PlayStage();
        ServerModel::Instance().user_attr->heart = hearts;
        InGameDataManager::it().SetLastGameResult(0);
        InGameController::Instance().Flow()->MoveToWorldMap(false, true);
        const auto shop = [] { return PopupManager::Instance().GetPopup<PopupHeartShop>(); };
        ASSERT_TRUE(WaitUntil([&] { return IsLive() || shop(); }));
        EXPECT_EQ(bool(shop()), hearts == 0);
    }
    EXPECT_TRUE(BacksOutUntil(IsLive));
}

TEST_F(Arrival, OfflineAndWithABannerThatIsNotThere) {
    Arrive();
    PlayStage();
    Device::SetNetworkStatus("NOT_CONNECTED");
    ServerModel::Instance().reservationBanner = ServerStatics::EWorldBannerId::BANNER_ID_TARO;
    const int asked = int(Paths().size());
    LeaveStage();
    EXPECT_EQ(int(Paths().size()), asked);
    EXPECT_FALSE(WorldMapManager::Instance()->IsReservedClickBanner());
}

// The player may leave for a stage from what it opens, and then comes back to a free map.
TEST_F(Arrival, AReservedBannerIsPressedOnce) {
    ServeEvents(R"([{"id": 36, "event_id": 36, "subevent_id": 7}])");
    Approach(16);
    ASSERT_TRUE(WaitUntil(IsLive));
    PlayStage();
    ServerModel::Instance().reservationBanner = ServerStatics::EWorldBannerId::BANNER_ID_WEDDING;
    InGameController::Instance().Flow()->MoveToWorldMap(false, true);
    const auto opened = [] { return PopupManager::Instance().GetPopup<PopupWedding>(); };
    ASSERT_TRUE(WaitUntil([&] { return bool(opened()); }));
    PlayStage();
    LeaveStage();
    Wait(1);
    EXPECT_FALSE(opened());
}

// Without a word about the connection.
TEST_F(Arrival, AFinishedChapterLeadsToTheNextAndTheServerHearsOfItWhenItCan) {
    Arrive();
    Statics::Instance().mission.Clear();
    const auto next = std::make_shared<ServerStatics::Mission>();
    next->id = "MILL";
    next->prev = "null";
    next->type = ServerStatics::Mission::NORMAL;
    next->area = 2;
    Statics::Instance().mission.Set(next->id, next);

    Order("wepisode/set", {Fault::STATUS, 503});
    for (const int reports : {1, 2, 2}) {
        LoadingManager::Instance().LoadScene("WorldMap", LoadingManager::ELoadingType::DAILY_PICTURE);
        ASSERT_TRUE(WaitUntil(IsLive));
        EXPECT_EQ(ServerModel::Instance().currentEpisode(), 2);
        EXPECT_EQ(CountRequests("wepisode/set"), reports);
    }
}

TEST_F(Arrival, SupportPutsThePlayerBackBeforeAMissionOnce) {
    Arrive();
    Server::Instance().userflag_update({}, UserFlagExtension::MISSION_UPDATED_BY_ADMIN, FIRST_MISSION, false);
    LoadingManager::Instance().LoadScene("WorldMap", LoadingManager::ELoadingType::DAILY_PICTURE);
    ASSERT_TRUE(Reaches("Title"));
    ASSERT_TRUE(WaitUntil([] { return bool(GameObject::FindComponent<WorldMapTutorial>()); }, 60));
    EXPECT_FALSE(ServerModel::Instance().mission_stat_set.Has(FIRST_MISSION));
}

TEST_F(Arrival, LowMemoryIsReportedOnceInFifteenSeconds) {
    Arrive();
    const int before = CountRequests("logs/stats");
    for (const auto& [pause, reports] : {std::pair{0, 1}, {5, 1}, {11, 2}}) {
        Wait(pause);
        MessageBroker::Publish(Application::LowMemory{});
        Frames(5);
        EXPECT_EQ(CountRequests("logs/stats") - before, reports) << pause;
    }
    EXPECT_EQ(UserFlagExtension::GetText("MEMORY_WARNNING"), "TRUE");
    ExpectLog(ELog::ERROR, "LowMemory!");
}
