/*
 * Shows the side editor in four states: a story drawn, the same story playing, the missions and
 * the map. OpenTab is the way into each of them, and it loads the editor's scene beside the
 * running one.
 */
#include "tools/mapeditor/SideEditor.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Toggle.h"
#include "engine/objects/Scene.h"
#include "gallery/Exhibit.h"
#include "tools/scriptgraph/ScriptEventEditor.h"

namespace {

void TurnOn(const char* toggle) { GameObject::Find(toggle)->GetComponent<Toggle>()->SetOn(true); }

void OpenTab(const char* tab) {
    // The scene is added only if no editor is found, so a later exhibit uses the one already
    // there.
    if (!GameObject::FindComponent<SideEditor>()) Scene::LoadAdditive("SideEditor");
    Visitor::WaitUntil([=] { return bool(GameObject::Find(tab)); });
    Visitor::Wait(0.1);
    TurnOn(tab);
}

void DrawStory() {
    OpenTab("TabStory");
    GameObject::Find("fileName")->GetComponent<InputField>()->SetText("mill_intro");
    SideEditor::Instance()->ScriptEditor()->Reset();
}

void PlayStory() {
    // Drawn anew before it plays, so this exhibit doesn't rely on "story" having been shown.
    DrawStory();
    SideEditor::Instance()->ScriptEditor()->Play();
}

void ListMissionsOfWorld() { OpenTab("TabMissions"); }

void DrawCells() {
    OpenTab("TabMap");
    TurnOn("gridSwitch");
    TurnOn("cellSwitch");
}

const bool hasSideEditor =
    Exhibit::Add(ERoom::MAP, {
                                 Exhibit::Panel<SideEditor>("story", DrawStory).WithIds(),
                                 Exhibit::Panel<SideEditor>("story_playing", PlayStory).After(3).WithIds(),
                                 Exhibit::Panel<SideEditor>("missions", ListMissionsOfWorld).WithIds(),
                                 Exhibit::Panel<SideEditor>("map", DrawCells).WithIds(),
                             });

}  // namespace
