#pragma once

#include <vector>

#include "engine/objects/Object.h"

class IceEffect;
class Transform;

// Makes and keeps the pieces of broken ice.
class IceEffectFactory {
public:
    void Init(Transform& container);  // for a stage with ice
    void ReleasePool();

    Ref<IceEffect> GetEffect();
    void PushEffect(Ref<IceEffect> effect);

    static constexpr int PRELOAD_COUNT = 10;
    static constexpr const char* PREFAB_PATH = "Prefabs/Effects/InGame/Blocks/FX1_blockexplode1/FX1_blockwall2_ice";

private:
    void Preload();
    Ref<IceEffect> CreateEffect();

    Ref<Transform> _container;
    std::vector<Ref<IceEffect>> _iceEffects;  // a stack
};
