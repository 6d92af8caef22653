#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/values/DateTime.h"
#include "tools/journey/Errands.h"

// A journey that lasts for days. The player comes twice a day for a few stages, since hearts allow no more, and takes
// part in whatever the calendar brings. At noon they start the game anew, and in the evening it is still open. After
// DAYS_WITH_FEASTS days they also come for a day of each feast and each event's world, on its date in the year. At the
// end there is a line for each event: when it ran and was seen, the player's places, and what it has paid.
class Fortnight {
public:
    explicit Fortnight(int days);

    bool IsOver() const;
    void Look();  // at each action; notes what is new on the screen

    Errands errands;
    bool HasPlayedEnough() const { return _stagesLeft <= 0; }
    void NoteStage() { --_stagesLeft; }
    void RestUntilNextVisit();  // lets the clock run on for a while; at the next visit there are stages to play again

    // Answers a query with rows of the game server's database, which knows what was really paid.
    using Books = std::function<std::vector<std::vector<std::string>>(const char* query)>;

    // False when an event of the calendar never showed, or a reward wasn't paid exactly once.
    bool Report(const Books& books) const;

private:
    static constexpr int DAYS_WITH_FEASTS = 16;

    struct Event {
        std::set<int> ran, seen;         // days
        std::map<int, DateTime> rounds;  // by their numbers: when they end
    };

    void TravelToNextFeast();

    std::map<int, Event> _events;
    std::set<int> _visits;             // days on which the player came
    DateTime _end;                     // of the days in a row
    std::vector<DateTime> _feasts;     // days still to come, the nearest first
    int _stagesLeft;                   // at this visit
    std::vector<std::string> _popups;  // that have opened at this visit
    std::string _popup;                // on top at the last look
};
