#pragma once

#include "puzzle/cycle/special/SpecialBlock.h"

// What a team's burrito race brings onto the board. What it hits is the event's to say (InGameBurritoController).
class BurritoBlock : public SpecialBlock {
public:
    void InitData(int index, int type) override;
    void Clear() override;
    void Remove(const RemovalRecord& source) override;
    void Animate(int animationType) override;

private:
    Routine Co_AnimateIdle();
    void StopIdling() { StopRoutine("Co_AnimateIdle"); }
};
