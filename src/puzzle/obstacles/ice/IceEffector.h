#pragma once

#include <vector>

#include "engine/objects/Component.h"

class IceEffect;

// Shows how ice breaks, and the shine that runs over it now and then. Routines run on the effects, which outlive it.
class IceEffector : public Object {
public:
    void Init(Transform& container) { _container = &container; }
    void Clear();

    void Display(int cell, int oldType, int newType);  // floors: a level less, or -1 for none
    void DisplayIdleFlowEffect();                      // from the upper left to the lower right

    static constexpr float IDLE_EFFECT_DELAY = 0.2f;  // seconds from one diagonal to the next

private:
    static Routine Co_Display(Ref<IceEffector> effector, Ref<IceEffect> effect);
    static Routine Co_DisplayIdle(Ref<IceEffector> effector, Ref<IceEffect> effect, int cell, float delay);
    void FadeBlockAfterDelay(int cell, float delay);
    static void PushBack(const Ref<IceEffector>& effector, const Ref<IceEffect>& effect);

    Ref<Transform> _container;
    std::vector<Ref<IceEffect>> _activeEffects;
};
