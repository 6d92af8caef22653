#pragma once

#include <string_view>
#include <vector>

#include "core/QORBehaviour.h"

class ParticleSystem;

// The counter below the cup, where spilled milk splashes.
class CoffeeCaveBottomCollision : public QORBehaviour {
public:
    void Init(int order, std::string_view layer);  // where the splashes are drawn
    void Spill(float x);                           // milk falls there, in the world; called every frame

private:
    static constexpr int MAX_PARTICLE_CNT = 10;
    static constexpr float COOL_TIME = 0.1f;  // seconds from one splash to the next
    static constexpr float FALL_TIME = 0.4f;  // from the jug to the counter

    Routine Co_ParticleDone(Ref<ParticleSystem> particle, float x);
    void StackPush(const Ref<ParticleSystem>& particle);

    std::vector<Ref<ParticleSystem>> _stack;  // those at rest
    double _lastSplash = 0;                   // in scene time
};
