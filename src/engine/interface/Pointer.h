#pragma once

#include <optional>

#include "engine/Math.h"
#include "engine/objects/Object.h"

class GameObject;

// What happened to a control. A component hears it by implementing the interfaces it cares for; of nested
// objects the innermost one that listens gets it. Components that are switched off hear nothing.
//
// A finger goes down, may move out of the control, and goes up; a click follows when it is over the control then. Once
// it has moved further than the threshold, what can be dragged takes it: a scroll view, say, from the button inside it,
// which hears the finger go up and gets no click. At the end the place below hears the drop, then the drag ends.
struct PointerEvent {
    Vector2 position;  // in the window, pixels from the lower left corner
    Vector2 world;
    Vector2 delta;
    Vector2 pressed;         // where the finger went down
    int finger = -1;         // -1 for the mouse
    Ref<GameObject> target;  // what the finger went down on
    std::optional<Vector2> lastTap =
        std::nullopt;  // for a click: where the tap before this one was, on a control or not
};

class IPointerDown {
public:
    virtual ~IPointerDown() = default;
    virtual void OnPointerDown(const PointerEvent&) = 0;
};
class IPointerUp {
public:
    virtual ~IPointerUp() = default;
    virtual void OnPointerUp(const PointerEvent&) = 0;
};
class IPointerExit {
public:
    virtual ~IPointerExit() = default;
    virtual void OnPointerExit(const PointerEvent&) = 0;
};
class IPointerClick {
public:
    virtual ~IPointerClick() = default;
    virtual void OnPointerClick(const PointerEvent&) = 0;
};
// The finger went down on it or on something inside it, and may drag it from there.
class IBeforeDrag {
public:
    virtual ~IBeforeDrag() = default;
    virtual void OnBeforeDrag(const PointerEvent&) = 0;
};
class IBeginDrag {
public:
    virtual ~IBeginDrag() = default;
    virtual void OnBeginDrag(const PointerEvent&) = 0;
};
class IDrag {
public:
    virtual ~IDrag() = default;
    virtual void OnDrag(const PointerEvent&) = 0;
};
class IEndDrag {
public:
    virtual ~IEndDrag() = default;
    virtual void OnEndDrag(const PointerEvent&) = 0;
};
class IDrop {
public:
    virtual ~IDrop() = default;
    virtual void OnDrop(const PointerEvent&) = 0;
};
class ISelect {
public:
    virtual ~ISelect() = default;
    virtual void OnSelect() = 0;
    virtual void OnDeselect() {}
};
class ISubmit {
public:
    virtual ~ISubmit() = default;
    virtual void OnSubmit() = 0;
};

// Finds the control under the finger and tells it what happens.
class Pointers {
public:
    static constexpr float DEFAULT_DRAG_THRESHOLD = 10;
    static inline float dragThreshold = DEFAULT_DRAG_THRESHOLD;  // pixels a finger moves before it drags
    static Ref<GameObject> ControlAt(Vector2 screenPoint);       // the topmost that takes touches; null over the world
    // The control that takes the keyboard; a press elsewhere takes it away, and so does none.
    static void Select(Ref<GameObject> control);
    static Ref<GameObject> Selected();

    static void Step();  // for the frame loop
    static void Reset();
};
