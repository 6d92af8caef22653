#pragma once

#include <vector>

#include "engine/objects/Object.h"

class BlockParticle;
class Transform;
class WoodEffect;

// Makes and keeps the effects and the splinters of breaking crates.
class WoodEffectFactory {
public:
    void Init(Transform& container);  // for a stage with crates
    void ReleasePool();

    Ref<WoodEffect> GetEffect();
    Ref<BlockParticle> GetParticle();
    void PushEffect(Ref<WoodEffect> effect);
    void PushParticle(Ref<BlockParticle> particle);

    static constexpr size_t PRELOAD_COUNT = 10;
    static constexpr const char* PREFAB_PATH_EFFECT = "Prefabs/Effects/InGame/Blocks/FX1_blockexplode1/FX1_blockwall1";
    static constexpr const char* PREFAB_PATH_PARTICLE =
        "Prefabs/Effects/InGame/Blocks/FX1_blockexplode1/FX1_blockwall1_particle";

private:
    static constexpr float CACHING_SECONDS = 0.5f;

    void Preload();
    Ref<WoodEffect> CreateEffect();
    Ref<BlockParticle> CreateParticle();

    Ref<Transform> _container;
    std::vector<Ref<WoodEffect>> _woodEffects;  // a stack
    std::vector<Ref<BlockParticle>> _woodParticles;
};
