#pragma once

class Transform;

// Makes and keeps the pieces of broken ice.
class IceEffectFactory {
public:
    void Init(Transform& /*container*/) {}
    void ReleasePool() {}
};
