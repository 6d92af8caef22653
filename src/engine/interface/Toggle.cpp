/*
 * Switches a mark on and off and lets the toggles of one group exclude one another. Clicks and
 * code both go through SetOn, which shows the mark, switches the others off and then reports.
 */
#include "engine/interface/Toggle.h"

#include <algorithm>
#include <vector>

#include "engine/Guard.h"
#include "engine/interface/ControlEvents.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(Toggle);

static std::vector<Toggle*>& AllToggles() {
    static auto* toggles = new std::vector<Toggle*>;
    return *toggles;
}

Toggle::Toggle() { AllToggles().push_back(this); }
Toggle::~Toggle() { std::erase(AllToggles(), this); }

void Toggle::Awake() { ShowMark(); }

void Toggle::ShowMark() {
    if (!mark) return;
    if (transform->IsChildOf(*mark->transform)) mark->SetEnabled(_on);  // else it would switch itself off
    else mark->gameObject->SetActive(_on);
}

void Toggle::SetOn(bool on, bool tell) {
    if (on == _on) return;
    _on = on;
    ShowMark();
    if (on && group) {
        // Collected first, as references that notice a loss, because the listeners called in the
        // loop may create or destroy toggles.
        std::vector<Ref<Toggle>> others;
        for (Toggle* other : AllToggles())
            if (other != this && other->_on && other->group == group) others.emplace_back(other);
        for (auto& other : others)
            if (other) other->SetOn(false, tell);
    }
    if (!tell) return;
    // Copied, since the listener may replace onChange or destroy this toggle.
    const auto call = onChange;
    if (const auto listener = Listener()) Guarded(*this, "a switch", [&] { listener->OnToggleEvent(*this); });
    if (call && IsAlive()) Guarded(*this, "a switch", [&] { call(on); });
}

void Toggle::OnPointerClick(const PointerEvent&) {
    // In a group this asks for on, which SetOn ignores when it is on already.
    if (IsInteractable()) SetOn(!_on || group);
}

void Toggle::Describe(Fields& field) {
    Selectable::Describe(field);
    field("isOn", _on);
    FIELDS(field, mark, group);
}
