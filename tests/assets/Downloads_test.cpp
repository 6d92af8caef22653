#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <random>

#include "Headless.h"
#include "WithoutMap.h"
#include "account/QorVXP.h"
#include "app/AppManager.h"
#include "app/LoadingManager.h"
#include "assets/AssetbundleManager.h"
#include "assets/Installed.h"
#include "assets/TestContent.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "assets/download/PopupDownloadAgree.h"
#include "assets/download/ResumableDownload.h"
#include "assets/download/WebRequestUnit.h"
#include "data/model/ServerModel.h"
#include "data/model/records/StageInfo.h"
#include "data/model/records/world/Character.h"
#include "data/statics/Statics.h"
#include "data/statics/downloads/AssetbundleUrl.h"
#include "data/statics/downloads/DataUrl.h"
#include "data/statics/world/Character.h"
#include "engine/Application.h"
#include "engine/drawing/Screen.h"
#include "engine/files/Archive.h"
#include "engine/files/Crypto.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Label.h"
#include "engine/network/Http.h"
#include "engine/network/LocalServer.h"
#include "engine/objects/Scene.h"
#include "engine/platform/Device.h"
#include "engine/values/FieldsJson.h"
#include "engine/values/Text.h"
#include "localserver/Downloads.h"
#include "localserver/GameServer.h"
#include "server/PopupNetworkUnavailable.h"
#include "stage/InGame.h"
#include "storage/LocalDataManager.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/PopupSimple.h"
#include "world/WorldMapManager.h"

namespace {

using Local::Fault;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

// The local server with three bundles and three data files of the test's own, and the title's steps to fetch them.
class Downloads : public Headless {
protected:
    using Cache = WorldMapAssetBundleManager;
    static constexpr const char* BUNDLES = "content/assetbundles/aos/";

    Downloads() {
        Publish("first", 1, BundleOf(300'000, 1));
        Publish("town", 10, BundleOf(400'000, 2));
        Publish("fair", 100, BundleOf(300'000, 3));
        Files::Write(_folder + "/cdn/data/sound.txt", TestContent("data/sound.txt"));
        Files::Write(_folder + "/cdn/data/lua.txt", TestContent("data/lua.txt"));
        Files::Write(_folder + "/cdn/data/tiled.txt", Crypto::ToBase64(Json::Array().Add("no map").ToBinary()));
        Device::SetNetworkStatus("WIFI");
        Launch();
    }
    ~Downloads() override {
        Engine::Reset();  // before _sceneBuilder ends: the map's stand-in puts back the builder that it found
        Files::UseContentFolders({});
        Device::SetNetworkStatus(std::nullopt);
    }

    static std::string BundleOf(size_t size, unsigned seed) {
        std::minstd_rand random(seed);
        std::string noise(size, ' ');
        for (char& byte : noise) byte = char(random() >> 8);
        return Archive::Pack({{"noise", "noise", noise}}).value();
    }
    void Publish(const std::string& id, int order, const std::string& bytes) {
        Files::Write(_folder + "/cdn/bundles/" + id + ".bundle", bytes);
        Files::Write(_folder + "/cdn/bundles/" + id + ".json", Json::Object().Set("order", order).WriteCompact());
    }
    void Ship(const std::string& path, const std::string& bytes) {
        Files::Write(_folder + "/" + path, bytes);
        UseContent();
    }

    // A new start of the game and its server, with the player's files as they are.
    void Launch() {
        Engine::Reset();
        server.reset();
        UseContent();
        server.emplace(Local::GameServer::Options{.database = _folder + "/world.db", .keepsJournal = true});
        QorVXP::SetCDN_URL(server->Address() + "content");
        ReceiveTables();
        LocalDataManager::Instance().Init("player");
        Scene::build = [](const std::string&) {
            const auto camera = GameObject::Create("Main Camera");
            camera->tag = "MainCamera";
            camera->AddComponent<Camera>();
        };
        Scene::Load("Title");
        Frames(2);
        UseTexts("en");
        isDone = false;
    }
    void ReceiveTables() const {
        const auto isOwn = [&](const std::string& path) { return Files::Exists(_folder + "/cdn/" + path); };
        Statics& statics = Statics::Instance();
        for (const Json json : Local::Downloads().BundleRows().Items())
            if (isOwn("bundles/" + json["id"].AsText() + ".json"))
                FromJson(json, statics.assetbundle_url[json["index"].AsInt()] = nullptr);
        for (const Json json : Local::Downloads().DataRows().Items())
            if (isOwn("data/" + json["group"].AsText() + ".txt"))
                FromJson(json, statics.data_url[json["id"].AsInt()] = nullptr);
    }
    static void Configure(const std::string& key, const std::string& value) {
        Statics::Instance().systems.Set(key,
                                        std::make_shared<ServerStatics::Systems>(ServerStatics::Systems{key, value}));
    }

    static AssetbundleManager& Manager() { return AssetbundleManager::Instance(); }
    static std::string PathOf(const std::string& id) { return AssetbundleUrlExtension::GetPath(id); }

    RoutineHandle Measure() {
        progress = std::make_shared<AssetbundleManager::Progress>();
        const auto copying = Manager().StartRoutine(Manager().Co_CopyFromStreamingAssets());
        EXPECT_TRUE(WaitUntil([&] { return !copying; }));
        return Manager().StartRoutine(Manager().ShowPopupAgree([this](bool first, float bytes, int count) {
            playsFirst = first;
            progress->AddTotalSize(bytes);
            progress->AddTotalCount(count);
        }));
    }
    void Agree() {
        const RoutineHandle asking = Measure();
        WaitUntil([&] { return !asking || IsOpen<PopupDownloadAgree>(); });
        if (asking) Press<PopupDownloadAgree>("BTN_yes");
        EXPECT_TRUE(WaitUntil([&] { return !asking; }));
    }
    bool Begin() {
        return Manager().DownloadAssetBundle([this] { isDone = true; }, progress);
    }
    void FetchAll() {
        Agree();
        Begin();
        Manager().WaitDownloadAndMoveWorldMap(false);
        EXPECT_TRUE(Reaches("WorldMap"));
    }
    static bool Reaches(const std::string& scene) {
        StandInForTheMap();
        return WaitUntil([&] { return Scene::Active().Name() == scene; });
    }

    // What the server was asked for since the last call, without folders and versions.
    std::vector<std::string> Asked() {
        std::vector<std::string> names;
        const auto journal = server->Journal();
        for (size_t i = std::exchange(_known[server->Address()], journal.size()); i < journal.size(); ++i) {
            const std::string name = journal[i].path.substr(journal[i].path.rfind('/') + 1);
            names.push_back(name.substr(0, name.find('.')));
        }
        return names;
    }

    template <class Popup> static bool IsOpen() {
        const auto popup = PopupManager::Instance().GetPopup<Popup>();
        return popup && popup->IsOpened() && !popup->IsAnimating();
    }
    template <class Popup> static void Press(const std::string& name) {
        ASSERT_TRUE(WaitUntil(IsOpen<Popup>));
        for (const auto& button :
             PopupManager::Instance().GetPopup<Popup>()->gameObject->template GetComponentsInChildren<Button>())
            if (button->gameObject->name == name) return button->Click();
        FAIL() << "no button " << name;
    }
    static std::string TextsOf(const Component& screen) {
        std::string texts;
        for (const auto& label : screen.gameObject->GetComponentsInChildren<Label>())
            if (label->IsEnabled()) texts += label->GetText() + "\n";
        return texts;
    }
    template <class Popup> static std::string AwaitTexts() {
        return WaitUntil(IsOpen<Popup>) ? TextsOf(*PopupManager::Instance().GetPopup<Popup>()) : "no popup";
    }

    std::optional<Local::GameServer> server;
    std::shared_ptr<AssetbundleManager::Progress> progress;
    bool playsFirst = false, isDone = false;

private:
    void UseContent() const { Files::UseContentFolders({_folder, "content", "build/content"}); }

    const std::string _folder = Files::TemporaryFolder() + "/content";
    OrderedMap<std::string, size_t> _known;
    struct SceneBuilder {
        decltype(Scene::build) usual = Scene::build;
        ~SceneBuilder() { Scene::build = usual; }
    } _sceneBuilder;
};

TEST_F(Downloads, TheFirstStartFetchesAllTheSecondNothingTheThirdWhatChanged) {
    Agree();
    EXPECT_THAT(Asked(), UnorderedElementsAre("first", "town", "fair"));  // the last two side by side
    EXPECT_EQ(progress->totalCount, 3);
    EXPECT_NEAR(progress->totalByteSize, 1'000'000, 500);
    EXPECT_TRUE(Begin());
    EXPECT_FALSE(Manager().IsFullScreenDownloading());
    EXPECT_TRUE(Manager().SkipGoToWorldMap());
    Manager().WaitDownloadAndMoveWorldMap(false);
    EXPECT_TRUE(Manager().IsFullScreenDownloading());
    ASSERT_TRUE(Reaches("WorldMap"));
    EXPECT_THAT(Asked(), ElementsAre("lua", "sound", "tiled", "first", "town", "fair"));
    EXPECT_TRUE(isDone);
    EXPECT_EQ(TextsOf(Manager()), "");
    EXPECT_EQ(Files::Read(Cache::GetFilePath(PathOf("town"))), BundleOf(400'000, 2));
    EXPECT_EQ(Files::Read(DataUrlExtension::GetFullPath("lua")), TestContent("data/lua.txt"));

    Launch();
    Agree();
    EXPECT_FALSE(Begin());
    EXPECT_TRUE(isDone);
    EXPECT_FALSE(Manager().SkipGoToWorldMap());
    EXPECT_THAT(Asked(), IsEmpty());

    // The new table comes with a return to the title, to a manager that has found everything before.
    const std::string oldTown = PathOf("town");
    Publish("town", 10, BundleOf(1000, 4));
    ReceiveTables();
    EXPECT_TRUE(Manager().HasToDownloadAssetBundles());
    EXPECT_FALSE(Manager().HasToDownloadAssetBundles(AssetbundleManager::ESSENTIAL_MAX));
    FetchAll();
    EXPECT_THAT(Asked(), ElementsAre("town", "town"));
    EXPECT_FALSE(Cache::HasCachedFile(oldTown));
}

TEST_F(Downloads, WhatIsNotTheFileIsAFailureAndOnlyThatRunsAgain) {
    for (const Fault& fault : {Fault{Fault::LOSE_REPLY}, Fault{Fault::GARBAGE}, Fault{Fault::STATUS, 404}}) {
        Launch();
        Agree();
        server->Order(BUNDLES + std::string("town"), fault);
        Begin();
        EXPECT_THAT(AwaitTexts<PopupSimple>(), HasSubstr("interrupted")) << fault.kind;
        EXPECT_FALSE(Cache::HasMemoryCache(PathOf("town")));
        EXPECT_FALSE(isDone);
        Asked();
        Press<PopupSimple>("BTN_confirm");
        EXPECT_TRUE(WaitUntil([&] { return isDone; }));
        EXPECT_THAT(Asked(), ElementsAre("town"));
        EXPECT_TRUE(Cache::HasMemoryCache(PathOf("town")));
    }
    ExpectLog(ELog::ERROR, "[cdn fail] - <color=#00ffff>town.v");
    Manager().SaveCachDataToLocal(true);
    EXPECT_EQ(Files::Read(Cache::GetFilePath(PathOf("town"))), BundleOf(400'000, 2));
}

TEST_F(Downloads, DuringAStageTheSmallViewOffersTheRetry) {
    OpenWindow();
    Agree();
    InGame::IsGamePlaying = true;
    server->Order("content/data/tiled", {Fault::STATUS, 503});
    Begin();
    ASSERT_TRUE(WaitUntil([] { return TextsOf(Manager()) == "Tap to try again\n"; }));
    ExpectLog(ELog::ERROR, "[cdn fail] - <color=#00ffff>tiled</color> /data/tiled.v");  // and not the secret
    Wait(1);
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup());
    Picture("retry");
    Tap({1050, 600});  // no stage has moved it down
    EXPECT_TRUE(WaitUntil([&] { return isDone; }));
}

TEST_F(Downloads, DamagedFilesOnTheDeviceAreFetchedAgain) {
    FetchAll();
    const std::string town = Cache::GetFilePath(PathOf("town")), map = DataUrlExtension::GetFullPath("tiled");
    std::string flipped = *Files::Read(town);
    flipped[200'000] ^= 1;
    Files::Write(town, flipped);
    Files::Write(Cache::GetFilePath(PathOf("fair")), BundleOf(300'000, 3).substr(0, 1000));
    Files::Write(map, Files::Read(map)->substr(0, 8));
    Files::Write(DataUrlExtension::GetFullPath("lua"), "<html>");

    Launch();
    Agree();
    Asked();
    Begin();
    Manager().WaitDownloadAndMoveWorldMap(false);
    EXPECT_TRUE(Reaches("WorldMap"));
    EXPECT_THAT(Asked(), ElementsAre("lua", "tiled", "town", "fair"));
    ExpectLog(ELog::ERROR, "Error deserializing JSON");
}

// The disk gives back other bytes than were written, and the file has its old date.
TEST_F(Downloads, ABundleThatRotsIsFetchedAgainOnceItsDamageWasMet) {
    FetchAll();
    Launch();
    Agree();  // has found all of them whole
    const std::string town = Cache::GetFilePath(PathOf("town"));
    const auto date = std::filesystem::last_write_time(town);
    std::fstream(town, std::ios::in | std::ios::out | std::ios::binary).seekp(200'000).put('?').put('!');
    std::filesystem::last_write_time(town, date);

    Launch();
    Agree();
    EXPECT_FALSE(Begin());
    EXPECT_FALSE(Archive::Open(town)->Read("noise", "noise"));

    Launch();
    Agree();
    Asked();
    EXPECT_TRUE(Begin());
    EXPECT_TRUE(WaitUntil([&] { return isDone; }));
    EXPECT_THAT(Asked(), ElementsAre("town"));
}

TEST_F(Downloads, AnUnreadableDataFileIsNotKeptAndEndsTheWayToTheMap) {
    Agree();
    server->Order("content/data/tiled", {Fault::GARBAGE});
    Begin();
    Manager().WaitDownloadAndMoveWorldMap(false);
    EXPECT_THAT(AwaitTexts<PopupSimple>(), testing::AllOf(HasSubstr("[tiled]"), HasSubstr("interrupted")));
    Wait(2);
    EXPECT_FALSE(LoadingManager::Instance().IsSceneLoading());
    EXPECT_EQ(Scene::Active().Name(), "Title");
    EXPECT_FALSE(Files::Exists(DataUrlExtension::GetFullPath("tiled")));

    const Ref<Scene> title = &Scene::Active();
    Press<PopupSimple>("BTN_confirm");
    EXPECT_TRUE(WaitUntil([&] { return !title && Scene::Active().Name() == "Title"; }));
    ReceiveTables();
    Asked();
    FetchAll();
    EXPECT_THAT(Asked(), ElementsAre("tiled"));
}

TEST_F(Downloads, AFullDiskGivesTheAlertAndLosesNothing) {
    for (const std::string& file : {DataUrlExtension::GetFullPath("sound"), Cache::GetFilePath(PathOf("town"))}) {
        Launch();
        Files::MakeFolder(file + ".new");  // no file can be written in its place
        Agree();
        Begin();
        Manager().WaitDownloadAndMoveWorldMap(false);
        EXPECT_THAT(AwaitTexts<PopupSimple>(), HasSubstr("Your device is full"));
        Wait(2);
        EXPECT_EQ(Scene::Active().Name(), "Title");

        Files::RemoveFolder(file + ".new");
        Asked();
        PopupManager::Instance().Clear();
        FetchAll();
        EXPECT_THAT(Asked(), IsEmpty());
        EXPECT_TRUE(Files::Exists(file));
        Cache::RemoveFiles(PathOf("town"));
    }
}

TEST_F(Downloads, AFullDiskDuringAChangeOfScenesGivesTheAlertAboveTheLoadingScreen) {
    Files::MakeFolder(Cache::GetFilePath(PathOf("town")) + ".new");
    Agree();
    Begin();
    LoadingManager::Instance().LoadScene("WorldMap", LoadingManager::ELoadingType::DAILY_PICTURE, {}, true);
    ASSERT_THAT(AwaitTexts<PopupSimple>(), HasSubstr("Your device is full"));
    EXPECT_FALSE(PopupManager::Instance().GetPopup<PopupSimple>()->viewCamera());  // so it lies over everything
}

TEST_F(Downloads, WhatComesWithTheGameIsNotFetched) {
    Ship("AssetBundles/aos/" + PathOf("town"), BundleOf(400'000, 2));
    Ship("AssetBundles/aos/" + PathOf("fair"), "damaged");
    Ship("DataUrl/" + Crypto::Md5Hex(DataUrlExtension::GetUrl("lua")) + ".lua", TestContent("data/lua.txt"));
    const auto sounds = Manager().StartRoutine(Manager().DOWNLOAD_DATA_URL(
        AssetbundleManager::E_DATA_URL_TYPE::sound, std::make_shared<AssetbundleManager::Progress>()));
    ASSERT_TRUE(WaitUntil([&] { return !sounds; }));
    EXPECT_TRUE(Manager().CheckDataUrlAllCached());
    EXPECT_FALSE(Manager().HasToDownload_DataUrl("sound"));
    EXPECT_TRUE(Manager().HasToDownload_DataUrl("ua"));
    FetchAll();
    EXPECT_THAT(Asked(), ElementsAre("sound", "first", "fair", "tiled", "first", "fair"));
}

TEST_F(Downloads, ConsentDependsOnMarketAndSize) {
    const struct {
        const char *market, *limit;
        size_t townBytes;
        const char* shown;  // null for no popup
        bool playsFirst;
    } cases[] = {{"google,ios", "5", 2'400'000, "\n2.9 MB\n", false},
                 {"ios", "5", 400'000, nullptr, false},
                 {"ios", "1", 430'000, "the town (1.0 MB)", true}};
    OpenWindow();
    for (const auto& expected : cases) {
        Publish("town", 10, BundleOf(expected.townBytes, 2));
        Launch();
        Configure("download_agree_market", expected.market);
        Configure("download_assetbundle_limit_size", expected.limit);
        const RoutineHandle asking = Measure();
        if (expected.shown) {
            EXPECT_THAT(AwaitTexts<PopupDownloadAgree>(), HasSubstr(expected.shown));
            Picture(std::string("agree_") + expected.limit);
            EXPECT_TRUE(asking);
            Press<PopupDownloadAgree>("BTN_yes");
        }
        EXPECT_TRUE(WaitUntil([&] { return !asking; }));
        EXPECT_EQ(playsFirst, expected.playsFirst);
        EXPECT_FALSE(SimpleLoading::IsShowing());
    }
}

TEST_F(Downloads, TheBackKeyAsksBeforeItQuits) {
    OpenWindow();
    UseTexts("ko");
    Measure();
    ASSERT_TRUE(WaitUntil(IsOpen<PopupDownloadAgree>));
    Picture("agree_ko");
    for (const std::string answer : {"BTN_yes", "BTN_no"}) {
        PopupManager::Instance().OnAndroidBackButton();
        Press<PopupSimple>(answer);
        Wait(1);
        EXPECT_TRUE(IsOpen<PopupDownloadAgree>());
        EXPECT_EQ(Application::IsQuitting(), answer == "BTN_no");
    }
}

TEST_F(Downloads, AnUnknownSizeLeadsToTheNextStage) {
    server->Order(BUNDLES + std::string("town"), {Fault::STATUS, 503});
    RoutineHandle asking = Measure();
    ASSERT_TRUE(WaitUntil([&] { return !asking; }));
    EXPECT_TRUE(std::exchange(playsFirst, false));
    EXPECT_THAT(Asked(), UnorderedElementsAre("first", "town", "fair"));

    server->Order(BUNDLES + std::string("first"), {Fault::HOLD});
    Engine::waitsForAnswers = false;
    asking = Measure();
    ASSERT_TRUE(WaitUntil([&] { return !asking; }, 16)) << "the others aren't asked for";
    server->ReleaseHeld();
    Engine::waitsForAnswers = true;
    EXPECT_TRUE(playsFirst);
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup());
}

TEST_F(Downloads, AServerThatFallsSilentAmongTheQuestionsForSizesIsWaitedForOnce) {
    std::vector<std::string> others{"town", "fair"};
    for (int i = 10; i < 40; ++i) Publish(others.emplace_back("other" + std::to_string(i)), 100 + i, BundleOf(100, 5));
    Launch();
    for (const std::string& id : others) server->Order(BUNDLES + id, {Fault::HOLD});
    Engine::waitsForAnswers = false;
    const RoutineHandle asking = Measure();
    while (server->Journal().size() < 9) Frames(1, 0.001);  // the first is answered
    EXPECT_TRUE(WaitUntil([&] { return !asking; }, 16));
    EXPECT_FALSE(SimpleLoading::IsShowing());
    EXPECT_TRUE(playsFirst);
    server->ReleaseHeld();
    Engine::waitsForAnswers = true;
}

TEST_F(Downloads, WithoutTheTownTheNextStageCanBePlayed) {
    server->Order(BUNDLES + std::string("town"), {Fault::STATUS, 404});
    Agree();
    EXPECT_TRUE(playsFirst);
    playsFirst = false;
    Device::SetNetworkStatus("NOT_CONNECTED");
    const RoutineHandle asking = Measure();
    EXPECT_FALSE(asking);
    EXPECT_TRUE(playsFirst);
}

TEST_F(Downloads, OfflineTheyWaitForTheNetwork) {
    Agree();
    Asked();
    Device::SetNetworkStatus("NOT_CONNECTED");
    Begin();
    Wait(2);
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup()) << "the player is in a stage";
    Manager().WaitDownloadAndMoveWorldMap(false);
    Press<PopupNetworkUnavailable>("BTN_Confirm");
    Wait(2);
    PopupManager::Instance().Clear();  // as a scene change does
    ASSERT_TRUE(WaitUntil(IsOpen<PopupNetworkUnavailable>));
    EXPECT_THAT(Asked(), IsEmpty());
    Device::SetNetworkStatus("WIFI");
    Press<PopupNetworkUnavailable>("BTN_Confirm");
    EXPECT_TRUE(WaitUntil([&] { return isDone; }));
}

TEST_F(Downloads, APlayerWhoIsSentToTheTitleWhileHeWaitsIsNotTakenOnToTheMap) {
    Agree();
    Begin();
    Manager().WaitDownloadAndMoveWorldMap(false);
    StandInForTheMap();
    ASSERT_TRUE(Manager().IsFullScreenDownloading());
    AppManager::GoToTitle(false);
    EXPECT_FALSE(Manager().IsFullScreenDownloading());
    EXPECT_TRUE(WaitUntil([&] { return isDone; }));
    Wait(3);
    EXPECT_EQ(Scene::Active().Name(), "Title");
}

TEST_F(Downloads, SeveralRunAtOnceAndThePlayerSeesHowFarTheyAre) {
    OpenWindow();
    Statics::Instance().data_url.Clear();
    Configure("download_request_count", "2");
    Agree();
    Asked();
    for (const std::string id : {"first", "fair"}) server->Order(BUNDLES + id, {Fault::HOLD});
    Engine::waitsForAnswers = false;
    Begin();
    EXPECT_EQ(Http::OpenRequests(), 2);
    EXPECT_EQ(TextsOf(Manager()), "Downloading 0% (1/3)\n");
    while (server->Journal().size() < 6) Engine::Frame(FRAME);
    EXPECT_EQ(Http::OpenRequests(), 2);
    EXPECT_EQ(TextsOf(Manager()), "Downloading 20% (2/3)\n");
    Picture("small");

    Manager().WaitDownloadAndMoveWorldMap(true);
    Wait(0.5);
    EXPECT_THAT(TextsOf(Manager()), HasSubstr("Downloading 20% (2/3)"));
    Picture("large");
    server->ReleaseHeld();
    Engine::waitsForAnswers = true;
    EXPECT_TRUE(Reaches("Intro"));
}

TEST_F(Downloads, ScriptsNeverComeOverAnOpenLine) {
    Http::AllowPlainAddresses(true);
    ListDataFile("lua", "http://192.0.2.1/lua");
    WebRequestUnit transfer("http://192.0.2.1/lua", false, DataUrlExtension::Get(Statics::Instance().data_url, "lua"),
                            false);
    transfer.Send();
    Http::AllowPlainAddresses(false);
    EXPECT_EQ(Http::OpenRequests(), 0);
    EXPECT_TRUE(transfer.IsDone());
    EXPECT_FALSE(transfer.IsSucceed());
}

TEST_F(Downloads, ABundleByItselfIsHeldOnlyWhenItIsOne) {
    std::vector<bool> answers;
    server->Order(BUNDLES, {Fault::GARBAGE});
    for (int i = 0; i < 3; ++i) {
        Cache::Download([&](bool isHeld) { answers.push_back(isHeld); }, {}, PathOf("town"), false);
        Wait(0.2);
    }
    EXPECT_THAT(answers, ElementsAre(false, true, false));
    EXPECT_FALSE(Cache::HasCachedFile(PathOf("town")));
}

TEST_F(Downloads, TheResumableDownloadGoesOnWhereItWasCutOff) {
    const std::string town = PathOf("town"), whole = BundleOf(400'000, 2);
    const auto download = [&] {
        std::optional<bool> result;
        Cache::Download_Continue([&](bool isWritten) { result = isWritten; }, {}, town, false);
        while (!result) Frames(1);  // checkpoints take real time
        return *result;
    };
    server->Order(BUNDLES, {Fault::LOSE_REPLY});
    EXPECT_FALSE(download());
    EXPECT_FALSE(Cache::HasCachedFile(town));
    const std::string checkpoint = Files::Read(ResumableDownload::GetTempPath(town)).value();

    // The server's copy is spoilt at its start, where nobody asks again.
    Publish("town", 10, std::string(1000, 'x') + whole.substr(1000));
    Launch();
    EXPECT_TRUE(download());
    EXPECT_EQ(Files::Read(Cache::GetFilePath(town)), whole);
    EXPECT_FALSE(Files::Exists(ResumableDownload::GetTempPath(town)));

    // Halves that don't belong together are thrown away.
    Cache::RemoveFiles(town);
    Files::Write(ResumableDownload::GetTempPath(town), checkpoint);
    Publish("town", 10, BundleOf(400'000, 5));
    EXPECT_FALSE(download());
    EXPECT_FALSE(Cache::HasCachedFile(town));
    EXPECT_FALSE(Files::Exists(ResumableDownload::GetTempPath(town)));

    // A server that can only send the whole.
    Files::Write(ResumableDownload::GetTempPath(town), checkpoint);
    const LocalServer plain([&](const std::string&) {
        return Text::Format("HTTP/1.1 200 OK\r\nContent-Length: {0}\r\n\r\n", whole.size()) + whole;
    });
    QorVXP::SetCDN_URL(plain.Address(""));
    EXPECT_TRUE(download());
}

TEST_F(Downloads, ThePreloadOpensWhatTheMapShows) {
    Files::UseContentFolders({});
    for (const char* id : {"world_object", "world1_common", "baker"}) InstallBundle(id, BundleOf(10, 1));
    InstallAllDownloads();
    const std::string away = InstallBundle("sailor", BundleOf(10, 1));
    for (const std::string id : {"baker", "sailor"}) {
        (Statics::Instance().character[id] = std::make_shared<ServerStatics::Character>())->resource_id = id;
        (ServerModel::Instance().character_set[id] = std::make_shared<ServerDatas::Character>())->Visible =
            id == "baker";
    }
    Statics::Instance().character["baker"]->skeleton_data_name = "Baker";
    int calls = 0;
    Manager().LoadWorldMapData([&] { calls += 10; });
    Manager().LoadWorldMapData([&] { ++calls; });
    WaitUntil([&] { return calls > 0; });
    EXPECT_EQ(calls, 1);
    for (const char* id : {"world_object", "world1_common", "world1", "tiles", "baker"})
        EXPECT_TRUE(Cache::IsLoadedMemory(PathOf(id))) << id;
    EXPECT_FALSE(Cache::IsLoadedMemory(away));
    AllowMissing("Baker");  // the bundle that stands for it is only filling
    ExpectLog(ELog::ERROR, "Baker is Null.");

    Scene::Load("WorldMap");
    Frames(2);
    Manager().LoadWorldMapData([&] { ++calls; });
    EXPECT_EQ(calls, 2);
}

TEST_F(Downloads, AMapThatIsRefusedGivesTheAlertAndIsFetchedAgain) {
    FetchAll();
    GameObject::Destroy(WorldMapManager::Instance()->gameObject);  // the stand-in
    for (const char* id : {"world_object", "world1_common", "world1", "tiles"}) InstallBundle(id, BundleOf(10, 1));
    Manager().LoadWorldMapData([] { FAIL() << "there is no map to show"; });
    EXPECT_THAT(AwaitTexts<PopupSimple>(), HasSubstr("[tiled]"));
    ExpectLog(ELog::ERROR, "The map file is refused");
    EXPECT_FALSE(WorldMapManager::Instance());
    EXPECT_TRUE(Manager().HasToDownload_DataUrl("tiled"));
}

}  // namespace
