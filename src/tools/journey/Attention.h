#pragma once

#include <set>
#include <string>
#include <vector>

#include "engine/objects/Object.h"

class QorPopup;

// Counts what asks for the player's attention by itself at each arrival on the map, beside the story and what they have
// won. One thing at an arrival, one offer a day, and nothing before stage 5 is what a player bears.
class Attention {
public:
    void Look();          // at each action of the journey, before it
    bool Report() const;  // false when an arrival asked too much

private:
    static constexpr int FIRST_STAGE = 5;

    void EndArrival();
    void Note(const std::string& asker);
    static std::string RewardsShown();

    bool _isArriving = false;
    std::vector<std::string> _askers;  // at this arrival
    std::string _rewardsBefore;
    std::set<std::string> _seen;  // classes of its popups
    Ref<QorPopup> _popup;         // the last that was on top

    int _arrivals = 0, _calm = 0;
    std::set<std::string> _offerDays;
    std::vector<std::string> _complaints;
};
