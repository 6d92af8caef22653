#pragma once

#include <functional>

#include "engine/Math.h"
#include "engine/interface/Pointer.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/Component.h"
#include "engine/values/EnumNames.h"

// Content that the finger moves behind a window ("Viewport/Content"). It moves before the game's Update, so
// what code writes later is drawn. Content that is smaller than the window rests where its pivot has its place there.
class ScrollView : public Component, public IBeforeDrag, public IBeginDrag, public IDrag, public IEndDrag {
public:
    enum class EMovement { FREE, ELASTIC, CLAMPED };

    Ref<RectTransform> content, viewport;
    bool horizontal = false, vertical = true;
    EMovement movement = EMovement::ELASTIC;
    bool hasInertia = true;
    float elasticity = 0.1f;              // seconds it takes to come back into the window
    float deceleration = 0.135f;          // part of the speed that is left after a second
    Vector2 velocity;                     // units a second
    std::function<void(Vector2)> onMove;  // with the place, 0 to 1

    Vector2 Place() const;  // 0 to 1, from the lower left
    void SetPlace(Vector2 place);
    void Stop() { velocity = {}; }

    void OnBeforeDrag(const PointerEvent&) override;
    void OnBeginDrag(const PointerEvent&) override;
    void OnDrag(const PointerEvent&) override;
    void OnEndDrag(const PointerEvent&) override;
    void Describe(Fields& field) override;

    static void StepAll();  // for the frame loop

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    static constexpr float WHEEL_STEP = 80;  // units

    void Step(float seconds);
    void Turn(float wheel);
    Vector2 AlongAxes(Vector2 way) const;  // drops the axes on which scrolling is off
    Rect ContentArea() const;              // within the window, at least as large
    Vector2 Gap() const;                   // how far the content has to move to fill the window again

    bool _dragged = false;
    Vector2 _dragStart, _contentStart;
    Vector2 _last;  // the content's place a frame ago
};

constexpr EnumNames NamesOf(ScrollView::EMovement) { return MembersOf<ScrollView::EMovement>(); }
