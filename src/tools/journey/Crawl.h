#pragma once

#include <deque>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/Log.h"
#include "engine/values/Random.h"
#include "tools/journey/Standing.h"
#include "tools/journey/Trial.h"

// Somebody who tries everything: presses every control of each screen that can be reached from one save, the nearest
// screens first, once, twice quickly, and together with others, and goes back from each by every way. What a player
// would call a fault is a line on the terminal, with the steps that lead to it (Trial.h).
class Crawl {
public:
    static constexpr int FAULT = 7;  // exit code

    // `part` "2/4" is every fourth control of the first screen from the second on, with all that follows it. `way`
    // leads from the map to that first screen: "Buttons/BTN_stage > (lose)". Without a part the crawl only goes there,
    // and tells what it passes.
    Crawl(Trial::StartServer startServer, const std::string& part, const std::string& way);

    int Run();

private:
    static constexpr int MOST_DEPTH = 4, MOST_FACES = 5;  // presses from the first screen; looks of one place

    using Way = std::vector<std::string>;
    struct Outcome {
        std::string place, face;
        std::string goods;  // that the player got or gave
        bool quits = false;
    };
    struct Screen {
        Way way;
        int depth;
    };

    int GoAndTell();

    bool Start();                // to the first screen, anew
    bool Reach(const Way& way);  // from there
    static bool Go(const Way& way);
    bool Return(const Way& way, const std::string& face);  // as a player would, or else anew
    bool Take(const Way& way, Outcome& outcome);           // its last step; false when that can't be taken

    void Explore(const Screen& screen);
    void PressOne(const Screen& screen, const std::string& face, const Trial::Control& control);
    void PressTwice(const Way& way, const std::string& face, const Outcome& once);
    void PressPairs(const Way& way, const std::string& face, std::vector<Trial::Control> controls);
    void GoBack(const Way& way);
    void LeaveByTouch(const Way& way);

    void Check(const Way& way, bool isSettled);
    void CheckTexts(const Way& way);
    void Blame(const std::string& what, const Way& way, const std::string& detail);

    Trial::StartServer _startServer;
    int _part = 0, _parts = 1;
    Way _first;
    std::string _firstPlace;
    RandomSource _random;
    std::vector<Log::Line> _log;
    std::deque<Screen> _waiting;
    std::set<std::string> _faces, _pressed, _faults;
    std::map<std::string, int> _places;  // how many of their faces were seen
    int _starts = 0, _presses = 0;
};
