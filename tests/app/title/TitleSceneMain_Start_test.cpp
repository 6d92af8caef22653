/*
 * Plays whole start-ups against a local server, from the splash to the intro, the map or a stage,
 * and checks what the player sees and what the server is asked. Many tests bring a player to stage
 * 5 first, then spoil a file, a table, an answer or the network, and launch again. Progress is
 * read from the title's counter, such as (18/19), and requests from the server's journal, which
 * RestartServer empties. What one launch has saved is there for the next, so the order of calls
 * within a test matters.
 */
#include <gmock/gmock.h>

#include "app/AppManager.h"
#include "app/StreamingVideo.h"
#include "app/title/Title.h"
#include "app/title/TitleSceneMain.h"
#include "assets/AssetbundleManager.h"
#include "assets/DataUrlExtension.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "core/GameConfig.h"
#include "core/platform/NetworkHelper.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/UserAttr.h"
#include "data/statics/Statics.h"
#include "data/statics/downloads/AssetbundleUrl.h"
#include "engine/Input.h"
#include "engine/files/Crypto.h"
#include "engine/motion/Skeleton.h"
#include "engine/platform/Device.h"
#include "localserver/Downloads.h"
#include "server/Server.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "stage/InGameController.h"
#include "stage/InGameMissionFinisher.h"
#include "stage/popups/PopupInGameStart.h"
#include "stage/records/Attempt.h"
#include "stage/records/InGameDataManager.h"
#include "storage/AES.h"
#include "storage/KeySettings.h"
#include "tools/journey/Sight.h"

using testing::AnyOf;
using testing::Each;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsSupersetOf;
using testing::Not;
using testing::StartsWith;

namespace {

TEST_F(Title, AGuestComesThroughTheIntroIntoHisFirstStage) {
    Launch();
    Wait(0.5);
    Picture("splash");
    // At step 18 of 19 no client version has been noted yet, so a start that ends before this
    // point leaves none behind.
    ASSERT_TRUE(ComesTo("(18/19)"));
    EXPECT_FALSE(TitleSceneMain::LAST_CLIENT_VERSION.Has());
    ASSERT_TRUE(ComesTo("(19/19)"));
    Picture("title");
    EXPECT_EQ(GameObject::Find("UserId")->GetComponent<Label>()->GetText(), "Id: " + Model().user_id());

    ASSERT_TRUE(Reaches("Intro"));
    const auto film = GameObject::FindComponent<StreamingVideo>();
    EXPECT_TRUE(film && film->HasEntered()) << "there is nothing to see below the loading screen";
    EXPECT_THAT(Paths(), IsSupersetOf({"vxp/platform", "init", "parloapi/character/add", "vxp/set/member",
                                       "register/pushtoken/disable", "batch"}));
    EXPECT_EQ(LastArguments("vxp/set/member").Get("member_no"), QorVXP::PARLO_MEMBER_NO());
    EXPECT_EQ(Model().currentStage(), 1);

    ASSERT_TRUE(Reaches("GameMain"));
    Wait(4);
    Picture("first_stage");
    EXPECT_EQ(InGameDataManager::it().CurrentStageId(), "STAGE_1");
    // The stage has taken one heart of five, and ClearGame below brings it back: 5, 4, 5.
    EXPECT_EQ(Model().user_attr->heart, 4);
    InGameController::Instance().MissionFinisher()->ClearGame();
    EXPECT_TRUE(WaitUntil([] { return Model().currentStage() == 2; }));
    EXPECT_EQ(Model().user_attr->heart, 5) << "a clear gives it back, from the first stage on";
}

TEST_F(Title, ASecondStartFetchesNothingTwiceAndLeadsToTheLobby) {
    StartGame();
    const std::string player = Model().user_id();
    StartInLobby(5);
    Picture("lobby");
    // The journal has to be empty here, or the downloads of the first start would count against
    // the check of Paths below.
    RestartServer();  // on another port, and with an empty journal
    // 25 hours are past the first day and far from the seventh, so D1 is set and D7 stays empty.
    Later(TimeSpan::FromHours(25));

    StartGame();

    EXPECT_EQ(Scene::Active().Name(), "WorldMap");
    EXPECT_TRUE(GameObject::Find("MapCamera"));
    EXPECT_EQ(Model().user_id(), player);
    EXPECT_EQ(Model().currentStage(), 5);
    EXPECT_THAT(Paths(), Each(Not(AnyOf(StartsWith("content/"), "register/pushtoken/disable"))));
    EXPECT_EQ(UserFlagExtension::GetText("RETENTION_D1"), "1");
    EXPECT_EQ(UserFlagExtension::GetText("RETENTION_D7"), "");
}

TEST_F(Title, AFirstStartAsksAgainUntilTheServerIsThere) {
    StopServer();
    Launch();
    for (const char* button : {"BTN_Confirm", "BTN_close"}) {
        EXPECT_EQ(NextPopup(), Says("POPUP_NETWORK_UNAVAILABLE_DESC"));
        Wait(1);
        Picture("no_server");
        Press(button);
    }
    // The server returns while the third alert is open, so the Confirm after it is the first try
    // that can succeed.
    NextPopup();
    RestartServer();
    Press("BTN_Confirm");
    EXPECT_TRUE(Reaches("Intro"));
}

TEST_F(Title, AFirstLoginThatIsGivenUpOrRefusedBeginsAnew) {
    // A status of 503 reaches the player as -9999, while an error in the server's own answer keeps
    // its number, 77. The second fault is ordered while the first alert is open, before the button
    // sends init again.
    Order("init", {Fault::STATUS, 503});
    Launch();
    EXPECT_EQ(NextPopup(), Says("USER_INFO_UPDATE_FAILED") + "\n[-9999]");

    Order("init", {Fault::ERROR, 77});
    Press("BTN_confirm");
    EXPECT_EQ(NextPopup(), Says("USER_INFO_UPDATE_FAILED") + "\n[77]");
    Press("BTN_confirm");
    EXPECT_TRUE(Reaches("Intro"));
}

TEST_F(Title, ALaterStartGoesOnFromTheCacheAndUploadsAfterwards) {
    StartInLobby(5);
    Server::Instance().userflag_update({}, "SEEN", "1", false);
    StopServer();

    // The first round starts from the cached stage 5, then stage 6 is set without a server. The
    // second round, without a network either, finds that 6, so changes made in between survive a
    // start.
    for (const bool hasNetwork : {true, false}) {
        SCOPED_TRACE(hasNetwork);
        Device::SetNetworkStatus(hasNetwork ? "WIFI" : "NOT_CONNECTED");
        Launch();
        ASSERT_TRUE(ComesThrough()) << TitleStatus();
        EXPECT_EQ(Model().currentStage(), hasNetwork ? 5 : 6);
        EXPECT_EQ(UserFlagExtension::GetText("SEEN"), "1");
        Server::Instance().stage_info_set({}, 6, 1, false, false);
    }

    Device::SetNetworkStatus("WIFI");
    RestartServer();
    // Without the cache file, stage 6 and SEEN have to come from the server, which shows that the
    // uploads have arrived.
    ServerModel::DeleteCacheFile();
    StartGame();
    EXPECT_EQ(Model().currentStage(), 6);
    EXPECT_EQ(UserFlagExtension::GetText("SEEN"), "1");
}

TEST_F(Title, APullThatKeepsFailingTellsThePlayer) {
    StartInLobby(5);
    for (int i = 0; i < 3; ++i) Order("batch", {Fault::ERROR, 77});
    Launch();
    EXPECT_EQ(NextPopup(), Says("NEED_LOG_VAILDATION_UPDATE"));
    Input::PressKey(EKey::BACK);
    ASSERT_TRUE(ComesThrough());
    EXPECT_EQ(Model().currentStage(), 5);
}

// As a local server on a full disk: it knows the player, and can book nothing.
TEST_F(Title, AServerThatAnswersOnlyTheLoginLeavesTheCachedState) {
    StartInLobby(5);
    Server::Instance().userflag_update({}, "SEEN", "1", false);
    for (int request = 0; request < 20; ++request) {
        Order("batch", {Fault::STATUS, 503});
        Order("offline/validate/log", {Fault::STATUS, 503});
    }
    Launch();
    ASSERT_TRUE(ComesThrough()) << TitleStatus();
    EXPECT_EQ(Model().currentStage(), 5);
    EXPECT_EQ(UserFlagExtension::GetText("SEEN"), "1");
    EXPECT_FALSE(Model().total_mission.IsEmpty()) << "a ride to the next town would find it without any";
}

TEST_F(Title, DamagedFilesAreFetchedAnew) {
    StartInLobby(5);
    const std::string player = Model().user_id();
    // A save still under way could write over a damaged file, or change the list while it is read.
    ServerModel::FinishSaving();
    int damaged = 0;
    for (const std::string& name : Files::List(Files::SaveFolder())) {
        if (Text::Contains(name, "preferences")) continue;  // they say who the player is
        const std::string path = Files::SaveFolder() + "/" + name, bytes = *Files::Read(path);
        // Division comes before the bitwise or: 100 and 101 bytes both leave 51. An odd length is
        // neither whole Base64 groups of four nor whole AES blocks of 16.
        damaged += Files::Write(path, bytes.substr(0, bytes.size() / 2 | 1));  // odd, whatever the content is
    }
    // Guards the test itself: with too few files damaged, a good start would prove nothing.
    ASSERT_GE(damaged, 6);

    StartGame();

    ExpectLog(ELog::ERROR, "Error deserializing JSON");  // of the list of pictures from the network
    ExpectLog(ELog::ERROR, "[UrlImage Error]");
    EXPECT_EQ(Scene::Active().Name(), "WorldMap");
    EXPECT_EQ(Model().user_id(), player);
    EXPECT_EQ(Model().currentStage(), 5);
    EXPECT_EQ(Says("BT_YES"), "Yes");
}

TEST_F(Title, ScriptsThatDontStartHoldTheTitleAndAreFetchedAnew) {
    StartInLobby(5);
    const std::string file = DataUrlExtension::GetFullPath(DataUrlExtension::LUA_SCRIPT());
    const std::string scripts = *Files::Read(file);
    // The script is encrypted and coded like a real one, so it can be read, and it fails when it
    // runs, on the key that is set twice.
    const auto broken =
        AES::EncryptFromStream("ScriptSet['twice'] = {}\nScriptSet['twice'] = {}\n", KeySettings::Get("STORY_SCRIPTS"));
    ASSERT_TRUE(Files::Write(file, Crypto::ToBase64(*broken)));

    Launch();
    EXPECT_THAT(NextPopup(), StartsWith("LUA Init ERROR!!"));
    // Five seconds with the alert open must not move the counter; the confirmation is what fetches
    // the scripts again.
    Wait(5);
    EXPECT_THAT(TitleStatus(), HasSubstr("(17/19)"));
    Press("BTN_confirm");
    ASSERT_TRUE(Reaches("WorldMap")) << TitleStatus();
    EXPECT_EQ(Files::Read(file), scripts);
}

TEST_F(Title, AReturnSkipsTheFirstStepsUnlessTheCachesGo) {
    StartInLobby(5);
    for (const bool cleansCache : {false, true}) {
        AppManager::GoToTitle(cleansCache);
        ASSERT_TRUE(Reaches("Title"));
        EXPECT_FALSE(GameObject::Find("SplashLogos"));
        EXPECT_TRUE(ComesTo(cleansCache ? "/19)" : "/17)"));
        ASSERT_TRUE(Reaches("WorldMap")) << TitleStatus();
        EXPECT_EQ(Model().currentStage(), 5);
    }
}

// Alerts lead there from anywhere, also while the steps are under way.
TEST_F(Title, AReturnEndsTheStartUpThatRuns) {
    StartInLobby(5);
    AppManager::GoToTitle(false);
    ASSERT_TRUE(ComesTo("(14/17)"));
    AppManager::GoToTitle(false);
    ASSERT_TRUE(ComesThrough());
    EXPECT_EQ(Scene::Active().Name(), "WorldMap");
    EXPECT_EQ(Model().currentStage(), 5);
}

TEST_F(Title, AnEventsWorldThatIsGoneKeepsNobody) {
    Json files = Local::Downloads().DataRows();
    // Goes backwards, since Remove shifts the rows behind i: with three rows it looks at 2, 1 and
    // 0, and with none it doesn't run.
    for (int i = files.Count(); i-- > 0;)
        if (files[i]["group"].View().starts_with("summer")) files.Remove(i);
    ServeTable("data_url", files.WriteCompact());
    StartInLobby(5);
    Server::Instance().userflag_update({}, "CURRENT_SEASON", std::to_string(GameConfig::summer_19), false);
    Launch();
    EXPECT_EQ(NextPopup(), Says("EVENT_WORLD_HAS_CLOSED"));
    Press("BTN_confirm");
    ASSERT_TRUE(Reaches("WorldMap")) << TitleStatus();
    EXPECT_EQ(GameConfig::GetWorldInfo(), GameConfig::world_1);
}

TEST_F(Title, WhoClosesTheGameOnTheWayToTheFirstStagePaysOneHeart) {
    StartGame();
    // The game is left as soon as the heart is paid, before the stage is there. The second start
    // must find it paid: 4, not 3.
    ASSERT_TRUE(WaitUntil([] { return Model().user_attr->heart == 4; }));
    StartGame();
    ASSERT_TRUE(Reaches("GameMain"));
    EXPECT_EQ(Model().user_attr->heart, 4);
}

TEST_F(Title, TheIntroTakesNoHeartWhileTheyAreEndless) {
    StartGame();
    ASSERT_TRUE(Reaches("GameMain"));
    const int hearts = Model().user_attr->heart;
    {
        const OfflineValidationDataManager::OneChange change;
        OfflineValidationDataManager::Instance().GrantAll(1004, "3:20003:1");
    }
    StartGame();
    ASSERT_TRUE(Reaches("GameMain"));
    EXPECT_TRUE(Model().AreHeartsEndless());
    // The heart that the first start has paid comes back and none is taken now: with 4 read above,
    // 5 are expected.
    EXPECT_EQ(Model().user_attr->heart, hearts + 1) << "the first start never came to its board";
    EXPECT_FALSE(Attempt::HasPaidHeart());
}

TEST_F(Title, TheIntroTakesNoHeartThatIsntThere) {
    StartGame();
    ASSERT_TRUE(Reaches("GameMain"));
    // Takes away as many as there are, so the count is 0, and the next start must not make it -1.
    Server::Instance().userAttr_heart_decr({}, Model().user_attr->heart, false, false);
    StartGame();
    ASSERT_TRUE(Reaches("GameMain"));
    EXPECT_EQ(Model().user_attr->heart, 0);
}

// The title fetches it, as soon as the server has it and the game knows that somebody is there.
TEST_F(Title, ANewcomerWhoseFirstStageIsMissingGetsBackToTheTitleForIt) {
    ServeTable("stage", "[]");
    StartGame();
    // Used twice: without a server the way leads round to the same notice, and with the stages
    // served it leads into STAGE_1. An ASSERT in here leaves the lambda, not the test.
    const auto leaveNotice = [] {
        EXPECT_EQ(NextPopup(), Says("POPUP_ALL_CLEAR_DESC"));
        Wait(1);
        Picture("no_stage");
        Press("BTN_confirm");
        ASSERT_TRUE(Reaches("Title"));
        ASSERT_TRUE(Reaches("Intro")) << TitleStatus();
    };
    StopServer();
    leaveNotice();
    ServeWrittenStages();
    // The game has to know that it is online before the button is pressed; it notices that in its
    // own time, hence the long limit.
    ASSERT_TRUE(WaitUntil(NetworkHelper::IsOnline, 60));
    leaveNotice();
    ASSERT_TRUE(Reaches("GameMain"));
    EXPECT_EQ(InGameDataManager::it().CurrentStageId(), "STAGE_1");
}

TEST_F(Title, MaintenanceHoldsTheStartUntilItIsOver) {
    // The duration is in minutes: 2880 are 48 hours, so the notice names January 6, 12:00 as the
    // end.
    ServeTable("maintenance", R"([{"id": 1, "enabled": 1, "msg": "MAINTENANCE_NOTICE", "pre_alert_time": 0,
                                   "start": "2026-01-04 12:00:00", "duration": 2880}])");
    Launch();
    EXPECT_THAT(NextPopup(), HasSubstr("01-06 12:00"));
    Picture("maintenance");
    Press("BTN_confirm");
    EXPECT_FALSE(Reaches("Intro", 10));
    EXPECT_EQ(TitleStatus(), Says("TITLE_UNDER_MAINTENANCE"));
    EXPECT_EQ(Calls("batch"), 0);

    Later(TimeSpan::FromDays(3));
    StartGame();
}

TEST_F(Title, ALargeDownloadLetsThePlayerBeginWithHisStage) {
    StartInLobby(5);
    // With a limit of 0 a download of whatever size makes the game ask first. The served rows
    // replace the whole table, so heart_max has to be among them.
    ServeTable("systems",
               R"([{"key": "download_assetbundle_limit_size", "value": "0"}, {"key": "heart_max", "value": "5"}])");
    for (const auto& [key, bundle] : Statics::Instance().assetbundle_url)
        Files::Remove(WorldMapAssetBundleManager::GetFilePath(bundle->path()));

    Launch();
    ASSERT_TRUE(WaitUntil([] { return Top() && !GameObject::Find("SplashLogos"); }));
    Wait(1);
    Tap(WindowPoint(Control("BTN_yes")->transform->Position()));
    ASSERT_TRUE(WaitUntil([] { return bool(PopupManager::Instance().GetPopup<PopupInGameStart>()); })) << TitleStatus();
    EXPECT_EQ(InGameDataManager::it().CurrentStageId(), "STAGE_5");
    EXPECT_FALSE(AssetbundleManager::Instance().HasToDownloadAssetBundles(AssetbundleManager::ESSENTIAL_MAX));
}

// Some downloads are missing, and their server says no to everybody.
TEST_F(Title, WhoWaitsForTheMapInVainGetsBackToHisStage) {
    StartInLobby(5);
    // The first file of those that stages need, and of the map's
    for (const int first : {AssetbundleManager::ESSENTIAL_MIN, AssetbundleManager::WORLDMAP_MIN}) {
        std::shared_ptr<ServerStatics::AssetbundleUrl> missing;
        // Finds the smallest order from first on: of 3, 7 and 9 with first = 5 it takes 7 and
        // leaves 9.
        for (const auto& [key, bundle] : Statics::Instance().assetbundle_url)
            if (bundle->order >= first && (!missing || bundle->order < missing->order)) missing = bundle;
        ASSERT_TRUE(missing);
        Files::Remove(WorldMapAssetBundleManager::GetFilePath(missing->path()));
        for (int i = 0; i < 20; ++i) Order("content/assetbundles/aos/" + missing->id, {Fault::STATUS, 503});
    }

    Launch();
    // A tap goes to where the button is at that moment, so the popup must be open and at rest.
    const auto isOffered = [] {
        const auto stage = Cast<PopupInGameStart>(Top());
        return stage && stage->IsOpened() && !stage->IsAnimating();
    };
    const auto tap = [](const char* button) { Tap(WindowPoint(Control(button)->transform->Position())); };
    // A closed stage popup leads to the alert, and its confirmation back to the stage; the third
    // time the stage is started instead.
    for (int visit = 0; visit < 2; ++visit) {
        ASSERT_TRUE(WaitUntil(isOffered)) << visit << TitleStatus();
        tap("BTN_close");
        EXPECT_THAT(NextPopup(), StartsWith(Says("ASSETBUNDLE_DOWNLOAD_IS_FAILED")));
        Picture("no_town");
        Press("BTN_confirm");
    }
    ASSERT_TRUE(WaitUntil(isOffered));
    tap("BTN_start");
    EXPECT_TRUE(Reaches("GameMain"));
    Wait(3);
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup()) << "nobody is troubled in a stage";
    Picture("no_town_in_a_stage");
    for (const char* button : {"BTN_DisConnect", "btnSetting"})
        EXPECT_TRUE(Sight::Find(Sight::Buttons(), button)) << button;
    ExpectLog(ELog::ERROR, "[cdn fail]");
}

TEST_F(Title, TablesAreNarrowedToThisClientAndItsWorld) {
    const std::string forAll = R"("market": "all", "inc_country": "all", "min_version": "0.0.0")";
    // HERE passes both filters, THERE is of another world, and OLD has a max_version of 0.0.1,
    // below this client's. total_mission keeps THERE, so it is narrowed by version but not by
    // world.
    ServeTable("mission", R"([{"id": "HERE", "world_id": "world_1", "max_version": "99.0.0", )" + forAll + R"(},
                              {"id": "THERE", "world_id": "world_2", "max_version": "99.0.0", )" +
                              forAll + R"(},
                              {"id": "OLD", "world_id": "world_1", "max_version": "0.0.1", )" +
                              forAll + "}]");
    ServeTable("world_structure",
               R"([{"id": "BAKERY", "world_id": "world_1"}, {"id": "MILL", "world_id": "world_2"}])");
    ServeTable("event_structure", R"([{"id": "TENT", "world_id": "summer_19"}])");
    const auto keys = [](const auto& table) {
        std::vector<std::string> all;
        for (const auto& [key, row] : table) all.push_back(key);
        return all;
    };

    for (int start = 0; start < 2; ++start) {  // from the server, and from the cache
        StartGame();
        EXPECT_THAT(keys(Statics::Instance().mission), ElementsAre("HERE"));
        EXPECT_THAT(keys(Model().total_mission), ElementsAre("HERE", "THERE"));
        EXPECT_THAT(keys(Statics::Instance().world_structure), ElementsAre("BAKERY"));
        // Both structure tables meet in this one, those of other worlds included; ElementsAre
        // checks the order too.
        EXPECT_THAT(keys(Model().total_structure), ElementsAre("BAKERY", "MILL", "TENT"));
    }
}

TEST_F(Title, TheTownsfolkAnswerATap) {
    Launch();
    ComesTo("(6/19)");
    // The pause keeps the title on the screen while the test taps.
    Tell(Hub::PAUSE_PROCESSING);
    Wait(2);
    const auto pibbo = GameObject::Find("Pibbo")->GetComponent<Skeleton>();
    // Aims 60 units above the figure's position; the tap plays idle2, which has given way to idle1
    // after 1.1 seconds.
    Tap(WindowPoint(pibbo->transform->Position() + Vector3(0, 60, 0)));
    EXPECT_EQ(pibbo->AnimationName(), "idle2");
    Wait(1.1);
    EXPECT_EQ(pibbo->AnimationName(), "idle1");
}

}  // namespace
