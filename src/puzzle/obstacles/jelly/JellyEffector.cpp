#include "puzzle/obstacles/jelly/JellyEffector.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/templates/Template.h"
#include "puzzle/InGameManagerHandler.h"
#include "puzzle/blocks/BlockFactory.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/jelly/JellyAttackEffect.h"
#include "puzzle/obstacles/jelly/JellyExplosionEffect.h"

// The pools

template <class Effect> void JellyEffector::Pool<Effect>::Fill(Transform& container, size_t count) {
    while (idle.size() < count) {
        const Ref<Template> plan = Template::Load(path);
        const Ref<Effect> effect = plan ? plan->Instantiate<Effect>(&container) : nullptr;
        if (!effect) return Log::Error(complaint);
        all.push_back(effect);
        PutBack(effect);
    }
}

template <class Effect> Ref<Effect> JellyEffector::Pool<Effect>::Take(Transform& container) {
    Fill(container, 1);
    if (idle.empty()) return nullptr;
    const Ref<Effect> effect = idle.back();
    idle.pop_back();
    return effect;
}

template <class Effect> void JellyEffector::Pool<Effect>::PutBack(const Ref<Effect>& effect) {
    effect->Stop();
    effect->transform->SetLocalPosition(BlockFactory::HIDE_POS);
    idle.push_back(effect);
}

template <class Effect> void JellyEffector::Pool<Effect>::Clear(bool destroys) {
    idle.clear();
    std::erase(all, nullptr);
    for (const Ref<Effect>& effect : all) {
        if (destroys) GameObject::Destroy(effect->gameObject);
        else PutBack(effect);
    }
    if (destroys) all.clear();
}

void JellyEffector::Init(Transform& container) {
    _container = &container;
    _attackEffects.Fill(container, PRELOAD_COUNT);
    _explosionEffects.Fill(container, EXPLOSION_PRELOAD_COUNT);
}

void JellyEffector::Clear() {
    const bool destroys = InGameManagerHandler::it().DestroyRequired();
    _activeEffects.clear();
    _attackEffects.Clear(destroys);
    _explosionEffects.Clear(destroys);
}

// Spreads

void JellyEffector::DisplayEffects(int source, int destination) {
    const auto onComplete = [this](const Ref<JellyAttackEffect>& effect) {
        return [self = Ref(this), effect] { self->DeactiveEffect(effect); };
    };
    const Ref<JellyAttackEffect> giver = _attackEffects.Take(*_container), taker = _attackEffects.Take(*_container);
    if (!giver || !taker) return;

    const int type = LayerManager::it().BlockLayer()->GetBlockTypeAt(source);
    giver->DisplayCreatingAnimation(source, destination, type, onComplete(giver));
    taker->DisplayMoveAnimation(source, destination, onComplete(taker));
    _activeEffects.insert(_activeEffects.end(), {giver, taker});
}

void JellyEffector::DeactiveEffect(const Ref<JellyAttackEffect>& effect) {
    _attackEffects.PutBack(effect);
    std::erase(_activeEffects, effect);
}

void JellyEffector::StopEffect(int cell) {
    for (const Ref<JellyAttackEffect>& effect : std::vector(_activeEffects))
        if (effect->Index() == cell) DeactiveEffect(effect);
}

bool JellyEffector::HasActiveEffectAt(int cell) const {
    return std::ranges::any_of(_activeEffects, [cell](const auto& effect) { return effect->Index() == cell; });
}

// Hits

void JellyEffector::DisplayExplosionEffect(int cell, int type) {
    if (type == EBlockType::JELLY_LV_2) DisplayAt(cell, "explode1");
    if (type != EBlockType::JELLY_LV_1) return;
    DisplayAt(cell, "explode2");
    DisplayExplosionParticle(cell);
}

void JellyEffector::DisplayShakeEffect(int cell, int type) {
    if (EBlockTypeUtil::IsJellyBlock(type)) DisplayAt(cell, type == EBlockType::JELLY_LV_1 ? "touch1" : "touch2");
}

void JellyEffector::DisplayAt(int cell, const std::string& label) {
    const Ref<JellyAttackEffect> effect = _attackEffects.Take(*_container);
    if (!effect) return;
    effect->transform->SetLocalPosition(Coordinate::ToBlockPosition(cell));
    effect->DisplayAnimation(label, [self = Ref(this), effect] { self->_attackEffects.PutBack(effect); });
}

void JellyEffector::DisplayExplosionParticle(int cell) {
    const Ref<JellyExplosionEffect> effect = _explosionEffects.Take(*_container);
    if (effect) effect->Show(cell, [self = Ref(this), effect] { self->_explosionEffects.PutBack(effect); });
}
