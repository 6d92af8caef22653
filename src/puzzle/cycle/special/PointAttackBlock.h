#pragma once

#include "puzzle/cycle/special/SpecialBlock.h"

// The gauge block of an event. It releases small attackers, which fly to targets of their own.
class PointAttackBlock : public SpecialBlock {
public:
    void InitData(int index, int type) override;
    void Clear() override;
    void Remove(const RemovalRecord& source) override;
    const std::string& GetLabel(int animationType) const override;

    void Describe(Fields& field) override;

private:
    Routine Co_Remove();
    void CreateChildAttackers();

    Ref<Transform> _root;
    int _eventType = -1;  // the event that runs
};
