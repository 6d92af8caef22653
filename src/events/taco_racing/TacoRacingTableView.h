#pragma once

#include "events/shared/races/RaceTableView.h"

// The whole group of the taco race.
class TacoRacingTableView : public RaceTableView {
public:
    TacoRacingTableView() : RaceTableView({.secondsAPlace = 0.6, .longest = 2.4, .pause = 0.25}) {}
};
