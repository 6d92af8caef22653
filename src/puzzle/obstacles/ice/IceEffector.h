#pragma once

class Transform;

// Shows how ice breaks, and the shine that runs over it now and then.
class IceEffector {
public:
    void Init(Transform& /*container*/) {}
    void Clear() {}
    void Display(int /*cell*/, int /*oldType*/, int /*newType*/) {}
    void DisplayIdleFlowEffect() {}
};
