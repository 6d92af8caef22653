#pragma once

#include "puzzle/cycle/special/SpecialBlock.h"

// What a pizza drone brings. It bursts into four slices, which fly to targets of their own.
class PizzaBlock : public SpecialBlock {
public:
    void InitData(int index, int type) override;
    void Clear() override;
    void Remove(const RemovalRecord& source) override;
    const std::string& GetLabel(int animationType) const override;

private:
    Routine Co_Remove();
    void CreateChildAttackers();
};
