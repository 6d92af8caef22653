#include "puzzle/obstacles/cross/CrossBlockDelivererFactory.h"

#include "engine/Transform.h"
#include "puzzle/obstacles/cross/CrossBlockDeliverer.h"

void CrossBlockDelivererFactory::Init(Ref<Transform> container) { _container = container; }
Ref<CrossBlockDeliverer> CrossBlockDelivererFactory::GetObject() { return nullptr; }
void CrossBlockDelivererFactory::PushObject(Ref<CrossBlockDeliverer> /*deliverer*/) {}
void CrossBlockDelivererFactory::ReleasePool() {}
