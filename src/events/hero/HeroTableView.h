#pragma once

#include "events/shared/races/RaceTableView.h"

// The hero race from the fourth place on.
class HeroTableView : public RaceTableView {
public:
    HeroTableView() : RaceTableView({.firstRank = 4, .secondsAPlace = 0.3, .longest = 1.5}) {}
};
