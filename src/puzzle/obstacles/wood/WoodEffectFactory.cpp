#include "puzzle/obstacles/wood/WoodEffectFactory.h"

void WoodEffectFactory::Init(Transform& container) {
    _woodEffects.Init(container);
    _woodParticles.Init(container);
    _woodEffects.Preload(PRELOAD_COUNT);
    _woodParticles.Preload(PRELOAD_COUNT);
    const Ref<WoodEffect> shown = GetEffect();
    if (!shown) return;
    shown->DisplayForCaching();
    shown->Invoke(CACHING_SECONDS, [this, shown] { PushEffect(shown); });
}

void WoodEffectFactory::Clear() {
    _woodEffects.Clear();
    _woodParticles.Clear();
}

void WoodEffectFactory::ReleasePool() {
    _woodEffects.ReleasePool();
    _woodParticles.ReleasePool();
}
