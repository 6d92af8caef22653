/*
 * Keeps idle carriers so that a flight needn't create one each time. GetObject hands out a kept
 * one or makes a new one, and PushObject clears it, hides it under the container and keeps it.
 * Init has to come first, as it sets the container.
 */
#include "puzzle/obstacles/cross/CrossBlockDelivererFactory.h"

#include <algorithm>
#include <utility>

#include "puzzle/InGameManagerHandler.h"
#include "puzzle/StagePool.h"
#include "puzzle/blocks/BlockFactory.h"
#include "puzzle/obstacles/cross/CrossBlockDeliverer.h"

void CrossBlockDelivererFactory::Init(Ref<Transform> container) {
    _container = container;
    // An empty pool gets 7 carriers, at the counts 0 to 6, and one that holds 2 already gets 5.
    for (size_t count = _pool.size(); count <= PRELOAD_COUNT; ++count) PushObject(CreateObject());
}

Ref<CrossBlockDeliverer> CrossBlockDelivererFactory::CreateObject() {
    return GameObject::Create("CrossBlockDeliverer", _container.Get())->AddComponent<CrossBlockDeliverer>();
}

Ref<CrossBlockDeliverer> CrossBlockDelivererFactory::GetObject() {
    const Ref<CrossBlockDeliverer> deliverer = TakeLiving(_pool);
    return deliverer ? deliverer : CreateObject();
}

void CrossBlockDelivererFactory::PushObject(Ref<CrossBlockDeliverer> deliverer) {
    if (!deliverer) return;
    if (InGameManagerHandler::it().DestroyRequired()) return GameObject::Destroy(deliverer->gameObject);
    deliverer->Clear();
    deliverer->transform->SetParent(_container.Get(), Transform::EKeep::LOCAL);
    deliverer->transform->SetLocalPosition(BlockFactory::HIDE_POS);
    // One that is pushed twice is kept once, or two flights could get the same carrier.
    if (std::ranges::find(_pool, deliverer) == _pool.end()) _pool.push_back(deliverer);
}

void CrossBlockDelivererFactory::ReleasePool() {
    for (const Ref<CrossBlockDeliverer>& deliverer : std::exchange(_pool, {}))
        if (deliverer) GameObject::Destroy(deliverer->gameObject);
}
