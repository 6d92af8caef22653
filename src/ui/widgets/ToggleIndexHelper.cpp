#include "ui/widgets/ToggleIndexHelper.h"

#include "engine/interface/Toggle.h"
#include "engine/objects/ComponentClasses.h"

COMPONENT(ToggleIndexHelper);

void ToggleIndexHelper::Awake() {
    if (const auto toggle = GetComponent<Toggle>()) toggle->onChange = [this](bool isOn) { OnClick(isOn); };
}

void ToggleIndexHelper::AddListener(int index, Object& listener, std::function<void(int)> onClick) {
    _index = index;
    _listeners.Add(listener, std::move(onClick));
}

void ToggleIndexHelper::RemoveListener(const Object& listener) { _listeners.Remove(listener); }

void ToggleIndexHelper::OnClick(bool isOn) {
    if (isOn) _listeners.Call(_index);
}
