#include "puzzle/obstacles/wood/WoodEffector.h"

#include <utility>

#include "core/RandomUtil.h"
#include "engine/values/Random.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/effects/BlockParticle.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/obstacles/wood/WoodEffect.h"
#include "puzzle/obstacles/wood/WoodEffectFactory.h"

static WoodEffectFactory& WoodEffects() { return InGameObjectPoolManager::it().WoodEffectFactory(); }

void WoodEffector::Init(Transform& container) {
    _container = &container;
    _displayingEffect.assign(size_t(BoardSize::cells), nullptr);
}

void WoodEffector::Clear() {
    for (const auto& effect : std::exchange(_displayingEffect, {})) WoodEffects().PushEffect(effect);
    for (const auto& particle : std::exchange(_activeParticles, {})) WoodEffects().PushParticle(particle);
}

void WoodEffector::Display(int cell, int oldType, int newType) {
    if (size_t(cell) >= _displayingEffect.size()) return;

    DisplayEffect(cell, oldType, newType);
    if (ParticleDisplayable()) DisplayParticle(cell);
}

void WoodEffector::DisplayEffect(int cell, int oldType, int newType) {
    Ref<WoodEffect>& effect = _displayingEffect[size_t(cell)];
    if (!effect) effect = WoodEffects().GetEffect();

    effect->Display(cell, oldType, newType, [self = Ref(this), cell, effect] {
        if (self) self->_displayingEffect[size_t(cell)] = nullptr;
        WoodEffects().PushEffect(effect);
    });
}

void WoodEffector::DisplayParticle(int cell) {
    const Ref<BlockParticle> particle = WoodEffects().GetParticle();
    particle->transform->SetParent(_container.Get(), Transform::EKeep::LOCAL);
    particle->transform->SetLocalPosition(Coordinate::ToBlockPosition(cell));
    _activeParticles.push_back(particle);

    particle->Play([self = Ref(this), particle] {
        if (self) std::erase(self->_activeParticles, particle);
        WoodEffects().PushParticle(particle);
    });
}

bool WoodEffector::ParticleDisplayable() const {
    constexpr size_t SEVERAL = 5, MANY = 8;
    if (_activeParticles.size() < SEVERAL) return true;
    return _activeParticles.size() < MANY ? Random::Int(0, 10) < 8 : RandomUtil::GetRandomTrueFalse();
}
