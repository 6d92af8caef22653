#pragma once

#include <functional>

#include "engine/Math.h"
#include "engine/objects/Component.h"

// The flight of a collected block or tile to its goal on the panel, along a curve. It flies below the effect layer,
// whose places are those of the world.
class FlyingBlockInfo {
public:
    // `cell` is where it came from; the other two calls end the flight, one or the other.
    FlyingBlockInfo(Transform& flier, int goal, int cell, float seconds, std::function<void()> onArrived,
                    std::function<void()> onCancelled);

    bool UpdatePosition(float seconds);  // true when it has arrived
    void Clear() { _onCancelled(); }     // for a stage that ends in mid-flight

private:
    Ref<Transform> _flier;
    Vector2 _source, _control, _target;
    float _part = 0;  // the share of the way that is behind it, 0 to 1
    float _totalTime;
    std::function<void()> _onArrived, _onCancelled;
};
