#pragma once

#include "events/shared/races/RaceTableView.h"

// The player's group in the tube race.
class EveryoneTubeTableView : public RaceTableView {
public:
    EveryoneTubeTableView()
        : RaceTableView({.secondsAUnit = 0.005, .shortest = 0.3, .longest = 1.6, .pause = 0, .rowsAbove = 2}) {}
};
