/*
 * Sorts each frame's input into camera gestures, taps and back-key actions. Update lets a playing
 * mission event, the back key, loading screens, popups and interface controls claim the frame
 * first. What is left goes to DetectTouch, which feeds the pinch and drag handlers, and then to
 * the tap check for mouse or touch. That order matters, because the tap checks read the IsDragging
 * that DetectTouch has just brought up to date. _isTap carries a possible tap from its press to
 * its release.
 */
#include "world/touch/WorldTouchController.h"

#include <utility>

#include "account/agegate/AgeGateManager.h"
#include "app/AppManager.h"
#include "app/LoadingManager.h"
#include "app/StreamingVideo.h"
#include "engine/Input.h"
#include "engine/Time.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/Pointer.h"
#include "engine/objects/Collider.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "share/GIFRecordUI.h"
#include "ui/SimpleLoading.h"
#include "ui/input/TouchUtil.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"
#include "world/WorldMapManager.h"
#include "world/camera/CameraUtil.h"
#include "world/camera/WorldCameraController.h"
#include "world/hud/MessageWorldMapUI.h"
#include "world/hud/WorldMapUI.h"
#include "world/script/MissionScriptEventManager.h"

COMPONENT(WorldTouchController);

static bool IsAnythingLoading() { return SimpleLoading::IsShowing() || LoadingManager::Instance().IsShowing(); }

void WorldTouchController::Awake() {
    _instance = this;
    _cameraController = CameraUtil::Camera()->GetComponent<WorldCameraController>();
    _pinchHandler.Init(_cameraController);
    _dragHandler.Init(_cameraController);
    PopupManager::Instance().viewCamera = WorldMapManager::Instance()->uiCamera();
    SetTouchEnable(true);
}

void WorldTouchController::SetTouchEnable(bool enable) {
    _touchEnable = enable;
    CameraUtil::Draggable = true;  // also when disabling: the camera would ignore the cancelling of its drag
    if (enable) return;

    // The possible tap is dropped here without CancelTap, so this doesn't run _touchCancelEvent.
    _isTap = _isFingerDown = false;
    _wasDraggingLastFrame = _wasPinchingLastFrame = _wasTouchingLastFrame = false;
    _lastFingerDownTimeReal = 0;
    _lastTouchPos.reset();
    _lastFingerId = NO_FINGER;
    _dragHandler.DragCancel();
    _pinchHandler.StopPinch();
    _cameraController->StopTweens();
    _touchEnable = false;  // whoever waited for the end of a flight may have switched it on
}

bool WorldTouchController::IsClickableButton() {
    // A refused click doesn't extend the wait: after a yes at 10.0, a click at 10.3 gets no and
    // one at 10.5 gets yes.
    if (Time::real < _clickableFrom) return false;
    _clickableFrom = Time::real + CLICK_DELAY;
    return true;
}

void WorldTouchController::Update() {
    if (Input::PointerPressed()) _isTap = false;  // a press that the map doesn't get must not end as its tap

    if (MissionScriptEventManager::Instance().playingEvent()) return;
    if (Input::KeyPressed(EKey::BACK) && !OnBackKey()) return;
    if (IsAnythingLoading() || !PopupManager::Instance().hasNoPopup()) {
        // Asked for _isTap first, so the listeners hear of the cancelling once and not in every
        // frame that a popup is open.
        if (_isTap) CancelTap();
        return;
    }
    if (IsOnControl() || !_touchEnable || !CameraUtil::Draggable) return;

    const bool isMouse = Input::Touches().empty();
    if (Input::Wheel() != 0 && !Pointers::ControlAt(Input::PointerPosition()))
        _cameraController->ZoomByWheel(Input::Wheel(), Input::PointerPosition());
    // Only a held mouse button is kept from the map here. Once it is up, DetectTouch runs even
    // over a control, so a press that began on the map can still reach FingerUp.
    if (!(isMouse && Input::PointerHeld() && Pointers::ControlAt(Input::PointerPosition()))) DetectTouch();
    if (isMouse) CheckMouseTap();
    else CheckTouchTap();
}

bool WorldTouchController::IsOnControl() {
    if (Input::Touches().empty()) return Input::PointerPressed() && Pointers::ControlAt(Input::PointerPosition());
    const Touch& first = Input::Touches().front();
    // The comparison relies on the order of ETouchPhase: it takes in MOVED and whatever stands
    // before it.
    return first.phase <= ETouchPhase::MOVED && Pointers::ControlAt(first.position);
}

// The back key

bool WorldTouchController::OnBackKey() {
    // The first that claims the key keeps it: loading, the age gate, a video, the top popup, and
    // last the skin selection. Loading and the age gate also end the frame for the map.
    const auto popup = PopupManager::Instance().topPopup();
    if (SimpleLoading::Covers(popup) || LoadingManager::Instance().IsShowing()) return false;
    if (AgeGateManager::Instance().IsShownPopup()) {
        AgeGateManager::Instance().HidePopup();
        return false;
    }
    if (StreamingVideo::TakeBackKey()) return true;
    // Handed along with the message; whoever answers it tells whether a selection was open, and
    // only a no leads on to Leave.
    const auto leaveUnlessCancelled = [](bool wasOpen) {
        if (!wasOpen) Leave();
    };
    if (popup) popup->OnAndroidBackbutton();
    else MessageBroker::Publish(MessageWorldMapUI::MessageCancelSkinSelection{leaveUnlessCancelled});
    return true;
}

// The bars are locked while the screen is being recorded.
void WorldTouchController::Leave() {
    const auto bars = WorldMapManager::Instance()->worldMapUI();
    if (bars->LockedUI()) MessageBroker::Publish(std::string(GIFRecordUI::EXIT_KEY));
    else if (!bars->CloseMenu()) AppManager::it().ShowExitAppPopup(true);
}

// Drags and pinches

void WorldTouchController::DetectTouch() {
    const auto touch = TouchUtil::GetTouch0();
    const int previousFinger = std::exchange(_lastFingerId, touch ? touch->FingerId : NO_FINGER);
    // When the first finger changes, say from 3 to 5, this frame is skipped. _lastFingerId is 5
    // already, so the next frame goes on with the new finger.
    if (touch && previousFinger != NO_FINGER && previousFinger != touch->FingerId) return;
    // Outside the viewport the flags stay as the last frame inside left them. A lifted finger has
    // no touch, so it isn't stopped here.
    if (touch && !CameraUtil::IsPositionOnViewport(touch->Position)) return;

    _pinchHandler.Pinch();
    // SetTouchEnable(false) empties _lastTouchPos, so after it no drag can start before a touch
    // has been recorded again.
    if (!_pinchHandler.IsPinching() && _lastTouchPos)
        _dragHandler.Drag(_wasPinchingLastFrame, _wasTouchingLastFrame, _lastFingerDownTimeReal);

    // The flags of the last frame count too, so a touch right after a pinch or drag isn't taken
    // for a new FingerDown.
    const bool isGesture =
        _pinchHandler.IsPinching() || _dragHandler.IsDragging || _wasPinchingLastFrame || _wasDraggingLastFrame;
    if (touch && !_wasTouchingLastFrame && !isGesture) FingerDown(touch->Position);

    // Stored only now, because the handlers and the test above need the values of the last frame.
    _wasTouchingLastFrame = touch.has_value();
    if (touch) _lastTouchPos = touch->Position;
    _wasDraggingLastFrame = _dragHandler.IsDragging;
    _wasPinchingLastFrame = _pinchHandler.IsPinching();
    if (!touch && _isFingerDown) FingerUp();
}

void WorldTouchController::FingerDown(Vector2 position) {
    _isFingerDown = true;
    _lastFingerDownTimeReal = Time::real;
    _dragHandler.DragStartPos = position;
    _cameraController->InputControllerOnFingerDown(TouchUtil::AverageTouchPos());
}

void WorldTouchController::FingerUp() {
    _isFingerDown = false;
    _dragHandler.LongTouchProcessed = false;
    CameraUtil::Draggable = true;
}

// Taps

void WorldTouchController::CheckTouchTap() {
    // Update calls this with at least one touch, so here there are two or more. Lifting one
    // doesn't bring the tap back, as only BEGAN sets _isTap.
    if (Input::Touches().size() != 1) {
        if (_isTap) CancelTap();
        return;
    }
    const Touch touch = Input::Touches().front();
    if (!CameraUtil::IsPositionOnViewport(touch.position)) return;

    const Vector2 point = CameraUtil::Camera()->ScreenToWorld(touch.position);
    switch (touch.phase) {
        // Set before the listeners run, so that one which calls SetTouchEnable(false) can still
        // end the tap.
        case ETouchPhase::BEGAN: _isTap = true; return _firstTouchEvent.Run(point, Collider::At(point));
        case ETouchPhase::MOVED:
        case ETouchPhase::STATIONARY:
            if (_isTap && _dragHandler.IsDragging) CancelTap();
            if (_isTap) _longTapEvent.Run(point, Collider::At(point));
            return;
        case ETouchPhase::ENDED:
            // Without tap listeners the touch ends as a cancelled one, so those who heard it begin
            // also hear it end. This may follow an earlier cancel of the same touch.
            if (!_isTap || _dragHandler.IsDragging || _tapEvent.Count() == 0) return CancelTap();
            return _tapEvent.Run(point, Collider::At(point));
        case ETouchPhase::CANCELLED: return;
    }
}

void WorldTouchController::CheckMouseTap() {
    if (!Input::PointerHeld() && !Input::PointerReleased()) return;
    const bool isOnViewport = CameraUtil::IsPositionOnViewport(Input::PointerPosition());
    const Vector2 point = CameraUtil::Camera()->ScreenToWorld(Input::PointerPosition());

    if (Input::PointerReleased()) {
        const bool isTap = _isTap && isOnViewport && !_dragHandler.IsDragging && !Input::PointerCancelled();
        if (!isTap || _tapEvent.Count() == 0) return CancelTap();
        // Empty ground is a tap with null. If only flying objects are at the point, ClickedAt
        // gives null but Collider::At finds something, and no tap is told.
        if (const auto clicked = ClickedAt(point); clicked || !Collider::At(point)) _tapEvent.Run(point, clicked);
        return;
    }
    if (!isOnViewport) return;
    if (Input::PointerPressed()) {
        _isTap = true;
        TellFirstClick(point);
    } else if (_dragHandler.IsDragging) {
        // Runs in every such frame of a mouse drag, whether or not _isTap is still set.
        CancelTap();
    } else if (const auto clicked = _isTap ? ClickedAt(point) : nullptr) {
        _longTapEvent.Run(point, clicked);
    }
}

// Every bird under the mouse hears of it, and the first thing behind them.
void WorldTouchController::TellFirstClick(Vector2 point) {
    for (const auto& hit : Collider::AllAt(point)) {
        if (!hit) continue;
        // Read before the listeners run, since one of them may destroy what was hit. For the same
        // reason each hit is tested at the top of the loop.
        const bool isFlying = hit->gameObject->tag == FLYING_TAG;
        _firstTouchEvent.Run(point, hit);
        if (!isFlying) return;
    }
}

Ref<Collider> WorldTouchController::ClickedAt(Vector2 point) {
    for (const auto& hit : Collider::AllAt(point))
        if (hit->gameObject->tag != FLYING_TAG) return hit;
    return nullptr;
}

void WorldTouchController::CancelTap() {
    _isTap = false;
    _touchCancelEvent.Run();
}
