#pragma once

#include <vector>

#include "stage/display/clear/ClearReward.h"
#include "stage/display/clear/InGameClearCharacter.h"

// Tobble throws coins about, and shows what the clear has earned in each live event.
class InGameClearTobble : public InGameClearCharacter {
public:
    void Init() override;
    void Clear() override;
    void DisplayDisappear(float tweenTime) override;
    void ShowSubRewards(const std::vector<ClearReward>& rewards);

    void Describe(Fields& field) override;

protected:
    void OnArrived() override;

private:
    static constexpr float BILL_PARTICLE_APEAR_TIME = 0.3f;
    static constexpr float DRESSED_SHIFT = -70;

    Routine Co_ThrowBills();
    RoutineHandle _throwing;

    Ref<GameObject> _billParticle;
    bool _isDressed = false;  // for an event; then he has no hand free
};
