#pragma once

#include <memory>
#include <string>
#include <vector>

#include "Headless.h"
#include "engine/values/DateTime.h"
#include "localserver/GameServer.h"

// A game without a screen, and a running local server with a new database. Its address is handed over as main does it,
// and both sides read the date of the test's clock. WireClient.h has further players.
//
//   Order("offline/hb/log", {Fault::LOSE_REPLY});
//   Order("init", {Fault::STATUS, 503});
//   Later(TimeSpan::FromDays(1));
//   EXPECT_THAT(Paths(), ElementsAre("init", "batch"));
class Online : public Headless {
protected:
    using Fault = Local::Fault;

    Online();
    ~Online() override;

    // For the next request to a call's path, to the downloads that begin so ("content/locale/"), or, with "", to any.
    // From a HOLD until ReleaseHeld, frames don't wait for answers.
    void Order(const std::string& path, const Fault& fault);
    void ReleaseHeld();

    static void Later(TimeSpan span);  // as if the device had slept: the clocks move, and no frame runs

    std::vector<std::string> Paths() const;  // of all requests since the server started
    OrderedMap<std::string, std::string> LastArguments(const std::string& path) const;

    // These start the server anew, on the same database and with a new address. The stage table is only there when a
    // test asks for it, since packing the stages takes a while after each build.
    void RestartServer();
    void ServeTable(const std::string& table, const std::string& rows);  // a JSON array, in the place of the content's
    // The rows of "systems" with these settings, for ServeTable. All others stay as they are.
    std::string SettingsWith(const OrderedMap<std::string, std::string>& own) const;
    // Round 7 of each of these live events, from this midnight (UTC) on. No other event runs. Further rounds follow it
    // without a pause.
    void ServeRounds(const std::vector<int>& eventIds, int days, int rounds = 1);
    void ServeWrittenStages(bool withTutorials = false);

    Local::GameServer::Options serverOptions;
    std::unique_ptr<Local::GameServer> gameServer;
};
