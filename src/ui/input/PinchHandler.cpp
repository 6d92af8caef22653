#include "ui/input/PinchHandler.h"

#include "ui/input/TouchUtil.h"

// When one of the two fingers changes, the pinch begins anew.
void PinchHandler::Pinch() {
    const auto touches = TouchUtil::ActiveTouches();
    if (!_isPinching) {
        if (touches.size() == 2) StartPinch();
        return;
    }
    const bool goesOn = touches.size() >= 2 && touches[0].finger == _fingerId0 && touches[1].finger == _fingerId1;
    if (goesOn) return UpdatePinch();
    StopPinch();
    if (touches.size() >= 2) StartPinch();
}

void PinchHandler::StartPinch() {
    const auto touches = TouchUtil::ActiveTouches();
    const Vector2 a = touches[0].position, b = touches[1].position;
    _fingerId0 = touches[0].finger;
    _fingerId1 = touches[1].finger;
    _startDistance = TouchUtil::GetDistance(a, b);
    _isPinching = true;
    _cameraController->StartPinch((a + b) / 2, _startDistance);
}

void PinchHandler::UpdatePinch() {
    const auto touches = TouchUtil::ActiveTouches();
    const Vector2 a = touches[0].position, b = touches[1].position;
    _cameraController->UpdatePinch((a + b) / 2, TouchUtil::GetDistance(a, b), _startDistance);
}

void PinchHandler::StopPinch() {
    _isPinching = false;
    _fingerId0 = _fingerId1 = -1;
    _cameraController->StopPinch();
}
