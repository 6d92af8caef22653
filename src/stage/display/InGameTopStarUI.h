#pragma once

#include "stage/display/InGameTopBar.h"

// The player's stars. There are few, so it counts them one by one.
class InGameTopStarUI : public InGameTopBar {
public:
    InGameTopStarUI() : InGameTopBar(0, 100) {}

protected:
    int Owned() const override;
    Routine Co_CountUp(int from, int to) override;
};
