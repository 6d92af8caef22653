#include "puzzle/obstacles/ice/IceEffectFactory.h"

#include <utility>

#include "engine/templates/Template.h"
#include "puzzle/InGameManagerHandler.h"
#include "puzzle/StagePool.h"
#include "puzzle/obstacles/ice/IceEffect.h"

void IceEffectFactory::Init(Transform& container) {
    _container = &container;
    Preload();
}

void IceEffectFactory::Preload() {
    std::erase(_iceEffects, nullptr);
    while (_iceEffects.size() < PRELOAD_COUNT) {
        const Ref<IceEffect> effect = CreateEffect();
        if (!effect) return;
        _iceEffects.push_back(effect);
    }
    const Ref<IceEffect> shown = GetEffect();
    shown->DisplayForCaching([this, shown] { PushEffect(shown); });
}

Ref<IceEffect> IceEffectFactory::CreateEffect() {
    const Ref<Template> plan = Template::Load(PREFAB_PATH);
    const Ref<GameObject> object = plan ? plan->Instantiate(_container.Get()) : nullptr;
    const Ref<IceEffect> effect = object ? object->GetComponent<IceEffect>() : nullptr;
    if (effect) effect->Clear();
    return effect;
}

Ref<IceEffect> IceEffectFactory::GetEffect() {
    const Ref<IceEffect> effect = TakeLiving(_iceEffects);
    return effect ? effect : CreateEffect();
}

void IceEffectFactory::PushEffect(Ref<IceEffect> effect) {
    if (!effect) return;
    if (InGameManagerHandler::it().DestroyRequired()) return GameObject::Destroy(effect->gameObject);
    effect->Clear();
    effect->transform->SetParent(_container.Get(), Transform::EKeep::LOCAL);
    _iceEffects.push_back(effect);
}

void IceEffectFactory::ReleasePool() {
    for (const Ref<IceEffect>& effect : std::exchange(_iceEffects, {}))
        if (effect) GameObject::Destroy(effect->gameObject);
}
