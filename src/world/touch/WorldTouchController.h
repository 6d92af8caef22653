#pragma once

#include <optional>

#include "core/QORBehaviour.h"
#include "ui/input/DragHandler.h"
#include "ui/input/PinchHandler.h"
#include "world/ListenerSet.h"

class Collider;
class WorldCameraController;
struct Touch;

// Decides in every frame whether the player's hand means the world map. Drags, pinches and the wheel go to the camera,
// taps to the listeners, and the back key to whatever is on top. It lives as long as the map.
//
//   void Bird::OnFirstTouch(Vector2 worldPosition, Ref<Collider> touched);
//   WorldTouchController::Instance()->AddFirstTouchEvent(*this, &Bird::OnFirstTouch);
class WorldTouchController : public QORBehaviour {
public:
    template <class Owner> using TapEvent = void (Owner::*)(Vector2 worldPosition, Ref<Collider> tappedOrNull);

    static Ref<WorldTouchController> Instance() { return _instance; }  // null when no world map is there

    bool TouchEnable() const { return _touchEnable; }
    void SetTouchEnable(bool enable);  // false drops the gesture under way, and ends the camera's flights

    // For the buttons of the bars: after answering true it answers false for half a second.
    bool IsClickableButton();

    // A finger comes down.
    template <class T> void AddFirstTouchEvent(T& owner, TapEvent<T> event) { _firstTouchEvent.Add(owner, event); }
    template <class T> void RemoveFirstTouchEvent(T& owner, TapEvent<T> event) {
        _firstTouchEvent.Remove(owner, event);
    }
    // In every frame in which it stays without dragging; the listener counts the time.
    template <class T> void AddLongTapEvent(T& owner, TapEvent<T> event) { _longTapEvent.Add(owner, event); }
    template <class T> void RemoveLongTapEvent(T& owner, TapEvent<T> event) { _longTapEvent.Remove(owner, event); }
    // It goes up without having dragged.
    template <class T> void AddTapEvent(T& owner, TapEvent<T> event) { _tapEvent.Add(owner, event); }
    template <class T> void RemoveTapEvent(T& owner, TapEvent<T> event) { _tapEvent.Remove(owner, event); }
    // It won't become a tap. This may be told more than once.
    template <class T> void AddTouchCancelEvent(T& owner, void (T::*event)()) { _touchCancelEvent.Add(owner, event); }
    template <class T> void RemoveTouchCancelEvent(T& owner, void (T::*event)()) {
        _touchCancelEvent.Remove(owner, event);
    }

protected:
    void Awake() override;
    void Update() override;

private:
    static constexpr int NO_FINGER = -1;
    static constexpr double CLICK_DELAY = 0.5;  // real seconds
    static constexpr const char* FLYING_TAG = "FlyingObject";

    static bool OnBackKey();  // false when it has used up the frame
    static void Leave();
    static bool IsOnControl();

    void DetectTouch();
    void FingerDown(Vector2 position);
    void FingerUp();

    void CheckTouchTap();
    void CheckMouseTap();
    void TellFirstClick(Vector2 point);
    static Ref<Collider> ClickedAt(Vector2 point);  // birds are not in the mouse's way
    void CancelTap();

    static inline Ref<WorldTouchController> _instance;

    Ref<WorldCameraController> _cameraController;
    PinchHandler _pinchHandler;
    DragHandler _dragHandler;
    bool _touchEnable = false;
    double _clickableFrom = 0;  // real time

    bool _isFingerDown = false;
    double _lastFingerDownTimeReal = 0;
    int _lastFingerId = NO_FINGER;
    std::optional<Vector2> _lastTouchPos;
    bool _wasDraggingLastFrame = false, _wasPinchingLastFrame = false, _wasTouchingLastFrame = false;

    bool _isTap = false;  // the touch that is down may still become a tap
    ListenerSet<Vector2, Ref<Collider>> _firstTouchEvent, _longTapEvent, _tapEvent;
    ListenerSet<> _touchCancelEvent;
};
