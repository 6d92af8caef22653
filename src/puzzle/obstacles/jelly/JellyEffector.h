#pragma once

#include <string>
#include <vector>

#include "engine/objects/Object.h"

class JellyAttackEffect;
class JellyExplosionEffect;
class Transform;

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

    // Effects of one template. The idle ones wait off the screen.
    template <class Effect> struct Pool {
        const char* path;
        const char* complaint;  // when the template is missing
        std::vector<Ref<Effect>> all = {}, idle = {};

        void Fill(Transform& container, size_t count);
        Ref<Effect> Take(Transform& container);
        void PutBack(const Ref<Effect>& effect);
        void Clear(bool destroys);
    };

    void DeactiveEffect(const Ref<JellyAttackEffect>& effect);
    void DisplayAt(int cell, const std::string& label);
    void DisplayExplosionParticle(int cell);

    Ref<Transform> _container;
    Pool<JellyAttackEffect> _attackEffects{EFFECT_PATH, "JellyEffect path is wrong"};
    Pool<JellyExplosionEffect> _explosionEffects{EXPLOSION_EFFECT_PATH, "JellyExplosionEffect path is wrong"};
    std::vector<Ref<JellyAttackEffect>> _activeEffects;  // of spreads, one for a cell at most
};
