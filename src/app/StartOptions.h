#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/values/DateTime.h"

// What the command line asks for. A new option is a field here and a row of the table in the source file.
struct StartOptions {
    bool help = false;
    int width = 1136, height = 640;
    std::string scene;       // empty: the game's first one
    std::string stage;       // starts with this stage, such as STAGE_7
    bool automatic = false;  // the stage, or without one the whole game, plays itself
    int until = 1000000;     // the stage at which a game that plays itself from the title ends
    int days = 0;            // 0: no end by the calendar
    int stages = 5;          // that it plays at each visit of those days
    std::string errands;     // beside the usual ones (tools/journey/Errands.h)
    std::string failure;     // which of its requests fails (tools/journey/Outage.h)
    std::string crawl, way;  // presses all controls instead (tools/journey/Crawl.h)
    std::string script;      // plays by it instead, and tells how long players wait (tools/journey/Patience.h)
    bool monkey = false;     // and random gestures and mishaps get in its way
    bool log = false;        // the terminal shows every line of the log, not only troubles
    bool developer = false;  // stages show the developers' buttons
    std::optional<std::uint64_t> seed;  // none: another game each time
    int frames = 0;                     // 0: until the game ends
    bool headless = false;
    bool fast = false;             // in a window, with the clock of a headless game
    std::string shot;              // picture of the last frame
    std::optional<DateTime> date;  // UTC; the game begins then, and its server too. A day alone means its noon
    std::string player;            // another device on this machine, with a save folder of its own
    std::string saves;             // in the place of the usual save folder
    // The game server's address, ending in "/"; its files are below "content". It overrides the built-in and the stored
    // addresses, and is never stored or logged. The local server's is put here when it has started.
    std::string server;

    bool IsDriven() const { return headless || fast; }  // by a clock of its own
    bool IsTrial() const { return !crawl.empty() || !way.empty() || !script.empty(); }
    // A stage that the command line names is always a new player's, and so is a game that plays itself or has a driven
    // clock, unless it is given a folder. A trial only copies from there. Such a start leaves everybody's progress
    // alone, and nothing of its own is kept.
    bool IsThrowaway() const { return !stage.empty() || IsTrial() || (saves.empty() && (IsDriven() || automatic)); }

    static StartOptions& Given();  // to this run

    // None, with the reason in `error`, when the arguments can't be understood. Builds that go to players know only
    // what is meant for them.
    static std::optional<StartOptions> Read(const std::vector<std::string>& arguments, std::string& error);
    static std::string Help();
    static bool isForPlayers;
};
