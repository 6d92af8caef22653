#pragma once

#include "puzzle/blocks/Block.h"

// A jar of candy, at first in a bag that only a blast tears off. When the jar breaks, it blasts its four neighbours.
class CandyBlock : public Block {
public:
    void ReInit(int index, int type) override;
    void InitData(int index, int type) override;
    void Clear() override;

    bool IsRemovableNow(const RemovalRecord& /*source*/) const override { return !IsGettingAttack(); }
    void GetAttacked(const RemovalRecord& source) override;
    void Remove(const RemovalRecord& source) override;

    void Animate(int animationType) override;
    void AnimateTension(int direction) override;

private:
    static constexpr float DELAY_FOR_GETTING_ATTACK = 0.24f;  // seconds in which further hits are lost
    static constexpr float DELAY_FOR_EXPLOSION_1 = 0.9f;      // until it rests without its bag
    static constexpr float DELAY_FOR_EXPLOSION_2 = 1.167f;    // from breaking to the pool
    static constexpr float DELAY_FOR_BLAST = 0.1f;

    void SetImage();
    Routine Co_GetAttacked();
    Routine Co_Idle();
    Routine Co_Blast();

    bool _isAnimatingExplosion = false;
    RoutineHandle _idleRoutine;
};
