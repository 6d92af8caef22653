/*
 * Serves the effects of event blocks from three pools, two for the idle sparkles and one for the
 * bursts. A sparkle loops below its block until the caller gives it back through PushIdleEffect,
 * while a burst goes back to its pool by itself when it has played.
 */
#include "puzzle/blocks/effects/SpecialEventBlockEffector.h"

#include "puzzle/blocks/Block.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"

void SpecialEventBlockEffector::Init(Transform& container) {
    for (StagePool<BlockParticleAdvanced>* pool : {&_idleV, &_idleH, &_explosions}) {
        pool->Init(container);
        pool->Preload(PRELOAD_COUNT);
    }
}

void SpecialEventBlockEffector::Clear() {
    for (StagePool<BlockParticleAdvanced>* pool : {&_idleV, &_idleH, &_explosions}) pool->Clear();
}

StagePool<BlockParticleAdvanced>& SpecialEventBlockEffector::IdlePool(int type) {
    // Every type but SPECIAL_TACO_H gets the V sparkle.
    return type == EBlockType::SPECIAL_TACO_H ? _idleH : _idleV;
}

Ref<BlockParticleAdvanced> SpecialEventBlockEffector::DisplayIdleAt(Block& specialBlock, int type) {
    const Ref<BlockParticleAdvanced> particle = IdlePool(type).GetObject();
    if (!particle) return nullptr;
    // PushIdleEffect chooses the pool by this type, so without it the particle could end up in the
    // wrong one.
    particle->SetType(type);
    particle->transform->SetParent(specialBlock.transform, Transform::EKeep::LOCAL);
    particle->transform->SetLocalPosition({0, 0, -1});
    particle->PlayLoop();
    return particle;
}

void SpecialEventBlockEffector::PushIdleEffect(Ref<BlockParticleAdvanced> particle) {
    if (particle) IdlePool(particle->Type()).Push(particle);
}

void SpecialEventBlockEffector::DisplayExplosionAt(int index, int /*type*/) {
    const Ref<BlockParticleAdvanced> particle = _explosions.GetObject();
    if (!particle) return;
    // The burst hangs on the effect layer and not on the block, so it doesn't depend on the block
    // staying there.
    particle->transform->SetParent(LayerManager::it().EffectLayer()->transform, Transform::EKeep::LOCAL);
    particle->transform->SetLocalPosition(Coordinate::ToBlockPosition(index));
    particle->Play(WhileThere(*this, [this, particle] { _explosions.Push(particle); }));
}
