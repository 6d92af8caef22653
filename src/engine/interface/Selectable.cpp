/*
 * Keeps whether a control is pressed and shows it. Pointer events and OnDisable meet in
 * SetPressed, which passes on changes alone; ShowPressed stores the resting look on the press and
 * puts it back on the release.
 */
#include "engine/interface/Selectable.h"

#include "engine/interface/CanvasGroup.h"
#include "engine/interface/ControlEvents.h"
#include "engine/interface/Image.h"
#include "engine/values/Fields.h"

bool Selectable::IsInteractable() const {
    bool isOpen = interactable && IsEnabled();
    for (const GameObject* object = gameObject; object && isOpen; object = object->Parent())
        object->ForEachComponent([&](const Component& component) {
            // The cast below is unchecked, so whatever reports EDrawn::GROUP has to be a
            // CanvasGroup. One closed group on the way to the root is enough.
            if (component.Drawn() == EDrawn::GROUP && component.IsEnabled())
                isOpen &= static_cast<const CanvasGroup&>(component).interactable;
        });
    return isOpen;
}

void Selectable::OnPointerDown(const PointerEvent&) { SetPressed(IsInteractable()); }
void Selectable::OnPointerUp(const PointerEvent&) { SetPressed(false); }
void Selectable::OnPointerExit(const PointerEvent&) { SetPressed(false); }
void Selectable::OnDisable() { SetPressed(false); }

void Selectable::SetPressed(bool pressed) {
    // A second press would otherwise store the pressed scale as the resting one, and the control
    // would stay small.
    if (pressed == _pressed) return;
    _pressed = pressed;
    ShowPressed(pressed);
}

// What the game changed in the meantime stays as it is.
void Selectable::ShowPressed(bool pressed) {
    const auto shown = graphic ? graphic : GetComponent<Graphic>();
    if (look == ELook::SCALE) {
        if (pressed) {
            _restScale = transform->LocalScale();
            // An object at scale 1 goes to 0.94; if the game sets 0.5 meanwhile, the release finds
            // another scale and leaves it.
            _pressedScale = _restScale * PRESSED_SCALE;
            transform->SetLocalScale(_pressedScale);
        } else if (transform->LocalScale() == _pressedScale) {
            transform->SetLocalScale(_restScale);
        }
    } else if (look == ELook::TINT && shown) {
        if (pressed) {
            _restColor = shown->color;
            shown->color = _pressedColor = _restColor * Color{PRESSED_SHADE, PRESSED_SHADE, PRESSED_SHADE, 1};
        } else if (shown->color == _pressedColor) {
            shown->color = _restColor;
        }
    } else if (look == ELook::SPRITE && pressedSprite) {
        const auto image = Cast<Image>(shown);
        if (!image) return;
        if (pressed) _restSprite = std::exchange(image->sprite, pressedSprite);
        else if (image->sprite == pressedSprite) image->sprite = _restSprite;
    }
}

Ref<IControlEvents> Selectable::Listener() const {
    // The search may find nothing, so callers check the result.
    const GameObject& from = receiver ? *receiver : *gameObject;
    return from.GetComponentInParent<IControlEvents>();
}

void Selectable::Describe(Fields& field) { FIELDS(field, interactable, look, graphic, pressedSprite, receiver); }
