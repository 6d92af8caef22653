#pragma once

#include "puzzle/cycle/special/IDelayedRemovable.h"
#include "puzzle/cycle/special/SpecialBlock.h"

// The pumpkin of an event, which goes off twice: when it is hit, and by itself a little later. Nothing can remove it in
// between, and the board waits for it.
class DoubleBombBlock : public SpecialBlock, public IDelayedRemovable {
public:
    void Clear() override;
    void GetAttacked(const RemovalRecord& source) override;  // the first explosion
    void Remove(const RemovalRecord& source) override;       // the second explosion
    bool IsRemovableNow(const RemovalRecord& source) const override;
    bool IsStable() const override;
    const std::string& GetLabel(int animationType) const override;
    void KeepRemoving() override;

private:
    Routine Co_WaitAndRemoveSelf(bool waitRequired);
    void RemoveSelf();

    bool _gotAttackAndSliding = false;  // true between the two explosions
};
