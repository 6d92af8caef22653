#pragma once

#include <string_view>

#include "core/QORBehaviour.h"
#include "engine/Math.h"

class Skeleton;
class Tween;

// The hand that shows where to tap. It points up and to the left of its own place.
class InGameTutoFinger : public QORBehaviour {
public:
    void Show(Vector3 position, std::string_view animation);  // in the world
    void Show(int index, std::string_view animation);         // at a cell, or at the button of the ax
    void Hide();

    void Describe(Fields& field) override;

private:
    static constexpr float FINGER_PIVOT_X = 14, FINGER_PIVOT_Y = 20;

    static Vector2 GetUIPosition(int id);
    Tween FadeTo(float alpha);

    Ref<Skeleton> _skeleton;
};
