#include "ui/input/DragHandler.h"

#include "engine/Time.h"
#include "ui/input/TouchUtil.h"

void DragHandler::Init(Ref<IMapGestures> cameraController) {
    *this = DragHandler();
    _cameraController = cameraController;
}

void DragHandler::Drag(bool wasPinching, bool wasClicked, double lastFingerDownTimeReal) {
    const auto touch = TouchUtil::GetTouch0();
    const int finger = touch ? touch->FingerId : NO_FINGER;
    const bool isOtherFinger = finger != _lastFingerId && finger != NO_FINGER && _lastFingerId != NO_FINGER;
    if (TouchUtil::TouchCount() > 1 || isOtherFinger) return DragCancel();

    if (touch && wasClicked && !wasPinching && !IsDragging) {
        const double seconds = Time::real - lastFingerDownTimeReal;
        if (TouchUtil::GetDistance(touch->Position, DragStartPos) < START_DISTANCE) {
            if (seconds > LONG_TOUCH_TIME) LongTouchProcessed = true;
        } else if (seconds >= START_TIME) {
            DragStart(touch->Position);
        }
    }
    if (IsDragging && touch) _cameraController->UpdateDrag(DragStartPos, touch->Position, {});
    else if (IsDragging) DragStop();
    _lastFingerId = finger;
}

void DragHandler::DragStart(Vector3 position) {
    IsDragging = true;
    DragStartPos = position;
    _cameraController->StartDrag();
}

void DragHandler::DragStop() {
    IsDragging = false;
    _cameraController->StopDrag();
}

void DragHandler::DragCancel() {
    IsDragging = false;
    _lastFingerId = NO_FINGER;
    _cameraController->CancelDrag();
}
