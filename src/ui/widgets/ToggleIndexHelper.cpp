#include "ui/widgets/ToggleIndexHelper.h"

#include "engine/interface/Toggle.h"
#include "engine/objects/ComponentClasses.h"

COMPONENT(ToggleIndexHelper);

void ToggleIndexHelper::Awake() {
    if (const auto toggle = GetComponent<Toggle>()) toggle->onChange = [this](bool isOn) { OnClick(isOn); };
}

void ToggleIndexHelper::AddListener(int index, Object& listener, std::function<void(int)> onClick) {
    _index = index;
    _listeners.push_back({&listener, std::move(onClick)});
}

void ToggleIndexHelper::RemoveListener(const Object& listener) {
    std::erase_if(_listeners, [&](const Listener& known) { return known.owner == &listener; });
}

void ToggleIndexHelper::OnClick(bool isOn) {
    if (!isOn) return;
    for (const Listener& listener : std::vector(_listeners))
        if (listener.owner) listener.onClick(_index);
}
