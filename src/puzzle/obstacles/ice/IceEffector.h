#pragma once

#include "engine/objects/Component.h"

class IceEffect;

// Shows how ice breaks, and the shine that runs over it now and then. Each effect goes back to its pool by itself.
class IceEffector {
public:
    void Init(Transform& container) { _container = &container; }
    void Clear();  // takes back what still plays

    void Display(int cell, int oldType, int newType);  // floors: a level less, or -1 for none
    void DisplayIdleFlowEffect();                      // from the upper left to the lower right

    static constexpr float IDLE_EFFECT_DELAY = 0.2f;  // seconds from one diagonal to the next

private:
    static Routine Co_PushAfter(Ref<IceEffect> effect, float seconds);
    static Routine Co_DisplayIdle(Ref<IceEffect> effect, Ref<Transform> container, int cell, float delay);

    Ref<Transform> _container;
};
