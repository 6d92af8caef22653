#include "puzzle/obstacles/cheese/CheeseBallEffector.h"

#include <algorithm>
#include <utility>

#include "core/RandomUtil.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/effects/BlockEffector.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"

void CheeseBallEffector::Init() {
    const auto fill = [](auto& pool) {
        pool.Init(*LayerManager::it().BlockLayer()->Effector()->transform);
        pool.Preload(PRELOAD_COUNT);
    };
    fill(_effectPool);
    fill(_particles);
}

void CheeseBallEffector::Clear() {
    for (const auto& effect : std::exchange(_activeEffects, {})) _effectPool.Push(effect);
    for (const auto& particle : std::exchange(_activeParticles, {})) _particles.Push(particle);
    if (!InGameManagerHandler::it().DestroyRequired()) return;
    _effectPool.ReleasePool();
    _particles.ReleasePool();
}

void CheeseBallEffector::DisplayExplosionEffect(Transform& parent, int machineType) {
    if (machineType == EBlockType::CHEESE_BALL_MACHINE_LV_1) DisplayAt(parent, "explode2");
    if (machineType == EBlockType::CHEESE_BALL_MACHINE_LV_2) DisplayAt(parent, "explode3");
}

void CheeseBallEffector::DisplayAt(Transform& parent, std::string_view label) {
    Ref<CheeseBallEffect> effect = parent.gameObject->GetComponentInChildren<CheeseBallEffect>(true);
    if (!effect) {
        effect = _effectPool.GetObject();
        if (!effect) return;
        _activeEffects.push_back(effect);
    }
    effect->transform->SetParent(&parent, Transform::EKeep::LOCAL);
    effect->transform->SetLocalPosition({0, 0, EFFECT_DEPTH});
    effect->DisplayAnimation(label, [this, effect] {
        std::erase(_activeEffects, effect);
        _effectPool.Push(effect);
    });
}

bool CheeseBallEffector::ParticleDisplayable() const {
    if (_activeParticles.size() <= 4) return true;
    return _activeParticles.size() <= 7 ? Random::Int(0, 10) < 8 : RandomUtil::GetRandomTrueFalse();
}

void CheeseBallEffector::DisplayParticle(int cell) {
    const Ref<CheeseBallParticle> particle = ParticleDisplayable() ? _particles.GetObject() : nullptr;
    if (!particle) return;
    particle->transform->SetLocalPosition(Coordinate::ToBlockPosition(cell));
    _activeParticles.push_back(particle);
    particle->Play([this, particle] {
        std::erase(_activeParticles, particle);
        _particles.Push(particle);
    });
}
