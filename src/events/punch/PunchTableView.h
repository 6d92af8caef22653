#pragma once

#include "events/shared/races/RaceTableView.h"

// The Punch race from the fourth place on.
class PunchTableView : public RaceTableView {
public:
    PunchTableView() : RaceTableView({.firstRank = 4, .secondsAPlace = 0.3, .longest = 1.5}) {}
};
