/*
 * Pairs a menu that holds a list of windows with toggles that each know the menu and one index
 * into it.
 */
#pragma once

#include <vector>

#include "core/QORBehaviour.h"

// Tabs, of which one is open.
class SideEditorMenu : public QORBehaviour {
public:
    void Select(int index);
    void Describe(Fields& field) override;

protected:
    // Opens the first window, so the list must not be empty.
    void Start() override { Select(0); }

private:
    std::vector<Ref<GameObject>> _windows;
};

class SideEditorMenuToggle : public QORBehaviour {
public:
    void OnClick(bool isOn);
    void OnToggleEvent(Toggle& toggle) override;
    void Describe(Fields& field) override;

private:
    Ref<SideEditorMenu> _menu;
    // Place in the menu's _windows, from 0.
    int _index = 0;
};
