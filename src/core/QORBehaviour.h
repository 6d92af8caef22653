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

    void OnButtonEvent(Button&) override {}
    void OnInputFieldEnd(InputField&) override {}
    void OnToggleEvent(Toggle&) override {}
};
