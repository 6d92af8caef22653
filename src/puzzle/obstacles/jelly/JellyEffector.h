#pragma once

// Shows how jelly jumps, shakes and bursts.
// Not built: jelly
class JellyEffector {
public:
    void Init() {}
    void Clear() {}

    void DisplayEffects(int /*from*/, int /*to*/) {}
    void StopEffect(int /*cell*/) {}
    void DisplayExplosionEffect(int /*cell*/, int /*type*/) {}
    void DisplayShakeEffect(int /*cell*/, int /*type*/) {}
    bool HasActiveEffectAt(int /*cell*/) const { return false; }
    bool HasDisplayingEffects() const { return false; }
};
