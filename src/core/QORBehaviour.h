#pragma once

#include <string_view>

#include "engine/interface/ControlEvents.h"
#include "engine/objects/Component.h"

// Base of the game's components. A screen overrides the hooks of its controls and branches on the control it
// is given; code also calls them with one of the screen's own controls, to act as if the player had.
class QORBehaviour : public Component, public IControlEvents {
public:
    // The component of the class on this object: what is there already, or a new one.
    template <class T> Ref<T> AddComponent() { return gameObject->GetOrAddComponent<T>(); }

    template <class T> void RemoveComponent() { GameObject::Destroy(Ref<Component>(GetComponent<T>())); }

    // What a component doesn't handle goes outwards, to the screen around it.
    void OnButtonEvent(Button& button) override;
    void OnInputFieldEnd(InputField& field) override;
    void OnToggleEvent(Toggle& toggle) override;

private:
    Ref<IControlEvents> OuterListener() const;
};
