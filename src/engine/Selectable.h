#pragma once

#include "engine/Component.h"
#include "engine/Graphic.h"
#include "engine/Pointer.h"

// A control that answers to the player. What happens to it reaches its screen: the nearest component above it
// that takes control events.
class IControlEvents;

class Selectable : public Component, public IPointerDown, public IPointerUp, public IPointerExit {
public:
    enum class ELook { NONE, TINT, SPRITE, SCALE };

    bool interactable = true;
    ELook look = ELook::SCALE;           // how it shows that it is pressed
    Ref<Graphic> graphic;                // what shows it; its own one when none is named

    bool IsInteractable() const;         // with all groups around it
    bool IsPressed() const { return _pressed; }

    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override;
    void OnPointerExit(const PointerEvent&) override;
    void Describe(Fields& field) override;

protected:
    Ref<IControlEvents> Listener() const;
    virtual void ShowPressed(bool pressed);

private:
    bool _pressed = false;
};
