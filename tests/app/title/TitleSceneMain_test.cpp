/*
 * Tests the title's start-up from the first screen to the intro, the map or a stage, including the
 * sign-in, moves between devices and clears that a closed game left unbooked. The Title fixture
 * adds the waiting and reading that the tests share: it follows the step counter in the status,
 * takes the popups one after the other and looks into the server's journal of requests. Where a
 * second device matters, a tablet speaks to the same server under the same guest. What a launch
 * finds is what earlier steps of the test have saved or uploaded.
 */
#include "app/title/TitleSceneMain.h"

#include <gmock/gmock.h>
#include <filesystem>

#include "FromTitle.h"
#include "WireClient.h"
#include "account/QorVXP.h"
#include "account/settings/PopupPolicyAgree.h"
#include "app/AppManager.h"
#include "app/LoadingManager.h"
#include "app/StartOptions.h"
#include "app/StreamingVideo.h"
#include "assets/AssetbundleManager.h"
#include "assets/DataUrlExtension.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "core/GameConfig.h"
#include "core/platform/NetworkHelper.h"
#include "core/platform/QorBuildSettings.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/account/AgreePerUser.h"
#include "data/statics/LocaleUrl.h"
#include "data/statics/Statics.h"
#include "data/statics/downloads/AssetbundleUrl.h"
#include "engine/Application.h"
#include "engine/Input.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/interface/Image.h"
#include "engine/motion/Skeleton.h"
#include "engine/network/Http.h"
#include "engine/objects/MessageBroker.h"
#include "engine/platform/Device.h"
#include "engine/platform/ParloSDK.h"
#include "events/hero/Hero.h"
#include "events/pizza/Pizza.h"
#include "events/punch/Punch.h"
#include "locale/ProjectExtensions.h"
#include "localserver/Database.h"
#include "localserver/Downloads.h"
#include "puzzle/goals/MissionManager.h"
#include "server/KeptCalls.h"
#include "server/LoginUnderWay.h"
#include "server/Screens.h"
#include "server/Server.h"
#include "server/ServerRequestManager.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "server/offline/UploadOfflineLog.h"
#include "stage/InGameController.h"
#include "stage/InGameMissionFinisher.h"
#include "stage/InGameStarter.h"
#include "stage/popups/PopupInGameStart.h"
#include "stage/records/Attempt.h"
#include "stage/records/ClearBooks.h"
#include "stage/records/InGameDataManager.h"
#include "storage/AES.h"
#include "storage/KeySettings.h"
#include "team/TeamSystemHelper.h"

using namespace testing;
using EventHelper::Hero, EventHelper::Pizza, EventHelper::Punch;

namespace {

// Carries the helpers that the tests of the title share. Those that wait let the game run
// meanwhile, except WaitForRequest, and give up after a time; ComesTo reports that by its result,
// NextPopup by whatever text Shown then has. gameServer is empty between StopServer and
// RestartServer, while the model and the files of the player stay.
class Title : public WithScreens<FromTitle> {
protected:
    using Hub = QorVXP::MessageEvent::EMessageType;

    static ServerModel& Model() { return ServerModel::Instance(); }
    // Looks the text up in the language of the moment, so an expectation follows the player's
    // language. Where English itself is tested, the word is written out as Yes.
    static std::string Says(const char* key) { return ProjectExtensions::Locale(key); }
    static void Tell(Hub message) { MessageBroker::Publish(QorVXP::MessageEvent{message}); }
    // The count is looked for anywhere in the status. The opening bracket matters: (6/19) isn't
    // found in (16/19), but 6/19) would be. With a bare /19) it is enough that the start has 19
    // steps.
    static bool ComesTo(const std::string& count) {
        return WaitUntil([&] { return Text::Contains(TitleStatus(), count); });
    }
    // Waits for up to 60 seconds until a popup is on top and the splash is gone, then reads it. A
    // popup that is still open from before is read again, so a test has to answer one before it
    // asks for the next. When none comes, the test isn't ended here; the text read then has to
    // show it.
    static std::string NextPopup() {
        WaitUntil([] { return Top() && !GameObject::Find("SplashLogos"); }, 60);
        return Shown();
    }
    // Compares whole paths, so init doesn't count init/re. The number runs over the whole journal,
    // which is why the loops below take a difference.
    int Calls(const std::string& path) const { return int(std::ranges::count(Paths(), path)); }

    // The device has a network, but nobody answers.
    void StopServer() { gameServer.reset(); }

    // No frame runs meanwhile. The server has its own thread.
    void WaitForRequest(size_t before) const {
        // The loop is bounded by its 5000 polls. before has to be read ahead of what causes the
        // request, or the request is counted in already and the wait runs to its end and fails.
        for (int i = 0; i < 5000 && Paths().size() == before; ++i) Http::Poll(0.001);
        ASSERT_GT(Paths().size(), before);
    }
    static void RemoveTexts() {
        ServerModel::FinishSaving();  // whose unfinished file would vanish in between
        // The files are known by what they hold, the key BT_YES, so that texts of whatever
        // language go without their names being known here.
        for (const std::string& name : Files::List(Files::SaveFolder()))
            if (const std::string path = Files::SaveFolder() + "/" + name; Text::Contains(*Files::Read(path), "BT_YES"))
                Files::Remove(path);
    }
};

TEST_F(Title, AGuestComesThroughTheIntroIntoHisFirstStage) {
    Launch();
    Wait(0.5);
    Picture("splash");
    ASSERT_TRUE(ComesTo("(18/19)"));
    EXPECT_FALSE(TitleSceneMain::LAST_CLIENT_VERSION.Has());
    ASSERT_TRUE(ComesTo("(19/19)"));
    Picture("title");
    EXPECT_EQ(GameObject::Find("UserId")->GetComponent<Label>()->GetText(), "Id: " + Model().user_id());

    ASSERT_TRUE(Reaches("Intro"));
    const auto film = GameObject::FindComponent<StreamingVideo>();
    EXPECT_TRUE(film && film->HasEntered()) << "there is nothing to see below the loading screen";
    // IsSupersetOf leaves room for further requests, such as downloads, and doesn't look at the
    // order.
    EXPECT_THAT(Paths(), IsSupersetOf({"vxp/platform", "init", "parloapi/character/add", "vxp/set/member",
                                       "register/pushtoken/disable", "batch"}));
    EXPECT_EQ(LastArguments("vxp/set/member").Get("member_no"), QorVXP::PARLO_MEMBER_NO());
    EXPECT_EQ(Model().currentStage(), 1);

    ASSERT_TRUE(Reaches("GameMain"));
    Wait(4);
    Picture("first_stage");
    EXPECT_EQ(InGameDataManager::it().CurrentStageId(), "STAGE_1");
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
    RestartServer();  // on another port, and with an empty journal
    Later(TimeSpan::FromHours(25));

    StartGame();

    EXPECT_EQ(Scene::Active().Name(), "WorldMap");
    EXPECT_TRUE(GameObject::Find("MapCamera"));
    EXPECT_EQ(Model().user_id(), player);
    EXPECT_EQ(Model().currentStage(), 5);
    // The requests of this start are checked against both patterns; with the journal of the first
    // start, the content/ downloads would be among them.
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
    NextPopup();
    RestartServer();
    Press("BTN_Confirm");
    EXPECT_TRUE(Reaches("Intro"));
}

TEST_F(Title, AFirstLoginThatIsGivenUpOrRefusedBeginsAnew) {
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
    ServerModel::DeleteCacheFile();
    StartGame();
    EXPECT_EQ(Model().currentStage(), 6);
    EXPECT_EQ(UserFlagExtension::GetText("SEEN"), "1");
}

TEST_F(Title, APullThatKeepsFailingTellsThePlayer) {
    StartInLobby(5);
    // Three refusals are enough for the popup. BACK closes it like a button, and the start goes on
    // with stage 5 from the cache.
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
    // Twenty faults for both calls, so that repeated tries are refused as well as the first.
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

TEST_F(Title, AnAgreementThatTheServerMissedIsSentWithTheNextStart) {
    StartGame();
    // Sets the mark by hand, as an agreement leaves it whose message got lost. The next start has
    // to send it and take the mark back.
    PopupPolicyAgree::UNSENT.Set(true);
    StartGame();
    EXPECT_FALSE(PopupPolicyAgree::UNSENT.Get());
    EXPECT_TRUE(Model().agree_per_user->IsAgreed());
}

TEST_F(Title, DamagedFilesAreFetchedAnew) {
    StartInLobby(5);
    const std::string player = Model().user_id();
    ServerModel::FinishSaving();
    int damaged = 0;
    for (const std::string& name : Files::List(Files::SaveFolder())) {
        if (Text::Contains(name, "preferences")) continue;  // they say who the player is
        const std::string path = Files::SaveFolder() + "/" + name, bytes = *Files::Read(path);
        // The cut is at half the size with the lowest bit set, so 102 bytes leave 51 and 104 leave
        // 53. Write's result is added up as 0 or 1, which makes damaged the number of files that
        // were really shortened.
        damaged += Files::Write(path, bytes.substr(0, bytes.size() / 2 | 1));  // odd, whatever the content is
    }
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
    const auto broken =
        AES::EncryptFromStream("ScriptSet['twice'] = {}\nScriptSet['twice'] = {}\n", KeySettings::Get("STORY_SCRIPTS"));
    ASSERT_TRUE(Files::Write(file, Crypto::ToBase64(*broken)));

    Launch();
    EXPECT_THAT(NextPopup(), StartsWith("LUA Init ERROR!!"));
    Wait(5);
    EXPECT_THAT(TitleStatus(), HasSubstr("(17/19)"));
    Press("BTN_confirm");
    ASSERT_TRUE(Reaches("WorldMap")) << TitleStatus();
    // The whole content is compared with the one from before, so the broken file has been replaced
    // by the same scripts.
    EXPECT_EQ(Files::Read(file), scripts);
}

TEST_F(Title, OfflineTheBuiltInTextsStandInForAMissingFile) {
    UseDeviceLanguage("ko_KR");
    StartInLobby(5);
    RemoveTexts();
    ASSERT_FALSE(Statics::Instance().locale->IsLatestVersion());
    const std::string yes = Says("BT_YES");
    StopServer();
    Device::SetNetworkStatus("NOT_CONNECTED");

    StartGame();

    EXPECT_EQ(Says("BT_YES"), yes);
}

TEST_F(Title, TheDevicesLanguageIsThereFromTheFirstScreenOn) {
    UseDeviceLanguage("ko_KR");
    Launch();
    ASSERT_TRUE(ComesTo("(1/19)"));
    EXPECT_THAT(TitleStatus(), StartsWith("가게 문을"));
    EXPECT_EQ(GameObject::Find("Logo")->GetComponent<Image>()->sprite->name, "logo_ko");
    Wait(1.5);
    Picture("title_ko");
    ASSERT_TRUE(ComesThrough());
    EXPECT_THAT(Paths(), Contains(StartsWith("content/locale/ko")));
    EXPECT_EQ(LastArguments("init").Get("country"), "KR");

    GameConfig::SetUserLanguage("English");  // the player's choice counts more
    StartGame();
    EXPECT_EQ(Says("BT_YES"), "Yes");

    // Deletes the player's choice too, so the device's language counts again; de_DE ends in
    // English here.
    Preferences::DeleteAll();
    UseDeviceLanguage("de_DE");
    StartGame();
    EXPECT_EQ(GameConfig::GetUserLanguageString(), "English");
}

TEST_F(Title, TextsWhoseDownloadStallsComeWithTheSecondTry) {
    StartInLobby(5);
    RemoveTexts();
    Launch();
    const size_t requests = Paths().size();
    Order("content/locale/", {Fault::HOLD});
    ASSERT_TRUE(WaitUntil([&] { return Paths().size() > requests; }, 20));
    Wait(10);
    EXPECT_FALSE(Top());
    EXPECT_EQ(NextPopup(), Says("POPUP_NETWORK_UNAVAILABLE_DESC"));
    // The answer is let go before Confirm, and the second try meets no fault, since one HOLD was
    // ordered.
    ReleaseHeld();
    Press("BTN_Confirm");
    ASSERT_TRUE(ComesThrough());
    EXPECT_TRUE(Statics::Instance().locale->IsLatestVersion());
}

TEST_F(Title, TextsThatDontComeAreAskedForOnceMore) {
    Order("content/locale/", {Fault::STATUS, 403});
    Launch();
    EXPECT_EQ(NextPopup(), Says("E_ERROR_403"));

    const size_t requests = Paths().size();
    Order("content/locale/", {Fault::HOLD});
    Press("BTN_confirm");
    // Makes sure that the held request is out before the 14 seconds begin; waiting for it by
    // frames would use up part of them.
    WaitForRequest(requests);
    Wait(14);
    EXPECT_FALSE(Top());
    Wait(4);
    ReleaseHeld();
    EXPECT_TRUE(ComesThrough()) << "with the built-in ones";
}

TEST_F(Title, APageInThePlaceOfTheTextsIsNoFullDevice) {
    Order("content/locale/", {Fault::GARBAGE});
    Launch();
    EXPECT_EQ(NextPopup(), Says("ASSETBUNDLE_DOWNLOAD_IS_FAILED"));
    Press("BTN_confirm");
    EXPECT_TRUE(ComesThrough());
}

TEST_F(Title, ALanguageWhoseFontsDontComeGivesWayToEnglish) {
    // The Korean row names a bundle of its own that doesn't come. Two alerts later the game speaks
    // English.
    ServeTable("language_v3", R"([
        {"index": 1, "country_name": "English", "country_key": "en", "max_version": "99.0.0"},
        {"index": 2, "country_name": "Korean", "country_key": "ko", "max_version": "99.0.0", "assetbundle_path": "gone"}])");
    StartGame();
    GameConfig::SetUserLanguage("Korean");
    Launch();
    for (int i = 0; i < 2; ++i) {
        NextPopup();
        Press("BTN_Confirm");
    }
    ASSERT_TRUE(ComesThrough());
    EXPECT_EQ(Says("BT_YES"), "Yes");
}

TEST_F(Title, AReturnSkipsTheFirstStepsUnlessTheCachesGo) {
    StartInLobby(5);
    // With the caches kept, the return takes 17 steps; without them the count is 19, as in a first
    // start.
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
    // The first return is at step 14 of 17 when the second comes. One of the two has to end, and
    // the player arrives with stage 5 as before.
    ASSERT_TRUE(ComesTo("(14/17)"));
    AppManager::GoToTitle(false);
    ASSERT_TRUE(ComesThrough());
    EXPECT_EQ(Scene::Active().Name(), "WorldMap");
    EXPECT_EQ(Model().currentStage(), 5);
}

TEST_F(Title, AnEventsWorldThatIsGoneKeepsNobody) {
    Json files = Local::Downloads().DataRows();
    // From the last row to the first, so that Remove doesn't shift a row that is still to be
    // looked at.
    for (int i = files.Count(); i-- > 0;)
        if (files[i]["group"].View().starts_with("summer")) files.Remove(i);
    ServeTable("data_url", files.WriteCompact());
    StartInLobby(5);
    // The flag still names the event's world, though its files are no longer in the table; the
    // start tells the player and falls back to world_1.
    Server::Instance().userflag_update({}, "CURRENT_SEASON", std::to_string(GameConfig::summer_19), false);
    Launch();
    EXPECT_EQ(NextPopup(), Says("EVENT_WORLD_HAS_CLOSED"));
    Press("BTN_confirm");
    ASSERT_TRUE(Reaches("WorldMap")) << TitleStatus();
    EXPECT_EQ(GameConfig::GetWorldInfo(), GameConfig::world_1);
}

TEST_F(Title, WhoClosesTheGameOnTheWayToTheFirstStagePaysOneHeart) {
    StartGame();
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
    EXPECT_EQ(Model().user_attr->heart, hearts + 1) << "the first start never came to its board";
    EXPECT_FALSE(Attempt::HasPaidHeart());
}

TEST_F(Title, TheIntroTakesNoHeartThatIsntThere) {
    StartGame();
    ASSERT_TRUE(Reaches("GameMain"));
    Server::Instance().userAttr_heart_decr({}, Model().user_attr->heart, false, false);
    StartGame();
    ASSERT_TRUE(Reaches("GameMain"));
    EXPECT_EQ(Model().user_attr->heart, 0);
}

// The title fetches it, as soon as the server has it and the game knows that somebody is there.
TEST_F(Title, ANewcomerWhoseFirstStageIsMissingGetsBackToTheTitleForIt) {
    ServeTable("stage", "[]");
    StartGame();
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
    ASSERT_TRUE(WaitUntil(NetworkHelper::IsOnline, 60));
    leaveNotice();
    ASSERT_TRUE(Reaches("GameMain"));
    EXPECT_EQ(InGameDataManager::it().CurrentStageId(), "STAGE_1");
}

TEST_F(Title, TheSignInCanPauseTheStepsAndReopenTheTitleButNotDuringThePull) {
    Launch();
    ASSERT_TRUE(ComesTo("(6/19)"));
    // The title counts the pauses. The first RESUME comes with none open and must not count in
    // advance; then two pauses and one RESUME leave one pause open, so the steps still stand at 6
    // of 19. The RESUME further down is the one that lets them go on.
    for (const Hub message :
         {Hub::RESUME_PROCESSING, Hub::PAUSE_PROCESSING, Hub::PAUSE_PROCESSING, Hub::RESUME_PROCESSING})
        Tell(message);
    Wait(3);
    EXPECT_THAT(TitleStatus(), HasSubstr("(6/19)"));

    Tell(Hub::RESUME_PROCESSING);
    ASSERT_TRUE(ComesTo("(16/19)"));
    // Both messages come during the pull. It is finished first, which the two batch calls show,
    // and the two wishes lead to one return: init is called twice in the end, once for either
    // start-up.
    Tell(Hub::GO_TO_TITLE);
    Tell(Hub::GO_TO_TITLE);
    ASSERT_TRUE(WaitUntil([] { return LoadingManager::Instance().IsShowing(); }));
    EXPECT_EQ(Calls("batch"), 2);  // both pulls
    EXPECT_TRUE(ComesTo("/17)"));
    EXPECT_TRUE(Reaches("Intro"));
    EXPECT_EQ(Calls("init"), 2);
}

TEST_F(Title, ASilentPlatformDoesntHoldTheStart) {
    Launch();
    // The platform gives no answer, so the start goes on without it, and no member is reported to
    // the server.
    ParloSDK::StaySilent(ParloSDK::ParloAPI::INITIALIZE);
    EXPECT_TRUE(Reaches("Intro", 10));
    EXPECT_EQ(Calls("vxp/set/member"), 0);
}

TEST_F(Title, TheReviewersBuildWaitsForThePlatformButNotForEver) {
    Launch();
    QorBuildSettings::SetPARLO_INSPECTION_MODE(true);
    ParloSDK::StaySilent(ParloSDK::ParloAPI::INITIALIZE);
    // In this mode the title waits longer: after 14 seconds it is still at step 8, and within 10
    // more it has to reach the intro.
    Wait(14);
    EXPECT_THAT(TitleStatus(), HasSubstr("(8/19)"));
    EXPECT_TRUE(Reaches("Intro", 10));
    QorBuildSettings::SetPARLO_INSPECTION_MODE(false);
}

TEST_F(Title, AnUnansweredPolicyIsAskedAgainAndItsRefusalBeginsAnew) {
    StartGame();
    for (const bool agrees : {true, false}) {
        // Puts the status back to a policy that was shown but not answered, so the popup comes
        // again.
        QorVXP::SetPOLICY_STATUS(QorVXP::EPolicy::SHOWED);
        const int logins = Calls("init");
        Launch();
        Wait(3);
        const auto policy = PopupManager::Instance().GetPopup<PopupPolicyAgree>();
        ASSERT_TRUE(policy);
        // The answer has to be in the popup before Close, which passes it on.
        policy->SetParam(PopupPolicyAgree::EParam::B_AGREE, agrees);
        policy->Close();
        ASSERT_TRUE(Reaches("Intro")) << TitleStatus();
        EXPECT_EQ(QorVXP::POLICY_STATUS(), agrees ? QorVXP::EPolicy::AGREED : QorVXP::EPolicy::NONE);
        // Counted from logins on, since the journal keeps the earlier starts. A refusal takes the
        // player back to the beginning, which costs a second init.
        EXPECT_EQ(Calls("init") - logins, agrees ? 1 : 2);
    }
}

TEST_F(Title, APlayerKeepsAnAccountThatWasToBeDeletedOrQuits) {
    StartInLobby(5);
    Server::Instance().register_un({}, QorVXP::SERVER_PID(), false);
    Wait(1);
    Server::Instance().stage_info_set({}, 6, 1, false, false);  // the answer was lost, and they played on

    Launch();
    EXPECT_EQ(NextPopup(), Says("ALERT_DELETE_PROGRESS_USER_DESC_V2"));
    Wait(1);
    Picture("deletion");
    for (const char* answer : {"BTN_no", "BTN_yes"}) {  // nothing is forgotten that the server hasn't heard
        // Four drops cover one answer of the player with its repeats. They have to be used up
        // before the last BTN_yes, which must get its upload through so that stage 6 is kept.
        for (int i = 0; i < 4; ++i) Order("offline/validate/log", {Fault::DROP});
        Press(answer);
        EXPECT_EQ(NextPopup(), Says("E_NETWORK_ERROR")) << answer;
        Press("BTN_confirm");
        EXPECT_EQ(NextPopup(), Says("ALERT_DELETE_PROGRESS_USER_DESC_V2")) << answer;
        Wait(1);
    }
    Press("BTN_yes");
    ASSERT_TRUE(Reaches("WorldMap")) << TitleStatus();
    EXPECT_EQ(Model().currentStage(), 6);
}

// Also where guests' links lead there, as games before 2027 have left them.
TEST_F(Title, ATownThatIsAboutToGoMovesHereOnlyWhenItIsKept) {
    StartInLobby(5);
    const std::string town = QorVXP::SERVER_PID();
    WireClient tablet("tablet");
    tablet.playerId = town;
    // The tablet links the same guest, moves the town to itself and asks for its deletion, in this
    // order: the deletion is to come from the device that has the town.
    const auto deleteThere = [&] {
        tablet.Call("vxp/platform", {{"platform", "QOR_GUEST"}, {"platform_id", QorVXP::QOR_GUEST_ID()}});
        tablet.Call("init/re", {{"platform_id", town}});
        tablet.Call("register/un", {{"platform_id", town}});
    };
    deleteThere();
    // An empty answer stands for the BACK key, which leaves the town as it is, so the question
    // comes again with the next round. BTN_yes moves it here, and BTN_no gives it up: the start
    // after the loop is that of a new player.
    for (const char* answer : {"", "BTN_yes", "BTN_no"}) {
        SCOPED_TRACE(answer);
        // Read after deleteThere, whose own init/re is in the same journal. The check further down
        // shows that the question alone moves nothing.
        const int moves = Calls("init/re");
        Launch();
        EXPECT_EQ(NextPopup(), Says("ALERT_DELETE_PROGRESS_USER_DESC_V2"));
        EXPECT_EQ(Calls("init/re"), moves);
        if (*answer) Press(answer);
        else Input::PressKey(EKey::BACK);
        if (std::string_view(answer) == "BTN_yes") {
            ASSERT_TRUE(Reaches("WorldMap")) << TitleStatus();
            EXPECT_EQ(Model().currentStage(), 5);
            // The town is here now, so the tablet has to take and delete it anew before the round
            // with BTN_no.
            deleteThere();
        } else {
            EXPECT_TRUE(WaitUntil(Application::IsQuitting, 2));
            EXPECT_EQ(tablet.LogIn()["user_info"]["device_id"].AsText(), "tablet");
        }
    }
    Launch();
    ASSERT_TRUE(Reaches("Intro")) << TitleStatus();
    EXPECT_NE(QorVXP::SERVER_PID(), town);
}

// The player may have played on elsewhere, or is another one, whom their account has brought: only the server knows.
TEST_F(Title, AMoveWithoutAnAnswerNeedsTheServerAtTheNextStart) {
    StartInLobby(5);
    const std::string town = QorVXP::SERVER_PID(), other = "123456789";
    // Two ways in which a move can be open: the note of a login under way for the same town, and
    // another player's id as the next one. The second is new to the server, so it leads to the
    // intro.
    for (const std::string& next : {town, other}) {
        SCOPED_TRACE(next == town);
        if (next == town) LoginUnderWay::MOVING.Set("{}");
        else QorVXP::SetNextSERVER_PID(next);
        StopServer();
        Launch();
        for (int alert = 0; alert < 2; ++alert) {
            EXPECT_NE(NextPopup(), "");
            Press(Control("BTN_close") ? "BTN_close" : "BTN_confirm");
        }
        Wait(5);
        EXPECT_EQ(Scene::Active().Name(), "Title");
        RestartServer();
        // Answers at most five alerts, and stops as soon as the title is left. Wait(5) gives the
        // scene time to change before the condition looks again.
        for (int alert = 0; alert < 5 && Scene::Active().Name() == "Title"; ++alert) {
            if (NextPopup() != "") Press(Control("BTN_Confirm") ? "BTN_Confirm" : "BTN_confirm");
            Wait(5);
        }
        ASSERT_TRUE(Reaches(next == town ? "WorldMap" : "Intro")) << TitleStatus();
        EXPECT_EQ(QorVXP::SERVER_PID(), next);
        EXPECT_FALSE(LoginUnderWay::MOVING.Has());
    }
}

TEST_F(Title, ABannedPlayerCanOnlyQuit) {
    StartGame();
    // The connection is gone at the end of this line, before the game asks the server about the
    // player.
    Local::Database(serverOptions.database, false).Run("UPDATE players SET status = 9");
    Launch();
    EXPECT_EQ(NextPopup(), Says("E_USER_BANNED"));
    Press("BTN_confirm");
    EXPECT_TRUE(Application::IsQuitting());
    EXPECT_THAT(TitleStatus(), HasSubstr("(9/19)"));
}

TEST_F(Title, AnAccountComesBackFromAnotherDeviceAlsoAfterAFailure) {
    StartInLobby(5);
    WireClient tablet("tablet");
    tablet.Call("vxp/platform", {{"platform", "QOR_GUEST"}, {"platform_id", QorVXP::QOR_GUEST_ID()}});
    tablet.Call("init/re", {{"platform_id", QorVXP::SERVER_PID()}});

    // Ordered after the tablet's own init/re, which would have met the fault otherwise. The first
    // try to take the town back fails, and the player is asked again instead of losing it.
    Order("init/re", {Fault::ERROR, 77});
    Launch();
    EXPECT_EQ(NextPopup(), Says("E_CHANGED_DEVICE"));
    Press("BTN_confirm");
    EXPECT_THAT(NextPopup(), StartsWith(Says("USER_INFO_UPDATE_FAILED")));
    Press("BTN_confirm");
    EXPECT_EQ(NextPopup(), Says("E_CHANGED_DEVICE"));
    Press("BTN_confirm");
    ASSERT_TRUE(Reaches("WorldMap")) << TitleStatus();
    EXPECT_EQ(Model().currentStage(), 5);
}

// Another device of the same player, who looks at the map there or clears the next stage.
TEST_F(Title, WhatADeviceStillHasComesAlongUnlessThePlayerHasPlayedOnElsewhere) {
    // Notes a flag under the name that went with the call, so a flag reads heard when the owner
    // has learned that the call was carried out. It is static because an answer can come after a
    // Launch, and its owner has to be there then.
    static const KeptCalls NAMES("test/move", [](const Json& name, bool isCarriedOut) {
        if (isCarriedOut) Server::Instance().userflag_update({}, name.AsText(), "heard", false);
    });
    StartInLobby(5);
    WireClient tablet("tablet");
    tablet.Call("vxp/platform", {{"platform", "QOR_GUEST"}, {"platform_id", QorVXP::QOR_GUEST_ID()}});
    tablet.playerId = QorVXP::SERVER_PID();
    for (const bool playsThere : {false, true}) {
        SCOPED_TRACE(playsThere);
        const int stage = Model().currentStage();
        const std::string paidBefore = Text::Format("BEFORE{0}", stage), paidHere = Text::Format("HERE{0}", stage);
        // The server carries this one out but the game doesn't hear of it, while paidHere below is
        // sent with no server there. The two show what becomes of calls on either side of the
        // break.
        Order("userprofile/update", {Fault::LOSE_REPLY});
        NAMES.Send(paidBefore, Server::Instance().userProfile_update({}, "Anna", true));
        Wait(0.5);
        StopServer();
        {
            // The stage, its clear and the call belong to one change, so they are kept or lost
            // together.
            const OfflineValidationDataManager::OneChange change;
            Server::Instance().stage_attr_set({}, stage, Json::Object().Set("cash", "30").Set("star_cnt", "1"), true);
            Server::Instance().stage_info_set({}, stage + 1, 1, false, true);
            NAMES.Send(paidHere, Server::Instance().userProfile_update({}, "Anna", true));
        }
        Wait(0.5);
        RestartServer();
        tablet.Call("init/re", {{"platform_id", tablet.playerId}});
        tablet.LogIn();
        tablet.Upload("", R"({"user_flag_set": {"SEEN": {"value": "1"}}})");
        const std::string next = R"({"stage_info": {"current_stage": "{0}", "current_episode": "1"}})";
        // In the second round stage is 6, so the tablet says 8, and the 7 that was reached here is
        // given up.
        if (playsThere) tablet.Upload("", Text::Replace(next, "{0}", Text::From(stage + 2)));

        Launch();
        const std::string question = NextPopup();
        const std::string loss = "\n\n" + Says("MOVE_KEEPS_STAGES");
        EXPECT_EQ(question, Says("E_CHANGED_DEVICE") + (playsThere ? loss : ""));
        Press("BTN_confirm");
        ASSERT_TRUE(Reaches("WorldMap")) << TitleStatus();
        EXPECT_EQ(Model().currentStage(), playsThere ? stage + 2 : stage + 1);
        EXPECT_TRUE(NAMES.Unanswered().empty());
        EXPECT_EQ(UserFlagExtension::GetText(paidBefore), "heard");
        // paidHere went with the log that gave way to the tablet's progress, while paidBefore had
        // reached the server already.
        EXPECT_EQ(UserFlagExtension::GetText(paidHere), playsThere ? "" : "heard");
    }
}

TEST_F(Title, AMoveThatTheGameNeverHeardOfIsEndedAtTheNextStart) {
    static const KeptCalls NAMES("test/unheard_move", [](const Json& name, bool isCarriedOut) {
        if (isCarriedOut) Server::Instance().userflag_update({}, name.AsText(), "heard", false);
    });
    StartInLobby(5);
    const int stage = Model().currentStage();
    // This call is dropped; its owner must still learn of it after the move, so the flag is heard
    // in the end.
    Order("userprofile/update", {Fault::DROP});
    NAMES.Send("UNHEARD", Server::Instance().userProfile_update({}, "Anna", true));
    Wait(0.5);
    StopServer();
    Server::Instance().stage_attr_set({}, stage, Json::Object().Set("cash", "30").Set("star_cnt", "1"), true);
    RestartServer();
    WireClient tablet("tablet");
    tablet.Call("vxp/platform", {{"platform", "QOR_GUEST"}, {"platform_id", QorVXP::QOR_GUEST_ID()}});
    tablet.playerId = QorVXP::SERVER_PID();
    tablet.Call("init/re", {{"platform_id", tablet.playerId}});
    tablet.LogIn();
    const std::string next = R"({"stage_info": {"current_stage": "{0}", "current_episode": "1"}})";
    tablet.Upload("", Text::Replace(next, "{0}", Text::From(stage + 2)));

    Launch();
    NextPopup();
    // The server carries out the first init/re, but the answer is lost and three repeats are
    // dropped, so the town is already here while the game knows nothing of it.
    for (int i = 0; i < 4; ++i) Order("init/re", {i == 0 ? Fault::LOSE_REPLY : Fault::DROP});
    Press("BTN_confirm");
    NextPopup();  // the game is closed here
    // No popup is answered in this start: the move is found done, with stage 7 from the tablet.
    Launch();
    ASSERT_TRUE(Reaches("WorldMap")) << TitleStatus();
    EXPECT_EQ(Model().currentStage(), stage + 2);
    EXPECT_TRUE(NAMES.Unanswered().empty());
    EXPECT_EQ(UserFlagExtension::GetText("UNHEARD"), "heard");
}

// While the player's flags are away, their owners would write them anew.
TEST_F(Title, TheOwnerOfALateAnswerFindsThePlayersFlags) {
    // Reads the flag and writes it back one higher, so it shows both when and how often the owner
    // is told. From 3 the result is 4; with the flags still away it would count from a missing
    // one, and told twice it would make 5.
    static const KeptCalls COUNTS("test/title", [](const Json&, bool) {
        Server::Instance().userflag_update({}, "COUNT", Text::From(PlayerFlag<int>("COUNT").Get() + 1), false);
    });
    StartInLobby(5);
    Server::Instance().userflag_update({}, "COUNT", "3", false);
    // The first try is carried out without a reply and two more are dropped, which leaves the
    // answer for the next start.
    for (int i = 0; i < 3; ++i) Order("userprofile/update", {i == 0 ? Fault::LOSE_REPLY : Fault::DROP});
    COUNTS.Send({}, Server::Instance().userProfile_update({}, "Anna", true));
    Wait(0.5);
    Launch();
    ASSERT_TRUE(ComesThrough()) << TitleStatus();
    EXPECT_EQ(PlayerFlag<int>("COUNT").Get(), 4);
}

TEST_F(Title, MaintenanceHoldsTheStartUntilItIsOver) {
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

TEST_F(Title, AClearThatAKillCutOffIsBookedOnce) {
    StartInLobby(5);
    const int cash = Model().user_attr->cash, stars = Model().user_attr->star;
    InGameDataManager::it().SaveClearInfoCache("STAGE_5", 30);

    for (const bool isFirst : {true, false}) {
        StartGame();
        EXPECT_EQ(InGameDataManager::it().StageClearInfoUpdated, isFirst);
        EXPECT_EQ(Model().currentStage(), 6);
        // Cash has just a lower bound here; the star is exact, so a second booking would show as
        // stars + 2.
        EXPECT_GE(Model().user_attr->cash, cash + 30);
        EXPECT_EQ(Model().user_attr->star, stars + 1);
    }
}

TEST_F(Title, AClearThatAKillCutOffReachesTheEvents) {
    constexpr int ROUND = 7;
    ServeRounds({Punch::EVENT_ID, Hero::EVENT_ID, Pizza::EVENT_ID}, 2);
    StartInLobby(20);
    // The attempt has to be playable before it marks the three events; the ASSERT makes sure that
    // there is something to clean.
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
        // One win counts once: booked again by the second start, it would be 2.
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
    // The events get a history, 3 and 2, so that the win has to show as 4 and 3 and not as a first
    // entry.
    Pizza::It().SetBackupData(ROUND, 3);
    Punch::It().SetProgressData(ROUND, 2, false);
    // The heart is paid here by hand and comes back with the win, so the count ends where it
    // began.
    Server::Instance().userAttr_heart_decr({}, 1, true, false);
    Attempt::Begin("5:0:1");
    Attempt::OnPlayable();
    // Takes away the record of the attempt, so the start has nothing but the note of the clear to
    // go by.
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
        // The loss is uploaded first, so that the values read below include it and it is out of
        // the log before the wins.
        UploadOfflineLog([&](bool isSuccess) { isSent = isSuccess; });
        ASSERT_TRUE(WaitUntil([&] { return isSent; }));
        const int stars = Model().user_attr->star, first = Model().currentStage(), hearts = Model().user_attr->heart;
        Device::SetNetworkStatus("NOT_CONNECTED");
        // Two wins without a network: with first = 5 they are stages 5 and 6, and the player is at
        // 7.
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
        // A mission done on the tablet is progress there, so the question warns of what gets lost;
        // the clears are noted apart from the log and still count.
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
    // Opens the database anew for a reading, so it sees what the server has written by then.
    const auto teamsPoints = [&] {
        Local::Database database(serverOptions.database, false);
        return Text::ParseInt(*database.First("SELECT icy_points FROM members WHERE nickname = 'Anna'")).value();
    };
    // Finishes the saving while the old folder is still in use, ends the running game, and then
    // changes the folder. In another order, files of one device could land in the other's.
    const auto startOn = [](const std::string& device) {
        ServerModel::FinishSaving();
        Engine::Reset();
        Files::UseSaveFolder(device);
    };
    const std::string phone = Files::SaveFolder(), tablet = phone + " of the tablet";
    // The copy is made of finished files. It carries the same player and gets a device file of its
    // own, so the server sees a second device.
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
        // Read before Book, which may bring the ranking: the level counts 2 without one and 1 with
        // it.
        expected += Model().ranking ? 1 : 2;  // the first level brings more
        ClearBooks::Book();
        // The answer has to be here before the server goes, since the test is about a win that the
        // server has booked.
        ASSERT_TRUE(WaitUntil([] { return !ServerRequestManager::Instance().IsWaitingForServerResponse(); }));

        Device::SetNetworkStatus("NOT_CONNECTED");
        StopServer();
        // This start has no server to ask, so it works from the files alone. Whatever it makes of
        // the win must not change the points once the server is back.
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
        // The comma keeps both calls under the if.
        if (isElsewhereMeanwhile) NextPopup(), Press("BTN_confirm");
        ASSERT_TRUE(Reaches("WorldMap")) << TitleStatus();
        EXPECT_EQ(teamsPoints(), expected);
    }
}

TEST_F(Title, ALargeDownloadLetsThePlayerBeginWithHisStage) {
    StartInLobby(5);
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
    // The stage can begin when the essential bundles are there, whether or not the map's have
    // come.
    EXPECT_FALSE(AssetbundleManager::Instance().HasToDownloadAssetBundles(AssetbundleManager::ESSENTIAL_MAX));
}

// Some downloads are missing, and their server says no to everybody.
TEST_F(Title, WhoWaitsForTheMapInVainGetsBackToHisStage) {
    StartInLobby(5);
    // The first file of those that stages need, and of the map's
    for (const int first : {AssetbundleManager::ESSENTIAL_MIN, AssetbundleManager::WORLDMAP_MIN}) {
        std::shared_ptr<ServerStatics::AssetbundleUrl> missing;
        // Looks for the smallest order that isn't below first. With orders 12, 10 and 4 and first
        // = 10 it takes 12, changes to 10 and passes over 4.
        for (const auto& [key, bundle] : Statics::Instance().assetbundle_url)
            if (bundle->order >= first && (!missing || bundle->order < missing->order)) missing = bundle;
        ASSERT_TRUE(missing);
        Files::Remove(WorldMapAssetBundleManager::GetFilePath(missing->path()));
        for (int i = 0; i < 20; ++i) Order("content/assetbundles/aos/" + missing->id, {Fault::STATUS, 503});
    }

    Launch();
    const auto isOffered = [] {
        const auto stage = Cast<PopupInGameStart>(Top());
        return stage && stage->IsOpened() && !stage->IsAnimating();
    };
    const auto tap = [](const char* button) { Tap(WindowPoint(Control(button)->transform->Position())); };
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
    ExpectLog(ELog::ERROR, "[cdn fail]");
}

TEST_F(Title, TablesAreNarrowedToThisClientAndItsWorld) {
    const std::string forAll = R"("market": "all", "inc_country": "all", "min_version": "0.0.0")";
    // The three rows are for all markets and countries, so world and max_version make the
    // difference: OLD goes for its version, and THERE leaves mission but not total_mission.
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
        EXPECT_THAT(keys(Model().total_structure), ElementsAre("BAKERY", "MILL", "TENT"));
    }
}

TEST_F(Title, TheTownsfolkAnswerATap) {
    Launch();
    ComesTo("(6/19)");
    Tell(Hub::PAUSE_PROCESSING);
    Wait(2);
    const auto pibbo = GameObject::Find("Pibbo")->GetComponent<Skeleton>();
    // The point lies 60 above the figure's position. After 1.1 seconds the answer to the tap is
    // over and idle1 runs again.
    Tap(WindowPoint(pibbo->transform->Position() + Vector3(0, 60, 0)));
    EXPECT_EQ(pibbo->AnimationName(), "idle2");
    Wait(1.1);
    EXPECT_EQ(pibbo->AnimationName(), "idle1");
}

}  // namespace
