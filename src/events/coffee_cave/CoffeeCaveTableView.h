#pragma once

#include "events/shared/races/RaceTableView.h"

class TouchArea;

// The whole group of the coffee race.
class CoffeeCaveTableView : public RaceTableView {
public:
    CoffeeCaveTableView() : RaceTableView({.secondsAUnit = 0.005, .shortest = 0.4, .longest = 1.2, .rowsAbove = 3}) {}

    void FixScroll() override;  // also keeps the player's hands off
    void UnfixScroll() override;
    void Describe(Fields& field) override;

private:
    Ref<TouchArea> _scroll_collider;
};
