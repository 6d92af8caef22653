#pragma once

#include "puzzle/blocks/Block.h"

class BabyBlockEffectHelper;

// A baby in its basket. It falls and can be swapped, nothing removes it, and it is collected at a cell with a sign.
class BabyBlock : public Block {
public:
    void ReInit(int index, int type) override { InitData(index, type); }
    void InitData(int index, int type) override;
    void Clear() override;

    void Remove(const RemovalRecord& source) override;  // it has arrived, but the goal needs no more
    void OnOverwrittenByOtherBlockCreation() override;
    void Animate(int animationType) override;

    void OnStartToFlyToUI() override;
    void OnArrivedAtUI() override;
    void OnSettledOnMissionUI() override;

    void Describe(Fields& field) override;

private:
    Ref<BabyBlockEffectHelper> _effectHelper;
};
