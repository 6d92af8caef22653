#include "puzzle/obstacles/cross/CrossBlockManager.h"

#include "puzzle/blocks/Block.h"
#include "puzzle/obstacles/cross/CrossBlockDeliverer.h"

void CrossBlockManager::Init() { _targetFinder = std::make_unique<CrossBlockTargetFinder>(); }

void CrossBlockManager::Clear() {
    _targetFinder = nullptr;
    _activeObjects.clear();
}

void CrossBlockManager::Add(Ref<Block> /*target*/, float /*addX*/, float /*addY*/) {}

CrossBlockTargetInfo CrossBlockManager::GetNewTarget(const CrossBlockDeliverer& deliverer) {
    return _targetFinder->GetAttackTarget(deliverer.HasPaint());
}

bool CrossBlockManager::IsAttackableIndex(int index) const {
    return _targetFinder && _targetFinder->IsAttackableTarget(index);
}

void CrossBlockManager::AddActiveObject(CrossBlockDeliverer& deliverer) { _activeObjects.push_back(&deliverer); }
void CrossBlockManager::RemoveActiveObject(CrossBlockDeliverer& deliverer) { std::erase(_activeObjects, &deliverer); }
