#pragma once

#include <functional>

#include "engine/interface/Selectable.h"

// A switch; of those with one group at most one is on, and a click leaves that one on.
class Toggle : public Selectable, public IPointerClick {
public:
    Toggle();
    ~Toggle() override;

    Ref<Graphic> mark;                   // shown while it is on
    Ref<Component> group;                // toggles that name the same component exclude one another
    std::function<void(bool)> onChange;  // besides the screen's OnToggleEvent

    bool IsOn() const { return _on; }
    void SetOn(bool on, bool tell = true);

    void OnPointerClick(const PointerEvent&) override;
    void Describe(Fields& field) override;

protected:
    void Awake() override;

private:
    void ShowMark();
    bool _on = false;
};
