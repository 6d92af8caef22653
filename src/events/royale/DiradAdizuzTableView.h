#pragma once

#include "events/shared/races/RaceTableView.h"

// The player's team in the lantern show, from the second place on.
class DiradAdizuzTableView : public RaceTableView {
public:
    DiradAdizuzTableView()
        : RaceTableView({.firstRank = 2,
                         .secondsAPlace = 0.3,
                         .longest = 1.5,
                         .pause = 0,
                         .rowsToLeaders = 3,
                         .liftToLeaders = 0.25,
                         .soundsToLeaders = true}) {}
};
