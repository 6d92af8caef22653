/*
 * Shows one window out of a list. A toggle that goes on hands its index to the menu, which does
 * the switching; one that goes off changes nothing.
 */
#include "tools/mapeditor/SideEditorMenu.h"

#include "engine/interface/Toggle.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(SideEditorMenu);
COMPONENT(SideEditorMenuToggle);

void SideEditorMenu::Describe(Fields& field) { FIELDS(field, _windows); }

void SideEditorMenu::Select(int index) {
    // All are closed first, so the menu needn't remember which one was open.
    for (const auto& window : _windows) window->SetActive(false);
    // The index must lie within _windows, or at() throws.
    _windows.at(size_t(index))->SetActive(true);
}

void SideEditorMenuToggle::Describe(Fields& field) { FIELDS(field, _menu, _index); }

void SideEditorMenuToggle::OnClick(bool isOn) {
    if (isOn) _menu->Select(_index);
}

void SideEditorMenuToggle::OnToggleEvent(Toggle& toggle) { OnClick(toggle.IsOn()); }
