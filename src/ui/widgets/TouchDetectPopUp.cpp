#include "ui/widgets/TouchDetectPopUp.h"

#include "engine/Input.h"
#include "engine/interface/Canvas.h"
#include "engine/objects/Collider.h"

void TouchDetectPopUp::PostOpen() {
    _detectable = true;
    _collider = GetComponent<Collider>();
}

void TouchDetectPopUp::Update() {
    if (!_detectable || !Input::PointerReleased()) return;
    const Vector2 position = Input::PointerPosition();
    if (CheckTouch(position)) OnTouched(position);
}

bool TouchDetectPopUp::CheckTouch(Vector2 screenPosition) const {
    const auto hit = Collider::At(GetComponent<Canvas>()->ScreenToWorld(screenPosition));
    return hit && hit == _collider;
}
