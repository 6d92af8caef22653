#pragma once

#include <functional>

#include "core/QORBehaviour.h"

class Animator;

// The beam from a remote control to its receiver. Its head shoots ahead, then its tail catches up.
class RCSenderBeamEffect : public QORBehaviour {
public:
    static constexpr float MAX_MOVING_TIME = 0.4f;  // seconds

    void Activate(int srcIndex, int dstIndex, std::function<void()> onEnd);
    void Clear();

    void Describe(Fields& field) override;

private:
    static constexpr float TIME_PER_CELL = 0.2f;
    static constexpr float EFFECT_WIDTH = 64;  // the length of its picture
    static constexpr const char* STATE_NAME = "FX1_RCSendfx_0_idle1";

    Ref<Animator> _animator;
};
