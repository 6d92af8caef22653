#pragma once

#include "stage/display/InGameTopBar.h"

// The player's cash. It counts up within half a second, however much comes in.
class InGameTopCashUI : public InGameTopBar {
public:
    InGameTopCashUI() : InGameTopBar(180, 140) {}

protected:
    void Awake() override;
    int Owned() const override;
    Routine Co_CountUp(int from, int to) override;

private:
    static constexpr float COUNT_UP_TIME = 0.5f;
};
