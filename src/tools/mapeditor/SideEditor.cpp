/*
 * Shows a panel while the world map is active, and lets toggles switch the grid and the cell
 * display. Awake sets the instance that others reach it by, Start loads the title scene if there
 * is no map yet, and Update follows the map from then on.
 */
#include "tools/mapeditor/SideEditor.h"

#include "core/ResourceName.h"
#include "engine/interface/Button.h"
#include "engine/interface/Toggle.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/Scene.h"
#include "engine/values/Fields.h"
#include "tools/scriptgraph/ScriptEventEditor.h"
#include "world/WorldMapManager.h"

COMPONENT(SideEditor);

void SideEditor::Describe(Fields& field) {
    FIELDS(field, _scriptEventManager, _panel, _grid, _cell, BTN_close, _gridSwitch, _cellSwitch);
}

void SideEditor::Awake() { _instance = this; }

void SideEditor::Start() {
    // Comes before the load, so that the change of scene doesn't take this object away.
    gameObject->KeepAcrossScenes();
    if (!WorldMapManager::Instance()) Scene::Load(ResourceName::SCENE_TITLE);
}

void SideEditor::Update() {
    const auto map = WorldMapManager::Instance();
    const bool isOnMap = map && map->IsActiveAndEnabled();  // it sleeps through a stage
    // Goes on only when the map's state has changed, so the objects aren't switched at each
    // update.
    if (_panel->IsActiveSelf() == isOnMap) return;
    _panel->SetActive(isOnMap);
    // The grid comes back with the map only if its switch is still on.
    _grid->SetActive(isOnMap && _gridSwitch->IsOn());
}

void SideEditor::OnButtonEvent(Button& button) {
    if (BTN_close == &button) GameObject::Destroy(gameObject);
}

void SideEditor::OnToggleEvent(Toggle& toggle) {
    if (_gridSwitch == &toggle) _grid->SetActive(toggle.IsOn());
    if (_cellSwitch == &toggle) _cell->SetActive(toggle.IsOn());
}
