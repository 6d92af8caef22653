#pragma once

#include "engine/drawing/Sprite.h"
#include "engine/interface/Graphic.h"
#include "engine/interface/Pointer.h"
#include "engine/objects/Component.h"
#include "engine/values/EnumNames.h"

class IControlEvents;

// A control that answers to the player. What happens to it reaches its screen: the nearest component above it
// that takes control events, or the one on the object that its template names as "receiver".
class Selectable : public Component, public IPointerDown, public IPointerUp, public IPointerExit {
public:
    enum class ELook { NONE, TINT, SPRITE, SCALE };

    bool interactable = true;
    ELook look = ELook::SCALE;  // how it shows that it is pressed
    Ref<Graphic> graphic;       // the graphic that shows the press; its own when none is named
    Ref<Sprite> pressedSprite;
    Ref<GameObject> receiver;

    bool IsInteractable() const;  // also false inside a group that isn't interactable
    bool IsPressed() const { return _pressed; }

    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override;
    void OnPointerExit(const PointerEvent&) override;
    void Describe(Fields& field) override;

protected:
    void OnDisable() override;

    Ref<IControlEvents> Listener() const;
    virtual void ShowPressed(bool pressed);

private:
    static constexpr float PRESSED_SCALE = 0.94f, PRESSED_SHADE = 0.82f;

    void SetPressed(bool pressed);

    bool _pressed = false;
    Vector3 _restScale, _pressedScale;
    Color _restColor, _pressedColor;
    Ref<Sprite> _restSprite;
};

constexpr EnumNames NamesOf(Selectable::ELook) { return MembersOf<Selectable::ELook>(); }
