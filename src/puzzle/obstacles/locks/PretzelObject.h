#pragma once

#include "core/QORBehaviour.h"

class BlockAnimator;
class BlockParticle;

// A pretzel that holds the block of its cell. A whole one takes two hits, a damaged one takes one.
class PretzelObject : public QORBehaviour {
public:
    void Init(int cell, int type);
    void Draw();
    void Clear();

    int Index() const { return _index; }
    void SetIndex(int cell) { _index = cell; }
    int Type() const { return _type; }  // EObstacleType

    bool GetAttacked();  // true when it breaks
    void Remove();       // breaks, and then goes back to its pool

    void Describe(Fields& field) override;

    static constexpr const char* LABEL_IDLE_1 = "FX1_Pretzel_0_idle1";        // whole
    static constexpr const char* LABEL_IDLE_2 = "FX1_Pretzel_0_idle2";        // damaged
    static constexpr const char* LABEL_EXPLODE_1 = "FX1_Pretzel_0_explode1";  // from whole to damaged
    static constexpr const char* LABEL_EXPLODE_2 = "FX1_Pretzel_0_explode2";  // breaks

private:
    static constexpr float EXPLODE_SECONDS = 1;

    void DisplayParticleEffect();
    Routine Co_Idle2();
    Routine Co_Remove();

    Ref<BlockAnimator> _animator;
    Ref<BlockParticle> _particle1, _particle2;  // of the first hit, and of the last
    int _index = -1;
    int _type = 0;
    RoutineHandle _idle2Routine;
};
