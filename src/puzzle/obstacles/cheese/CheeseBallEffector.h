#pragma once

#include <string_view>

#include "puzzle/StagePool.h"
#include "puzzle/obstacles/cheese/CheeseBallEffect.h"

// Shows how cheese balls and their machines burst, and keeps these effects for the next time.
class CheeseBallEffector {
public:
    void Init();
    void Clear();

    // On a machine. It has one effect at a time.
    void DisplayGetAttackedEffect(Transform& parent) { DisplayAt(parent, "explode1"); }
    void DisplayExplosionEffect(Transform& parent, int machineType);

    void DisplayParticle(int cell);  // some are left out while many play

private:
    static constexpr size_t PRELOAD_COUNT = 5;
    static constexpr float EFFECT_DEPTH = -430;

    void DisplayAt(Transform& parent, std::string_view label);

    // Each is a child of its machine.
    StagePool<CheeseBallEffect> _effectPool{"Prefabs/Effects/InGame/MissionObjects/CheeseBallObject/CheeseBallEffect"};
    StagePool<CheeseBallParticle> _particles{
        "Prefabs/Effects/InGame/MissionObjects/CheeseBallObject/CheeseBallParticle"};
};
