#pragma once

#include <functional>

#include "engine/Component.h"
#include "engine/Math.h"
#include "engine/Pointer.h"
#include "engine/RectTransform.h"

// Content that the finger moves behind a window ("Viewport/Content"). It moves before the game's Update, so
// what code writes later is drawn.
class ScrollView : public Component, public IBeginDrag, public IDrag, public IEndDrag, public IPointerDown {
public:
    enum class EMovement { FREE, ELASTIC, CLAMPED };

    Ref<RectTransform> content, viewport;
    bool horizontal = false, vertical = true;
    EMovement movement = EMovement::ELASTIC;
    bool hasInertia = true;
    float elasticity = 0.1f;
    float deceleration = 0.135f;         // part of the speed that is left after a second
    Vector2 velocity;
    std::function<void(Vector2)> onMove; // with the place, 0 to 1

    Vector2 Place() const;               // 0 to 1, from the lower left
    void SetPlace(Vector2 place);
    void Stop() { velocity = {}; }

    void OnPointerDown(const PointerEvent&) override;
    void OnBeginDrag(const PointerEvent&) override;
    void OnDrag(const PointerEvent&) override;
    void OnEndDrag(const PointerEvent&) override;
    void Describe(Fields& field) override;

    static void StepAll();               // for the frame loop

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void Step();
    bool _dragged = false;
    Vector2 _dragStart, _contentStart;
};
