#pragma once

#include "stage/items/effects/SummonedBlock.h"

// The rolling pins. They fly in along a curve, above their shadow, and clear their row and their column.
class ZudavuBlock : public SummonedBlock {
public:
    ZudavuBlock() : SummonedBlock({"FX1_itemzudavu1_", "Item_Zudavu_Remove", 0.1f, 1.2f}) {}

    void InitData(int index, int type) override;
    void Describe(Fields& field) override;

    static constexpr float MOVING_TIME = 0.6f;  // seconds

private:
    Routine Co_Arrive(int cell) override;

    Ref<::BlockAnimator> _shadow;
};
