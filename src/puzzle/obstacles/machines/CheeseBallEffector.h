#pragma once

class Transform;

// Shows how cheese balls and their machines burst.
// Not built: cheese balls
class CheeseBallEffector {
public:
    void Init() {}
    void Clear() {}
    void DisplayGetAttackedEffect(Transform& /*parent*/) {}
    void DisplayExplosionEffect(Transform& /*parent*/, int /*machineType*/) {}
    void DisplayParticle(int /*cell*/) {}
};
