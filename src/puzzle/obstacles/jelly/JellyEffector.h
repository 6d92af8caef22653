#pragma once

#include <string>
#include <vector>

#include "puzzle/StagePool.h"
#include "puzzle/obstacles/jelly/JellyAttackEffect.h"
#include "puzzle/obstacles/jelly/JellyExplosionEffect.h"

// Shows how jelly spreads, shakes and bursts, with effects that it keeps for the next time. The two cells of a spread
// are not stable while it plays.
class JellyEffector : public Object {
public:
    void Init(Transform& container);
    void Clear();  // takes all effects back, and destroys them when the stage's objects go

    void DisplayEffects(int source, int destination);
    void StopEffect(int cell);
    bool HasActiveEffectAt(int cell) const;
    bool HasDisplayingEffects() const { return !_activeEffects.empty(); }

    void DisplayExplosionEffect(int cell, int type);  // the type before the hit
    void DisplayShakeEffect(int cell, int type);

private:
    static constexpr size_t PRELOAD_COUNT = 4, EXPLOSION_PRELOAD_COUNT = 5;
    static constexpr const char* EFFECT_PATH = "Prefabs/Effects/InGame/MissionObjects/JellyObject/JellyAttackEffect";
    static constexpr const char* EXPLOSION_EFFECT_PATH =
        "Prefabs/Effects/InGame/MissionObjects/JellyObject/JellyExplosionEffect";

    void DeactiveEffect(const Ref<JellyAttackEffect>& effect);
    void DisplayAt(int cell, const std::string& label);
    void DisplayExplosionParticle(int cell);

    StagePool<JellyAttackEffect> _attackEffects{EFFECT_PATH};
    StagePool<JellyExplosionEffect> _explosionEffects{EXPLOSION_EFFECT_PATH};
    std::vector<Ref<JellyAttackEffect>> _activeEffects;  // of spreads, one for a cell at most
};
