#pragma once

#include "engine/Math.h"
#include "engine/objects/Component.h"

// The leap of a figure that was found on the board, and is no block, to its goal on the panel. The figure stands in the
// effect layer. The leap is measured at once, so that the panel can be told when it will end.
class GoalJump {
public:
    GoalJump(Transform& figure, int goal, int cell);

    const Ref<Transform>& Goal() const { return _goal; }  // null when the panel has no such goal
    float Seconds() const { return _seconds; }

    void Start() const;  // puts it in front of those that are already flying

private:
    static constexpr float SPEED = 700;  // units a second

    Ref<Transform> _figure, _goal;
    Vector2 _target;
    float _height, _seconds = 0;
};
