#include "puzzle/obstacles/wood/WoodEffector.h"

#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/blocks/effects/ParticleStagger.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/obstacles/wood/WoodEffectFactory.h"

static WoodEffectFactory& WoodEffects() { return InGameObjectPoolManager::it().WoodEffectFactory(); }

void WoodEffector::Init(Transform& container) {
    _container = &container;
    _displayingEffect.assign(size_t(BoardSize::cells), nullptr);
}

void WoodEffector::Clear() {
    _displayingEffect.clear();
    WoodEffects().Clear();
}

// Parcels and honey ask for it too. They have shown by themselves how they lose a level, and no boards fly off them.
void WoodEffector::Display(int cell, int oldType, int newType) {
    if (size_t(cell) >= _displayingEffect.size() || !EBlockTypeUtil::IsWoodBlock(oldType)) return;
    DisplayEffect(cell, oldType, newType);
    DisplayParticle(cell);
}

void WoodEffector::DisplayEffect(int cell, int oldType, int newType) {
    Ref<WoodEffect>& effect = _displayingEffect[size_t(cell)];
    if (!effect) effect = WoodEffects().GetEffect();
    if (!effect) return;
    effect->Display(cell, oldType, newType, [self = Ref(this), cell, effect] {
        if (self) self->_displayingEffect[size_t(cell)] = nullptr;
        WoodEffects().PushEffect(effect);
    });
}

void WoodEffector::DisplayParticle(int cell) {
    if (!ParticleStagger::ParticleDisplayable(WoodEffects().CountFlyingParticles())) return;
    const Ref<BlockParticle> particle = WoodEffects().GetParticle();
    if (!particle) return;
    particle->transform->SetParent(_container.Get(), Transform::EKeep::LOCAL);
    particle->transform->SetLocalPosition(Coordinate::ToBlockPosition(cell));
    particle->Play([particle] { WoodEffects().PushParticle(particle); });
}
