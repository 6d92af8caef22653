#pragma once

#include "engine/Math.h"
#include "engine/Object.h"

class GameObject;

// What happened to a control. A component hears it by implementing the interfaces it cares for; of nested
// objects the innermost one that listens gets it.
struct PointerEvent {
    Vector2 position;                    // in the window, pixels from the lower left corner
    Vector2 world;
    Vector2 delta;
    Vector2 pressed;                     // where the finger went down
    int finger = -1;                     // -1 for the mouse
    Ref<GameObject> target;              // what the finger went down on
};

class IPointerDown { public: virtual ~IPointerDown() = default; virtual void OnPointerDown(const PointerEvent&) = 0; };
class IPointerUp { public: virtual ~IPointerUp() = default; virtual void OnPointerUp(const PointerEvent&) = 0; };
class IPointerExit { public: virtual ~IPointerExit() = default; virtual void OnPointerExit(const PointerEvent&) = 0; };
class IPointerClick { public: virtual ~IPointerClick() = default; virtual void OnPointerClick(const PointerEvent&) = 0; };
class IBeginDrag { public: virtual ~IBeginDrag() = default; virtual void OnBeginDrag(const PointerEvent&) = 0; };
class IDrag { public: virtual ~IDrag() = default; virtual void OnDrag(const PointerEvent&) = 0; };
class IEndDrag { public: virtual ~IEndDrag() = default; virtual void OnEndDrag(const PointerEvent&) = 0; };
class IDrop { public: virtual ~IDrop() = default; virtual void OnDrop(const PointerEvent&) = 0; };
class ISelect { public: virtual ~ISelect() = default; virtual void OnSelect() = 0; virtual void OnDeselect() {} };
class ISubmit { public: virtual ~ISubmit() = default; virtual void OnSubmit() = 0; };

// Finds the control under the finger and tells it what happens.
class Pointers {
public:
    static float dragThreshold;                            // pixels a finger moves before it drags
    static Ref<GameObject> ControlAt(Vector2 screenPoint); // the topmost that takes touches; none over the world
    static bool IsOverControl();
    static void Select(Ref<GameObject> control);           // none takes the focus away
    static Ref<GameObject> Selected();

    static void Step();                                    // for the frame loop
    static void Reset();
};
