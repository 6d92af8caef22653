/*
 * Takes effects from two pools, places them and returns each when it reports its end. A machine's
 * effect becomes its child and follows it, while particles are placed at the position of a cell.
 * An empty hand from a pool means no effect, and play goes on.
 */
#include "puzzle/obstacles/cheese/CheeseBallEffector.h"

#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/effects/BlockEffector.h"
#include "puzzle/blocks/effects/ParticleStagger.h"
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
    _effectPool.Clear();
    _particles.Clear();
}

void CheeseBallEffector::DisplayExplosionEffect(Transform& parent, int machineType) {
    // The level at the moment of breaking picks the animation; for other types nothing is shown.
    if (machineType == EBlockType::CHEESE_BALL_MACHINE_LV_1) DisplayAt(parent, "explode2");
    if (machineType == EBlockType::CHEESE_BALL_MACHINE_LV_2) DisplayAt(parent, "explode3");
}

void CheeseBallEffector::DisplayAt(Transform& parent, std::string_view label) {
    // If the tub breaks while its lid is still coming off, the effect already on it switches to
    // the new label, so two don't overlap.
    Ref<CheeseBallEffect> effect = parent.gameObject->GetComponentInChildren<CheeseBallEffect>(true);
    if (!effect) effect = _effectPool.GetObject();
    if (!effect) return;
    effect->transform->SetParent(&parent, Transform::EKeep::LOCAL);
    effect->transform->SetLocalPosition({0, 0, EFFECT_DEPTH});
    effect->DisplayAnimation(label, [this, effect] { _effectPool.Push(effect); });
}

void CheeseBallEffector::DisplayParticle(int cell) {
    if (!ParticleStagger::ParticleDisplayable(_particles.CountInUse())) return;
    const Ref<CheeseBallParticle> particle = _particles.GetObject();
    if (!particle) return;
    particle->transform->SetLocalPosition(Coordinate::ToBlockPosition(cell));
    particle->Play([this, particle] { _particles.Push(particle); });
}
