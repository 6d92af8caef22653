#pragma once

#include "stage/items/effects/SummonedBlock.h"

// The flour bag. It hops in along its row, and clears a wide circle.
class SkunkBlock : public SummonedBlock {
public:
    SkunkBlock() : SummonedBlock({"FX1_itemskunk1_", "Item_Skunk_Remove", 0.4f, 1.5f}) {}

    static float GetMovingDuration(int cell);           // seconds
    static constexpr float SETTLE_ANI_DURATION = 0.3f;  // seconds

private:
    Routine Co_Arrive(int cell) override;
};
