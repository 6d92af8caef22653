#pragma once

#include "engine/objects/Object.h"

class BushBunnyObject;

// Makes and keeps bunnies.
// Not built: bunnies
class BushBunnyFactory {
public:
    Ref<BushBunnyObject> Create() { return nullptr; }
    void PushBlock(Ref<BushBunnyObject> /*bunny*/) {}
    void ReleasePool() {}
};
