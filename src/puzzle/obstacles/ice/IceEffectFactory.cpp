/*
 * Fills the pool, then plays one effect out of sight and returns it.
 */
#include "puzzle/obstacles/ice/IceEffectFactory.h"

void IceEffectFactory::Init(Transform& container) {
    _iceEffects.Init(container);
    _iceEffects.Preload(PRELOAD_COUNT);
    if (const Ref<IceEffect> shown = GetEffect()) shown->DisplayForCaching([this, shown] { PushEffect(shown); });
}
