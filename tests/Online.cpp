/*
 * Runs a local server beside the headless game and keeps the two in step. The game finds the
 * server through StartOptions, so each restart hands over the new address. Tables that a test
 * serves are collected in serverOptions and take effect by such a restart, while the database
 * stays. What the game asked for is read back from the server's journal.
 */
#include "Online.h"

#include "app/StartOptions.h"
#include "engine/DrivenDate.h"
#include "engine/Time.h"
#include "engine/files/Files.h"
#include "engine/platform/Device.h"
#include "engine/values/Json.h"
#include "tools/WrittenStages.h"

// The base class has chosen this test's temporary folder before serverOptions is set, so the
// database lies inside it.
Online::Online() : serverOptions{.database = Files::TemporaryFolder() + "/server/world.db", .keepsJournal = true} {
    RestartServer();
    Device::SetNetworkStatus("WIFI");
}

Online::~Online() {
    Engine::Reset();  // the game ends before its server
    Engine::waitsForAnswers = true;
    StartOptions::Given().server.clear();
    Device::SetNetworkStatus(std::nullopt);
}

void Online::Order(const std::string& path, const Fault& fault) {
    // Frames must stop waiting here, since a held answer only comes when the test itself releases
    // it.
    if (fault.kind == Fault::HOLD) Engine::waitsForAnswers = false;
    gameServer->Order(path, fault);
}

void Online::ReleaseHeld() {
    gameServer->ReleaseHeld();
    Engine::waitsForAnswers = true;
}

void Online::Later(TimeSpan span) {
    DrivenDate::Advance(span);
    Time::real += span.TotalSeconds();
}

std::vector<std::string> Online::Paths() const {
    std::vector<std::string> paths;
    for (const auto& visit : gameServer->Journal()) paths.push_back(visit.path);
    return paths;
}

OrderedMap<std::string, std::string> Online::LastArguments(const std::string& path) const {
    OrderedMap<std::string, std::string> arguments;
    for (const auto& visit : gameServer->Journal())
        if (visit.path == path) arguments = visit.arguments;
    return arguments;
}

void Online::RestartServer() {
    // The old server goes before its successor is made, or both would exist for a moment on the
    // same database.
    gameServer.reset();
    gameServer = std::make_unique<Local::GameServer>(serverOptions);
    StartOptions::Given().server = gameServer->Address();
}

void Online::ServeTable(const std::string& table, const std::string& rows) {
    serverOptions.tables.Set(table, rows);
    RestartServer();
}

std::string Online::SettingsWith(const OrderedMap<std::string, std::string>& own) const {
    // Settings served before are the base, so calls add up. Rows a=1, b=2 with b=3 as own give
    // a=1, b=3: the old row is left out, so b doesn't stand there twice.
    const std::string* served = serverOptions.tables.Find("systems");
    const Json rows = Json::Parse(served ? *served : *Files::ReadContent("tables/systems.json"));
    Json settings = Json::Array();
    for (const Json row : rows.Items())
        if (!own.Has(row["key"].AsText())) settings.Add(row);
    for (const auto& [key, value] : own) settings.Add(Json::Object().Set("key", key).Set("value", value));
    return settings.WriteCompact();
}

void Online::ServeRounds(const std::vector<int>& eventIds, int days, int rounds) {
    constexpr int FIRST = 7, IDS = 1000;
    Json rows = Json::Array();
    for (const int event : eventIds)
        for (int after = 0; after < rounds; ++after) {
            // For event 5 with 7 days and 2 rounds, row 5 has subevent 7 and ends at 23:59:59 on
            // the seventh day; row 1005 has subevent 8 and begins one second later.
            const DateTime begins = DateTime::UtcNow().Date().AddDays(days * after);
            Json row = Json::Object().Set("id", event + IDS * after).Set("event_id", event).Set("enabled", 1);
            row.Set("subevent_id", FIRST + after).Set("timer_type", 1).Set("start_date", begins.ToText());
            row.Set("end_date", begins.AddDays(days).AddSeconds(-1).ToText()).Set("max_version", "999.0.0");
            row.Set("market", "google").Set("inc_country", "all").Set("checker", "true").Set("start", "00:00");
            rows.Add(row.Set("week_days", "0,1,2,3,4,5,6").Set("ui_out", "00:00").Set("end", "00:00"));
        }
    ServeTable("permanent_event", rows.WriteCompact());
}

void Online::ServeWrittenStages(bool withTutorials) {
    const Json rows = Json::Parse(WrittenStages::Rows());
    for (Json row : rows.Items())
        if (!withTutorials) row.Remove("tutorial_data");
    // Set directly, as ServeTable below restarts the server once for both tables.
    serverOptions.tables.Set("diru1_tube_stage", WrittenStages::Runs());
    ServeTable("stage", rows.WriteCompact());
}
