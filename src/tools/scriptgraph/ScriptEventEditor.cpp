/*
 * Loads one Lua story script by name, runs it on the current map and lets it be skipped or started
 * over. Play and Reset both stop the running script before Load puts another into the shared
 * _script, which Update advances and the graph is given to draw. ClearMap takes the interface, the
 * idle event and touches away for the run, and the end callback brings them back. While a mission
 * plays, Play refuses and Reset shows that mission's graph.
 */
#include "tools/scriptgraph/ScriptEventEditor.h"

#include "core/GameConfig.h"
#include "engine/Log.h"
#include "engine/interface/Button.h"
#include "engine/interface/InputField.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "tools/scriptgraph/ScriptEventGraph.h"
#include "world/WorldMapManager.h"
#include "world/hud/MessageWorldMapUI.h"
#include "world/script/HVNLuaStateManager.h"
#include "world/script/MissionScriptEventManager.h"
#include "world/script/WorldMapScriptEventManager.h"
#include "world/touch/WorldTouchController.h"

COMPONENT(ScriptEventEditor);

void ScriptEventEditor::Describe(Fields& field) { FIELDS(field, _folderName, _fileName, _play, _skip, _reset, _graph); }

void ScriptEventEditor::OnEnable() {
    // Prefilled with the one group that Load accepts.
    _folderName->SetText(GameConfig::GetAssetBundlePath(GameConfig::EAssetBundlePath::data_url_lua));
}

void ScriptEventEditor::OnButtonEvent(Button& button) {
    if (_play == &button) Play();
    if (_skip == &button) Skip();
    if (_reset == &button) Reset();
}

void ScriptEventEditor::OnDisable() {
    if (_script.PlayingEvent()) _script.Stop(false);
}

void ScriptEventEditor::ClearMap(bool isClear) {
    const auto map = WorldMapManager::Instance();
    // Without a map or its script manager there is nothing to clear or to give back.
    if (!map || !map->ScriptEventManager()) return;
    MessageBroker::Publish(MessageWorldMapUI::MessageSetAllUIActive{!isClear});
    if (isClear) map->ScriptEventManager()->StopIdleEvent();
    else map->ScriptEventManager()->StartIdleEvent();
    WorldTouchController::Instance()->SetTouchEnable(!isClear);
}

bool ScriptEventEditor::Load() {
    const std::string group = GameConfig::GetAssetBundlePath(GameConfig::EAssetBundlePath::data_url_lua);
    if (_folderName->GetText() != group) {
        Log::Warning(Text::Format("The scripts of this world are those of \"{0}\"", group));
        return false;
    }
    const std::string& name = _fileName->GetText();
    return bool(_script.SetScript(HVNLuaStateManager::Instance().GetScript(name), name));
}

void ScriptEventEditor::Play() {
    if (MissionScriptEventManager::Instance().playingEvent()) return Log::Warning("A mission is being told");
    if (_script.PlayingEvent()) _script.Stop(false);
    if (!Load()) return;
    _graph->Show(&_script);
    // Comes after Load, so a failed load does not clear the map, and before StartEvent, so that
    // the callback's ClearMap(false) has the last word.
    ClearMap(true);
    static_cast<void>(_script.StartEvent([](bool) { ClearMap(false); }));
}

void ScriptEventEditor::Skip() {
    if (_script.PlayingEvent()) _script.SkipAllEvents();
    else if (MissionScriptEventManager::Instance().playingEvent())
        MissionScriptEventManager::Instance().SkipAllEvents();
}

void ScriptEventEditor::Reset() {
    if (_script.PlayingEvent()) _script.Stop(false);
    const bool isNamed = !_fileName->GetText().empty() && !MissionScriptEventManager::Instance().playingEvent();
    // Load runs only when a script is named and no mission plays; otherwise, or when it fails,
    // nullptr makes the graph fall back to the mission's script.
    _graph->Show(isNamed && Load() ? &_script : nullptr);
}

void ScriptEventEditor::Update() { _script.Update(); }
