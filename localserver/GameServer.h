#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/values/OrderedMap.h"
#include "localserver/Fault.h"

namespace Local {

// Stands in for the game server and the content network, over HTTP on this machine, for as long as it lives. It has a
// thread of its own and takes its time from DateTime::UtcNow. docs/server.md tells the whole story.
//
//   Local::GameServer server({.database = folder + "/world.db"});
//   StartOptions::Given().server = server.Address();
class GameServer {
public:
    struct Visit {
        std::string path;
        OrderedMap<std::string, std::string> arguments;

        std::vector<std::string> Calls() const;  // those of a batch, or the path
    };
    struct Options {
        std::string database;     // the file's path; servers that run at the same time may share it
        std::uint64_t seed = 1;   // of user ids and draws
        bool isDurable = false;   // whether commits survive a power cut
        bool hasPlayers = false;  // somebody has played with it, so that it can't be empty
        bool keepsJournal = false;
        std::string pictures = {};                         // the folder for what players share; without one they can't
        OrderedMap<std::string, std::string> tables = {};  // JSON arrays of rows, in the place of the build's
        // Asked for a fault at each request, on the server's thread. Those that are ordered below go ahead.
        std::function<std::optional<Fault>(const Visit&)> misfortune = {};
    };

    // Throws, naming the file, when the database or the content can't be used.
    explicit GameServer(const Options& options);
    ~GameServer();

    // "http://127.0.0.1:PORT/SECRET/", new at each start. Calls go there, downloads to "content" below it. The secret
    // keeps out web pages and other users of the machine: never log or store it.
    const std::string& Address() const;

    // For tests. A path is a call's ("offline/hb/log"), the beginning of a download's ("content/locale/"), or empty for
    // any. Each order holds for one request, and they are used in turn.
    void Order(std::string path, Fault fault);
    void ReleaseHeld();

    std::vector<Visit> Journal() const;  // every readable request so far, also those that met a fault

private:
    class Running;
    std::unique_ptr<Running> _running;
};

}  // namespace Local
