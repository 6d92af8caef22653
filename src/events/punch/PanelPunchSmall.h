#pragma once

#include "core/GameConfig.h"
#include "events/punch/PunchMachinePanel.h"

// Beside the popup of a lost stage: the machine is about to lose power.
class PanelPunchSmall : public PunchMachinePanel {
protected:
    Plan PlanFor(int power) const override { return {"", power == 0 ? "idle1" : "failed" + std::to_string(power)}; }
    float NotchOffset() const override { return -GameConfig::NOTCH_SCREEN_X_DELTA; }
};
