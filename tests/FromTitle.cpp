/*
 * Starts the whole game for a test, and spares repeated first starts by keeping the players they
 * produce. HavePlayed derives a folder from all that shapes such a player. If the folder is
 * missing, KeepPlayer plays the start on a separate server and puts files and database there;
 * TakePlayer then brings them into the test's own save folder and database. Save folder, server
 * address and clock belong to the whole process, so KeepPlayer has to put them back.
 */
#include "FromTitle.h"

#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>

#include "app/LoadingManager.h"
#include "app/StartOptions.h"
#include "assets/AssetbundleManager.h"
#include "core/ResourceName.h"
#include "data/model/ServerModel.h"
#include "data/statics/LocaleUrl.h"
#include "engine/DrivenDate.h"
#include "engine/Engine.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/interface/Label.h"
#include "engine/objects/GameObject.h"
#include "engine/objects/Scene.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "localserver/Database.h"
#include "server/Server.h"

static constexpr std::uint64_t LARGE = 10'000;                                         // bytes
static constexpr std::string_view TABLES_OF_EVENTS[] = {"events", "permanent_event"};  // empty at the kept first start

FromTitle::FromTitle() : _earlierLocale(std::getenv("LC_ALL") ? std::getenv("LC_ALL") : "") {
    UseDeviceLanguage("en_US");
    ServeWrittenStages();
}

FromTitle::~FromTitle() {
    ServerModel::FinishSaving();
    setenv("LC_ALL", _earlierLocale.c_str(), 1);
}

void FromTitle::UseDeviceLanguage(const std::string& locale) { setenv("LC_ALL", (locale + ".UTF-8").c_str(), 1); }

void FromTitle::Launch() {
    // What is still being saved must be written before the reset, since the next start reads its
    // progress from the files.
    ServerModel::FinishSaving();
    Engine::Reset();
    ServerStatics::LocaleUrl::s_locale = Json();
    Scene::Load(ResourceName::SCENE_TITLE);
    Frames(1);
}

void FromTitle::StartGame() {
    Launch();
    ASSERT_TRUE(ComesThrough()) << "The title stays at \"" << TitleStatus() << "\"";
}

void FromTitle::StartInLobby(int nextStage) {
    HavePlayed(nextStage);
    StartGame();
    ASSERT_EQ(Scene::Active().Name(), ResourceName::SCENE_WORLDMAP);
}

void FromTitle::HavePlayed(int nextStage, const std::string& mission) {
    if (!IsUnused()) return PlayFirstStart(nextStage, mission);
    const char* shared = std::getenv("SHARED_BY_TESTS");  // tools/run_tests has a folder for all processes
    std::string start = Text::Format("{0} {1} {2} {3} {4}", nextStage, mission, DateTime::UtcNow().ToText(),
                                     std::getenv("LC_ALL"), DateTime::Now().ToText());
    // Tests share a player only if this whole text is equal, so another date, language or table
    // leads to another folder. The tables of events may differ, because KeepPlayer serves them
    // empty.
    for (const auto& [table, rows] : serverOptions.tables)
        if (!std::ranges::count(TABLES_OF_EVENTS, table)) start += table + rows;
    const std::string folder = (shared ? shared : testing::TempDir()) + std::string("/player-") + Crypto::Md5Hex(start);
    if (!Files::FolderExists(folder)) KeepPlayer(folder, nextStage, mission);
    if (!Files::FolderExists(folder)) return PlayFirstStart(nextStage, mission);  // the test has failed before
    TakePlayer(folder);
}

bool FromTitle::IsUnused() {
    // Both sides have to be unused, or the kept player would be mixed with one who is there
    // already.
    return Files::List(Files::SaveFolder()).empty() &&
           !Local::Database(serverOptions.database, false).First("SELECT 1 FROM players WHERE device != ''");
}

// The next start uploads the progress, as it does that of a player who was offline.
void FromTitle::PlayFirstStart(int nextStage, const std::string& mission) {
    StartGame();
    Server::Instance().stage_info_set({}, nextStage, 1, false, false);
    if (!mission.empty()) Server::Instance().mission_set({}, mission, Json::Object().Set("count", 1), false);
}

// On a server of its own, since the test's may serve other tables already, or is ordered to fail.
void FromTitle::KeepPlayer(const std::string& folder, int nextStage, const std::string& mission) {
    const std::string own = folder + "." + std::to_string(getpid());  // other processes may be at it too
    const std::string save = Files::SaveFolder(), address = StartOptions::Given().server;
    const DateTime begin = DateTime::UtcNow();
    Files::UseSaveFolder(own + "/save");
    auto options = serverOptions;
    options.database = own + "/server/world.db";
    for (const std::string_view table : TABLES_OF_EVENTS) options.tables.Set(table, "[]");
    {
        // The server lives only in this block. The game must have its address before the play
        // begins, and the engine is reset before the server ends.
        const Local::GameServer server(options);
        StartOptions::Given().server = server.Address();
        PlayFirstStart(nextStage, mission);
        auto& downloads = AssetbundleManager::Instance();
        // The kept folder is to hold all downloads, so they must have finished before their record
        // is saved.
        EXPECT_TRUE(WaitUntil([&] { return !downloads.IsDownloading(); }));
        EXPECT_TRUE(downloads.SaveCachDataToLocal(true));
        downloads.StartRoutine(downloads.Co_CopyFromStreamingAssets());  // finds them whole
        Wait(1);
        ServerModel::FinishSaving();
        Engine::Reset();
    }
    // From here the test's own state returns: its folder, its server, and the time at which the
    // play began, so that the play takes no time from the test's point of view.
    Files::UseSaveFolder(save);
    StartOptions::Given().server = address;
    DrivenDate::Start(begin);
    Random::Seed(1);
    // The folder gets its final name only when all has succeeded, because HavePlayed takes its
    // mere existence as a sign that the player is complete.
    if (!HasFailure()) Files::Move(own, folder);
}

void FromTitle::TakePlayer(const std::string& folder) {
    // Another path than before, since the game remembers what it has read from the old one.
    const std::string save = Files::SaveFolder() + "/played";
    Files::UseSaveFolder(save);
    for (const std::string& name : Files::List(folder + "/save")) {
        const std::string from = folder + "/save/" + name, to = save + "/" + name;
        // The game replaces its large files, and never writes into them.
        if (Files::Size(from) >= LARGE) std::filesystem::create_hard_link(from, to);
        else ASSERT_TRUE(Files::Copy(from, to));
    }

    Local::Database database(serverOptions.database, false);
    database.Run("ATTACH ? AS kept", {folder + "/server/world.db"});
    for (const auto& row : database.Run("SELECT name FROM kept.sqlite_master WHERE type = 'table'"))
        database.RunAll(("INSERT OR REPLACE INTO main." + row[0] + " SELECT * FROM kept." + row[0]).c_str());
    Later(TimeSpan::FromMinutes(1));
}

bool FromTitle::ComesThrough() {
    return WaitUntil(
        [] { return Scene::Active().Name() != ResourceName::SCENE_TITLE && !LoadingManager::Instance().IsShowing(); },
        60);
}

bool FromTitle::Reaches(const std::string& scene, double longestSeconds) {
    return WaitUntil([&] { return Scene::Active().Name() == scene && !LoadingManager::Instance().IsShowing(); },
                     longestSeconds);
}

std::string FromTitle::TitleStatus() {
    const auto status = GameObject::Find("Status");
    return status ? status->GetComponent<Label>()->GetText() : "";
}
