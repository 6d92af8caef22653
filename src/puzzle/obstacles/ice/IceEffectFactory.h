#pragma once

#include "puzzle/StagePool.h"
#include "puzzle/obstacles/ice/IceEffect.h"

// Makes and keeps the pieces of broken ice.
class IceEffectFactory {
public:
    void Init(Transform& container);  // for a stage with ice
    void ReleasePool() { _iceEffects.ReleasePool(); }

    Ref<IceEffect> GetEffect() { return _iceEffects.GetObject(); }
    void PushEffect(Ref<IceEffect> effect) { _iceEffects.Push(effect); }
    void Clear() { _iceEffects.Clear(); }  // takes back what still plays

private:
    static constexpr size_t PRELOAD_COUNT = 10;

    StagePool<IceEffect> _iceEffects{"Prefabs/Effects/InGame/Blocks/FX1_blockexplode1/FX1_blockwall2_ice"};
};
