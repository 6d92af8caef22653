#include <unistd.h>

#include <cstdlib>
#include <fstream>
#include <iostream>
#include <memory>
#include <random>

#include "app/StartOptions.h"
#include "core/ResourceName.h"
#include "core/logging/Terminal.h"
#include "data/model/ServerModel.h"
#include "data/statics/LocaleUrl.h"
#include "engine/DrivenDate.h"
#include "engine/Engine.h"
#include "engine/Log.h"
#include "engine/drawing/Screen.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/files/FolderLock.h"
#include "engine/files/Resources.h"
#include "engine/network/Http.h"
#include "engine/objects/Scene.h"
#include "engine/platform/Device.h"
#include "engine/platform/ParloSDK.h"
#include "engine/platform/Pictures.h"
#include "engine/platform/SystemAlert.h"
#include "engine/sound/AudioDevice.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "tools/WhatIsThis.h"
#include "tools/journey/Journey.h"
#include "tools/journey/Monkey.h"

#if !SERVICE_BUILD
#include "account/SavedPlayers.h"
#include "localserver/Database.h"
#include "localserver/GameServer.h"
#include "localserver/Refusal.h"
#include "tools/PretendAdverts.h"
#include "tools/PretendGameServices.h"
#include "tools/PretendSignIn.h"
#include "tools/PretendStore.h"
#include "tools/WrittenStages.h"
#include "tools/journey/Crawl.h"
#include "tools/journey/Patience.h"
#endif

constexpr int FRAMES_FOR_A_FAST_PICTURE = 12;
constexpr const char* WINDOW_TITLE = "Sweet Kitchen";

static std::string FolderOfAllSaves(const StartOptions& options);
static std::string FolderOfThisDevice(std::string folder, const StartOptions& options);
static int SayWhyItCannotStart(const StartOptions& options, std::string_view key, const std::string& detail = {});
static int PlayWithServer(StartOptions& options, const std::string& allSaves);

int main(int argc, char** argv) {
    Engine::KeepHeapSmall();
    // Docks and window lists show the window's class, by default the program's file name. This sets it on Wayland too.
    setenv("SDL_VIDEO_X11_WMCLASS", WINDOW_TITLE, 0);
    std::string error;
    const auto understood = StartOptions::Read({argv + 1, argv + argc}, error);
    if (!understood) {
        std::cerr << error << "\n" << StartOptions::Help();
        return 2;
    }
    StartOptions& options = StartOptions::Given() = *understood;
    if (options.help) {
        std::cout << StartOptions::Help();
        return 0;
    }

    const bool isJourney = options.automatic && options.stage.empty();
    if (!options.log && !isJourney) Terminal::ShowOnlyTroubles();

    const bool isThrowaway = options.IsThrowaway();  // the stage is forgotten once it has begun
    const std::string allSaves = FolderOfAllSaves(options);
    Files::UseSaveFolder(FolderOfThisDevice(allSaves, options));
    const FolderLock lock(Files::SaveFolder());
    // One impatient click too many: two games that play from the same files would spoil each other's progress.
    if (lock.IsTaken()) return SayWhyItCannotStart(options, "GAME_RUNS_ALREADY");
    if (options.date) DrivenDate::MoveMachineTo(*options.date);
    if (options.headless) Pictures::Use(Files::SaveFolder() + "/pictures", [] {});
    if (options.IsDriven())
        DrivenDate::Start(isThrowaway && !options.date ? DrivenDate::UsualStart() : DateTime::UtcNow());
    const int exitCode = PlayWithServer(options, allSaves);
    if (isThrowaway) Files::RemoveFolder(allSaves);
    return exitCode;
}

// The saves

static std::string FolderOfAllSaves(const StartOptions& options) {
    if (options.IsThrowaway()) return Files::TemporaryFolder() + "/throwaway-" + std::to_string(getpid());
    return options.saves.empty() ? Files::SaveFolder() : options.saves;
}

static std::string FolderOfThisDevice(std::string folder, const StartOptions& options) {
    if (!options.server.empty()) folder += "/servers/" + Crypto::Md5Hex(options.server);
    if (!options.player.empty()) folder += "/players/" + Files::SafeName(options.player);
    return folder;
}

// Playing, or saying why not

// A stage that the command line names begins without the title's steps. The side editor goes on to the title itself.
static std::string FirstScene(const StartOptions& options) {
    if (!options.scene.empty()) return options.scene;
    if (!options.stage.empty()) return "StageLauncher";
    return options.developer ? "SideEditor" : ResourceName::SCENE_TITLE;
}

// What only the local server can do for a game that plays itself.
struct Backstage {
    std::function<void(Monkey::EMishap)> spoilNextRequest;
    Outage* outage = nullptr;
    Fortnight::Books books = [](const char*) { return std::vector<std::vector<std::string>>(); };
};

static int Play(const StartOptions& options, const Backstage& backstage = {}) {
    if (!options.scene.empty() && !Template::Has("scenes/" + options.scene)) {
        std::cerr << "There is no scene " << options.scene << "\n";
        return 2;
    }
    const bool isSeen = !options.headless || options.failure.empty();  // else only books are read; that is far faster
    if (isSeen && !Screen::Open({WINDOW_TITLE, options.width, options.height, options.headless, true})) return 1;
    Screen::SetIcon("window_icon");
    if (!options.headless) AudioDevice::Open(WINDOW_TITLE);
    else Device::SetBrowser([](const std::string&) {});
    Random::Seed(options.seed.value_or(std::random_device()()));
    ServerStatics::LocaleUrl::s_locale =
        Json::Parse(Resources::Text("statics/en"));  // until the player's own are there
    Scene::Load(FirstScene(options));
    if (options.developer) WhatIsThis::Install();
    if (options.automatic && options.stage.empty()) {
        Journey& journey = Journey::Begin(options.until, options.days);
        journey.books = backstage.books;
        journey.outage = backstage.outage;
        journey.isRough = !options.failure.empty() && options.failure != "none";
        if (options.monkey) Monkey::Join(journey, options.seed.value_or(0), backstage.spoilNextRequest);
    }
    if (options.fast) Engine::showsEveryDriven = FRAMES_FOR_A_FAST_PICTURE;
    int exitCode = Engine::Run(options.frames, options.IsDriven());

    if (!options.shot.empty() && !Screen::SavePicture(options.shot)) {
        std::cerr << "Can't write " << options.shot << "\n";
        exitCode = 1;
    }
    Engine::Reset();
    ServerModel::FinishSaving();  // what the last frame has begun to write
    AudioDevice::Close();
    Screen::Close();
    return exitCode;
}

// There is no window yet. `detail` takes the place of the text's "{0}".
// English follows Korean, since the system's own window may have no letters for that.
static int SayWhyItCannotStart(const StartOptions& options, std::string_view key, const std::string& detail) {
    const auto say = [&](const char* language) {
        ServerStatics::LocaleUrl::s_locale = Json::Parse(Resources::Text(std::string("statics/") + language));
        return Text::Format(ServerStatics::LocaleUrl::GetText(key), detail);
    };
    const std::string text = Device::Language() == "ko" ? say("ko") + "\n" + say("en") : say("en");
    std::cerr << text << "\n";
    if (!options.headless) ShowSystemAlert(WINDOW_TITLE, text);
    return 1;
}

// The server

#if SERVICE_BUILD
// There is no publishing platform here, and players get no pretend accounts: they stay guests.
static int PlayWithServer(StartOptions& options, const std::string&) {
    ParloSDK::Refuse(ParloSDK::ParloAPI::LOGIN, ParloSDK::NETWORK_CONNECT_ERROR);
    return Play(options);
}
#else
constexpr const char* NOBODY = "http://127.0.0.1:1/";

static std::optional<Local::Fault> FaultFor(Outage& outage, const Local::GameServer::Visit& visit) {
    using Local::Fault;
    switch (outage.Next(visit.Calls())) {
        case Outage::EFailure::NONE: return std::nullopt;
        case Outage::EFailure::NEVER_ARRIVES: return Fault{Fault::DROP};
        case Outage::EFailure::LOST: return Fault{Fault::LOSE_REPLY};
        case Outage::EFailure::REFUSED: return Fault{Fault::ERROR, Local::Refusal::NOT_ALLOWED};
        case Outage::EFailure::SERVER_FAILS: return Fault{Fault::STATUS, 500};
    }
    return std::nullopt;
}

static void InstallServices() {
    PretendGameServices::Install();
    PretendSignIn::Install();
    PretendStore::Install();
    PretendAdverts::Install();
}

static std::optional<Local::Fault> FaultFor(BadNetwork::EFate fate) {
    using Local::Fault;
    switch (fate) {
        case BadNetwork::EFate::ANSWERED: return std::nullopt;
        case BadNetwork::EFate::BREAKS: return Fault{Fault::DROP};
        case BadNetwork::EFate::BUSY: return Fault{Fault::STATUS, 503};
        case BadNetwork::EFate::NONSENSE: return Fault{Fault::GARBAGE};
        case BadNetwork::EFate::LOST: return Fault{Fault::LOSE_REPLY};
    }
    return std::nullopt;
}

// Crawls, or plays by a script
static int RunTrial(StartOptions& options) {
    BadNetwork network;
    std::unique_ptr<Local::GameServer> server;
    const auto start = [&](const std::string& saves) {
        server.reset();
        if (saves.empty()) return;
        server = std::make_unique<Local::GameServer>(Local::GameServer::Options{
            .database = saves + "/server/world.db",
            .seed = options.seed.value_or(1),
            .isDurable = false,
            .hasPlayers = true,
            .pictures = Pictures::Folder(),
            .tables = {{"stage", WrittenStages::Rows()}, {"diru1_tube_stage", WrittenStages::Runs()}},
            .misfortune = [&network](const auto& visit) { return FaultFor(network.Meet(visit.path)); },
        });
        options.server = server->Address();
        InstallServices();
    };
    const bool isSeen = !options.shot.empty() || !options.script.empty();  // without a picture no toast appears
    if (isSeen && !Screen::Open({WINDOW_TITLE, options.width, options.height, true, true})) return 1;
    if (!options.script.empty()) {
        std::ifstream script(options.script);
        return Patience(start, network).Play(script);
    }
    return Crawl(start, options.crawl, options.way).Run();
}

// All players of one folder of saves share the local server's database. On a full disk there is no server, and the
// game goes on from its cache.
static int PlayWithServer(StartOptions& options, const std::string& allSaves) {
    Http::AllowPlainAddresses(true);
    if (options.IsTrial()) return RunTrial(options);
    InstallServices();
    if (!options.server.empty()) return Play(options);

    std::optional<Outage> outage;
    if (!options.failure.empty() && !outage.emplace(options.failure).IsReadable()) {
        std::cerr << "--fail doesn't understand " << options.failure << "\n";
        return 2;
    }

    const std::string database = allSaves + "/server/world.db";
    const bool isRepeatable = options.IsThrowaway() || outage;  // two starts with one seed would draw the same keys
    std::unique_ptr<Local::GameServer> server;
    try {
        server = std::make_unique<Local::GameServer>(Local::GameServer::Options{
            .database = database,
            .seed = options.seed && isRepeatable ? *options.seed : std::random_device()(),
            .isDurable = !options.IsThrowaway(),
            .hasPlayers = HasSavedPlayers(allSaves),
            .pictures = Pictures::Folder(),
            .tables = {{"stage", WrittenStages::Rows()}, {"diru1_tube_stage", WrittenStages::Runs()}},
            .misfortune = [&outage](const auto& visit) { return outage ? FaultFor(*outage, visit) : std::nullopt; },
        });
    } catch (const Local::Database::DiskIsFull& error) {
        Log::Warning(error.what());
        options.server = NOBODY;
        Device::SetNetworkStatus("NOT_CONNECTED");
        return Play(options);
    } catch (const Local::Database::OfNewerGame&) {
        return SayWhyItCannotStart(options, "GAME_IS_OLDER_THAN_ITS_TOWN");
    } catch (const Local::Database::Unreadable& error) {
        return SayWhyItCannotStart(options, "GAME_LOST_ITS_TOWN", error.what());
    } catch (const std::exception& error) {
        return SayWhyItCannotStart(options, "GAME_CANNOT_START", error.what());
    }
    options.server = server->Address();
    Device::SetNetworkStatus("WIFI");
    const auto spoilNextRequest = [&server](Monkey::EMishap mishap) {
        using Local::Fault;
        static const Fault FAULTS[] = {
            {Fault::DROP}, {Fault::GARBAGE}, {Fault::STATUS, 503}, {Fault::LOSE_REPLY}, {Fault::HANG_UP}};
        server->Order("", FAULTS[int(mishap)]);
    };
    const auto books = [&](const char* query) { return Local::Database(database, false).Run(query); };
    return Play(options, {spoilNextRequest, outage ? &*outage : nullptr, books});
}
#endif
