#pragma once

#include <functional>

#include "engine/objects/Object.h"

class PretzelObject;
class Transform;

// The pretzels of a stage. A block under a pretzel stays where it is until hits have broken the pretzel.
// Not built: pretzels
class PretzelController {
public:
    using OnAttacked = std::function<void(bool isRemoved)>;

    void CreatePretzelObject(Transform& /*container*/, int /*cell*/, int /*type*/) {}
    void Clear() {}

    bool HasPretzelAt(int /*cell*/) const { return false; }
    bool HasRemovingPretzelAt(int /*cell*/) const { return false; }
    Ref<PretzelObject> GetPretzelObjectAt(int /*cell*/) const { return nullptr; }

    void Attack(int /*cell*/, OnAttacked onAttacked = {}) {
        if (onAttacked) onAttacked(false);
    }

    // Pretzels move along with the water below them.
    void Flow(int /*from*/, int /*to*/, float /*seconds*/, std::function<void()> onMoved = {}) {
        if (onMoved) onMoved();
    }
    void SinkRise(int /*sinking*/, int /*rising*/, float /*seconds*/) {}
};
