#include "puzzle/obstacles/wood/WoodEffectFactory.h"

#include <algorithm>
#include <utility>

#include "engine/templates/Template.h"
#include "puzzle/InGameManagerHandler.h"
#include "puzzle/StagePool.h"
#include "puzzle/blocks/BlockFactory.h"
#include "puzzle/blocks/effects/BlockParticle.h"
#include "puzzle/obstacles/wood/WoodEffect.h"

template <class T> static void KeepOrDestroy(std::vector<Ref<T>>& pool, const Ref<T>& object, Transform* container) {
    if (!object) return;
    if (InGameManagerHandler::it().DestroyRequired()) return GameObject::Destroy(object->gameObject);

    object->Clear();
    object->transform->SetParent(container, Transform::EKeep::LOCAL);
    object->transform->SetLocalPosition(BlockFactory::HIDE_POS);
    if (std::ranges::find(pool, object) == pool.end()) pool.push_back(object);
}

void WoodEffectFactory::Init(Transform& container) {
    _container = &container;
    Preload();
}

void WoodEffectFactory::Preload() {
    std::erase(_woodEffects, nullptr);
    std::erase(_woodParticles, nullptr);
    while (_woodEffects.size() < PRELOAD_COUNT) _woodEffects.push_back(CreateEffect());
    while (_woodParticles.size() < PRELOAD_COUNT) _woodParticles.push_back(CreateParticle());

    const Ref<WoodEffect> shown = GetEffect();
    shown->DisplayForCaching();
    shown->Invoke(CACHING_SECONDS, [this, shown] { PushEffect(shown); });
}

Ref<WoodEffect> WoodEffectFactory::CreateEffect() {
    const auto effect = Template::LoadFor<WoodEffect>(PREFAB_PATH_EFFECT)->Instantiate<WoodEffect>(_container.Get());
    effect->Clear();
    return effect;
}

Ref<BlockParticle> WoodEffectFactory::CreateParticle() {
    const auto particle =
        Template::LoadFor<BlockParticle>(PREFAB_PATH_PARTICLE)->Instantiate<BlockParticle>(_container.Get());
    particle->transform->SetLocalPosition(BlockFactory::HIDE_POS);
    return particle;
}

Ref<WoodEffect> WoodEffectFactory::GetEffect() {
    const Ref<WoodEffect> effect = TakeLiving(_woodEffects);
    return effect ? effect : CreateEffect();
}

Ref<BlockParticle> WoodEffectFactory::GetParticle() {
    const Ref<BlockParticle> particle = TakeLiving(_woodParticles);
    return particle ? particle : CreateParticle();
}

void WoodEffectFactory::PushEffect(Ref<WoodEffect> effect) { KeepOrDestroy(_woodEffects, effect, _container.Get()); }

void WoodEffectFactory::PushParticle(Ref<BlockParticle> particle) {
    KeepOrDestroy(_woodParticles, particle, _container.Get());
}

void WoodEffectFactory::ReleasePool() {
    while (const auto effect = TakeLiving(_woodEffects)) GameObject::Destroy(effect->gameObject);
    while (const auto particle = TakeLiving(_woodParticles)) GameObject::Destroy(particle->gameObject);
}
