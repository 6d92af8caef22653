#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/values/DateTime.h"
#include "tools/journey/Sight.h"

// What the calendar brings while a journey lasts for days. Each banner and bookmark is visited once a day, and at the
// end there is a line for each event: on how many days it ran and was seen, and what it has paid.
//
// The player comes twice a day for a few stages, since hearts allow no more.
class Fortnight {
public:
    explicit Fortnight(int days);

    bool IsOver() const;
    void Look();  // at each action

    bool HasPlayedEnough() const { return _stagesLeft <= 0; }
    void NoteStage() { --_stagesLeft; }
    bool MayClaimIn(const std::string& popup) { return ++_claims[popup] <= CLAIMS; }
    void RestUntilNextVisit();  // lets the clock run on for a while; at the next visit there are stages to play again

    // A banner or a bookmark that nobody has touched today.
    std::optional<Vector2> FindInvitation(const std::vector<Sight::Control>& buttons);

    // False when an event of the calendar never showed, or a contest didn't pay exactly once for each of its rounds.
    bool Report() const;

private:
    static constexpr int STAGES_A_VISIT = 6;
    static constexpr int CLAIMS = 4;  // presses in one popup, a visit

    struct Event {
        std::set<int> ran, seen;    // days
        std::set<int> roundsTaken;  // in which the player has scored
        int rewards = 0;
    };

    std::map<int, Event> _events;
    std::set<std::string> _visited;  // on this day
    std::map<std::string, int> _claims;
    DateTime _end;
    int _day = 0, _stagesLeft = STAGES_A_VISIT;
    std::string _popup;
    int _lastEvent = 0;  // whose popup was open last
    bool _isResting = false;
};
