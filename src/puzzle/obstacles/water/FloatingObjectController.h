#pragma once

#include <functional>

#include "engine/objects/Object.h"

class FloatingObject;

// The leaves on the water of a stage.
// Not built: leaves
class FloatingObjectController {
public:
    void Init() {}
    void Clear() {}

    bool IsEmptyAt(int /*cell*/) const { return true; }
    Ref<FloatingObject> GetFloatingObjectAt(int /*cell*/) const { return nullptr; }

    void MoveFloatingObject(int /*from*/, int /*to*/, float /*seconds*/) {}
    void SinkRiseFloatingObject(int /*sinking*/, int /*rising*/, float /*seconds*/) {}
    void SetDry(int /*cell*/) {}
    void SetWet(int /*cell*/, std::function<void()> onWet) {
        if (onWet) onWet();
    }
};
