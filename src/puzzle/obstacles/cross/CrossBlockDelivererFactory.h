#pragma once

#include <vector>

#include "engine/objects/Object.h"

class CrossBlockDeliverer;
class Transform;

// Makes and keeps the carriers of cross blocks.
class CrossBlockDelivererFactory {
public:
    void Init(Ref<Transform> container);
    Ref<CrossBlockDeliverer> GetObject();
    void PushObject(Ref<CrossBlockDeliverer> deliverer);
    void ReleasePool();

    static constexpr int PRELOAD_COUNT = 6;  // the pool starts with one more than this

private:
    Ref<CrossBlockDeliverer> CreateObject();

    Ref<Transform> _container;
    std::vector<Ref<CrossBlockDeliverer>> _pool;  // a stack
};
