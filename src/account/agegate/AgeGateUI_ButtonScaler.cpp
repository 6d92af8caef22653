/*
 * Scales a button between its original size and _scale as the pointer presses, leaves, re-enters
 * and lets go. The pointer handlers all end in Play, which does nothing unless a press is under
 * way, so merely hovering has no effect.
 */
#include "account/agegate/AgeGateUI_ButtonScaler.h"

#include "engine/Time.h"
#include "engine/interface/Button.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(AgeGateUI_ButtonScaler);

void AgeGateUI_ButtonScaler::Describe(Fields& field) { FIELDS(field, _button, _useAni, _scale, _playTime); }

void AgeGateUI_ButtonScaler::Awake() {
    if (!_button) _button = gameObject->GetComponentInChildren<Button>(true);
    if (!_button) return;
    _button->look = Selectable::ELook::NONE;
    _orgScale = transform->LocalScale();
}

// A click may hide its page before the button has shrunk.
void AgeGateUI_ButtonScaler::OnDisable() {
    _isPressed = false;
    if (_button) ScaleTo(1);
}

void AgeGateUI_ButtonScaler::OnPointerDown(const PointerEvent&) {
    _isPressed = true;
    PlayButtonDownAnimation();
}

void AgeGateUI_ButtonScaler::OnPointerUp(const PointerEvent&) {
    // This has to come before the flag is cleared, because Play ignores calls while _isPressed is
    // false and the button would stay enlarged.
    PlayButtonUpAnimation();
    _isPressed = false;
}

void AgeGateUI_ButtonScaler::Play(float from, float to) {
    if (!_button || !_button->interactable || !_isPressed) return;
    if (!_useAni) return ScaleTo(to);
    StopAniCo();
    _aniCo = StartRoutine(Co_ChangeScale(from, to));
}

Routine AgeGateUI_ButtonScaler::Co_ChangeScale(float from, float to) {
    // From 1 to 1.1 in 0.1 seconds, the factor is 1.05 after 0.05 seconds. A _playTime of 0 skips
    // the loop, so nothing is divided by it.
    for (float timer = 0; timer < _playTime; co_await NextFrame()) {
        timer += float(Time::delta);
        ScaleTo(from + (to - from) * timer / _playTime);  // the last step overshoots a little
    }
    ScaleTo(to);
}

void AgeGateUI_ButtonScaler::ScaleTo(float factor) { _button->transform->SetLocalScale(_orgScale * factor); }
