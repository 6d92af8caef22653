#include "puzzle/blocks/effects/SpecialEventBlockEffector.h"

#include <utility>

#include "puzzle/InGameManagerHandler.h"
#include "puzzle/blocks/Block.h"
#include "puzzle/blocks/BlockFactory.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/blocks/StandInFigure.h"
#include "puzzle/blocks/effects/BlockParticleAdvanced.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"

void SpecialEventBlockEffector::Init(Ref<Transform> container) {
    _container = container;
    Refill(_idleV, EBlockType::SPECIAL_TACO_V, PREFAB_PATH_TACO_V_IDLE);
    Refill(_idleH, EBlockType::SPECIAL_TACO_H, PREFAB_PATH_TACO_H_IDLE);
    Refill(_explosions, EBlockType::SPECIAL_TACO_V, PREFAB_PATH_TACO_EXPLOSION);
}

SpecialEventBlockEffector::Pool& SpecialEventBlockEffector::IdlePool(int type) {
    return type == EBlockType::SPECIAL_TACO_H ? _idleH : _idleV;
}

void SpecialEventBlockEffector::Refill(Pool& pool, int type, const char* path) {
    _isPooling = true;
    std::erase(pool, nullptr);
    while (int(pool.size()) < PRELOAD_COUNT) {
        const auto particle = StandInFigure::LoadOrMake(path, "BlockParticleAdvanced")
                                  ->Instantiate<BlockParticleAdvanced>(_container.Get());
        particle->SetType(type);
        particle->gameObject->SetActive(false);
        Park(*particle);
        pool.push_back(particle);
    }
}

void SpecialEventBlockEffector::Park(BlockParticleAdvanced& particle) {
    particle.transform->SetLocalPosition(BlockFactory::HIDE_POS);
}

Ref<BlockParticleAdvanced> SpecialEventBlockEffector::Take(Pool& pool, int type, const char* path) {
    Refill(pool, type, path);
    const auto particle = pool.back();
    pool.pop_back();
    return particle;
}

Ref<BlockParticleAdvanced> SpecialEventBlockEffector::DisplayIdleAt(Block& specialBlock, int type) {
    const bool isHorizontal = type == EBlockType::SPECIAL_TACO_H;
    const auto particle = Take(IdlePool(type), type, isHorizontal ? PREFAB_PATH_TACO_H_IDLE : PREFAB_PATH_TACO_V_IDLE);
    particle->transform->SetParent(specialBlock.transform, Transform::EKeep::LOCAL);
    particle->transform->SetLocalPosition({0, 0, -1});
    particle->PlayLoop();
    return particle;
}

void SpecialEventBlockEffector::PushIdleEffect(Ref<BlockParticleAdvanced> particle) {
    if (!particle) return;
    particle->transform->SetParent(_container.Get(), Transform::EKeep::LOCAL);
    Park(*particle);
    IdlePool(particle->Type()).push_back(particle);
}

void SpecialEventBlockEffector::DisplayExplosionAt(int index, int /*type*/) {
    const auto particle = Take(_explosions, EBlockType::SPECIAL_TACO_V, PREFAB_PATH_TACO_EXPLOSION);
    particle->transform->SetParent(LayerManager::it().EffectLayer()->transform, Transform::EKeep::LOCAL);
    particle->transform->SetLocalPosition(Coordinate::ToBlockPosition(index));
    particle->Play([self = Ref(this), particle] {
        if (!self || !self->_isPooling || !particle) return;
        self->Park(*particle);
        self->_explosions.push_back(particle);
    });
}

void SpecialEventBlockEffector::Clear() {
    if (!InGameManagerHandler::it().DestroyRequired()) return;
    _isPooling = false;
    for (Pool* pool : {&_idleV, &_idleH, &_explosions})
        for (const auto& particle : std::exchange(*pool, {}))
            if (particle) GameObject::Destroy(particle->gameObject);
}
