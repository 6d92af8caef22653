#pragma once

#include <functional>

#include "core/listeners/Observable.h"
#include "engine/objects/Component.h"

// On one of several toggles: says which of them it is when it goes on.
class ToggleIndexHelper : public Component {
public:
    void AddListener(int index, Object& listener, std::function<void(int index)> onClick);
    void RemoveListener(const Object& listener);
    void OnClick(bool isOn);  // called by the toggle

protected:
    void Awake() override;

private:
    int _index = 0;
    Listeners<int> _listeners;
};
