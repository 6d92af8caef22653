#pragma once

#include "core/GameConfig.h"
#include "events/punch/PunchMachinePanel.h"

class ParticleSystem;

// Beside the popup before a stage: how hard the next clear will hit.
class PanelPunch : public PunchMachinePanel {
public:
    void Setup(int raceId);

    void Describe(Fields& field) override;

protected:
    Plan PlanFor(int power) const override {
        static constexpr const char* ENTRANCES[] = {"in", "start1", "start2", "start3"};
        return {ENTRANCES[power], "idle" + std::to_string(power + 1)};
    }
    float NotchOffset() const override { return GameConfig::NOTCH_SCREEN_X_DELTA; }

private:
    Ref<ParticleSystem> particle;
};
