#include "engine/interface/Button.h"

#include <algorithm>

#include "engine/Guard.h"
#include "engine/interface/ControlEvents.h"
#include "engine/objects/ComponentClasses.h"

COMPONENT(Button);

void Button::Click() {
    const auto call = onClick;  // it may replace itself
    if (const auto listener = Listener()) Guarded(*this, "a click", [&] { listener->OnButtonEvent(*this); });
    if (call && IsAlive()) Guarded(*this, "a click", call);
}

void Button::OnPointerClick(const PointerEvent& click) {
    const auto counts = [&](const Ref<IClickJudge>& judge) { return judge->Counts(click); };
    if (IsInteractable() && std::ranges::all_of(gameObject->GetComponents<IClickJudge>(), counts)) Click();
}
