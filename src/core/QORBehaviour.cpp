/*
 * Passes the events of buttons, input fields and toggles outwards, one listener at a time, until a
 * component overrides the hook or no listener is left.
 */
#include "core/QORBehaviour.h"

#include <algorithm>

#include "engine/objects/GameObject.h"

void QORBehaviour::OnButtonEvent(Button& button) {
    if (const auto outer = OuterListener()) outer->OnButtonEvent(button);
}

void QORBehaviour::OnInputFieldEnd(InputField& field) {
    if (const auto outer = OuterListener()) outer->OnInputFieldEnd(field);
}

void QORBehaviour::OnToggleEvent(Toggle& toggle) {
    if (const auto outer = OuterListener()) outer->OnToggleEvent(toggle);
}

// The next one on this object, or else the nearest above it.
Ref<IControlEvents> QORBehaviour::OuterListener() const {
    if (!IsAlive()) return nullptr;
    const auto here = gameObject->GetComponents<IControlEvents>();
    auto next = std::ranges::find(here, static_cast<const IControlEvents*>(this), &Ref<IControlEvents>::Get);
    // The step past this component matters: the search finds it first, and returning it would make
    // the hook call itself without end.
    if (next != here.end() && ++next != here.end()) return *next;
    return gameObject->Parent() ? gameObject->Parent()->GetComponentInParent<IControlEvents>() : nullptr;
}
