#pragma once

#include "puzzle/StagePool.h"
#include "puzzle/blocks/effects/BlockParticle.h"
#include "puzzle/obstacles/wood/WoodEffect.h"

// Makes and keeps the effects and the splinters of breaking crates.
class WoodEffectFactory {
public:
    void Init(Transform& container);  // for a stage with crates
    void ReleasePool();

    Ref<WoodEffect> GetEffect() { return _woodEffects.GetObject(); }
    Ref<BlockParticle> GetParticle() { return _woodParticles.GetObject(); }
    size_t CountFlyingParticles() const { return _woodParticles.CountInUse(); }
    void PushEffect(Ref<WoodEffect> effect) { _woodEffects.Push(effect); }
    void PushParticle(Ref<BlockParticle> particle) { _woodParticles.Push(particle); }
    void Clear();  // takes back what still plays

private:
    static constexpr size_t PRELOAD_COUNT = 10;
    static constexpr float CACHING_SECONDS = 0.5f;

    StagePool<WoodEffect> _woodEffects{"Prefabs/Effects/InGame/Blocks/FX1_blockexplode1/FX1_blockwall1"};
    StagePool<BlockParticle> _woodParticles{"Prefabs/Effects/InGame/Blocks/FX1_blockexplode1/FX1_blockwall1_particle"};
};
