#pragma once

#include "engine/objects/Component.h"
#include "engine/values/EnumNames.h"

// A part of the map's bars, or a banner, that speech bubbles keep clear of while it is switched on. Its edges are those
// of its own rectangle, or of the markers that it is given:
//
//   TopBar:  anchor=top-wide  pivot=top  size=0,80
//     BubbleGuard  type=top
class BubbleGuard : public Component {
public:
    enum class EType { TOP, BOTTOM, LEFT, RIGHT, SIDE };  // the side of the screen that it is on; SIDE: left or right

    EType Type() const;  // which of the four, as last measured

    // Pixels of the window, as last measured.
    float TopPos() const { return _high.y; }
    float BottomPos() const { return _low.y; }
    float LeftPos() const { return _low.x; }
    float RightPos() const { return _high.x; }
    void UpdateEdgePosition();
    bool CheckCollision(float top, float bottom, float left, float right);  // measures anew

    void Describe(Fields& field) override;

protected:
    void OnEnable() override;
    void Start() override { UpdateEdgePosition(); }
    void OnDisable() override;

private:
    EType _type = EType::TOP;
    Ref<Transform> _top, _bottom, _left, _right;
    Vector2 _low, _high;
};

constexpr EnumNames NamesOf(BubbleGuard::EType) { return MembersOf<BubbleGuard::EType>(); }
