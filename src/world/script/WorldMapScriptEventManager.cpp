#include "world/script/WorldMapScriptEventManager.h"

#include <algorithm>

#include "core/routines/WaitForSignal.h"
#include "data/model/ServerModel.h"
#include "data/model/records/world/Character.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/world/Character.h"
#include "engine/Log.h"
#include "engine/Single.h"
#include "engine/values/Random.h"
#include "server/Server.h"
#include "world/WorldMapManager.h"
#include "world/WorldMapUserFlagDataManager.h"
#include "world/camera/WorldCameraController.h"
#include "world/characters/CharacterManager.h"
#include "world/characters/CharacterObject.h"
#include "world/map/BaseMapObjectData.h"
#include "world/objects/WorldObjectManager.h"
#include "world/script/HVNLuaStateManager.h"
#include "world/script/MissionScriptEventManager.h"
#include "world/script/ScriptEvent.h"

struct WorldMapScriptEventManager::LoadedScript {
    ScriptEvent graph;
    std::set<std::string> actors;
};

namespace {

Ref<CharacterObject> ActorOnMap(const std::string& id) {
    return WorldMapManager::Instance()->CharacterManager()->GetCharacter(id);
}

bool IsActorReady(const std::string& id) {
    const auto character = ActorOnMap(id);
    return character && !character->fixedStatus && character->IsActiveAndEnabled();
}

// Its row, when the character is on the map and the story has left it free.
std::shared_ptr<ServerStatics::Character> UsableCharacter(const std::string& id) {
    const auto record = ServerModel::Instance().character_set.Get(id);
    return record && record->Visible && !record->Fixed && ActorOnMap(id) ? Statics::Instance().character.Get(id)
                                                                         : nullptr;
}

bool StandsIn(const Rect& view, const Component& thing) {
    const Vector3 position = thing.transform->Position();
    return view.Contains(Vector2(position.x, position.y));
}

}  // namespace

WorldMapScriptEventManager::WorldMapScriptEventManager() : _pcIdleScriptEvent(std::make_unique<ScriptEvent>()) {}
WorldMapScriptEventManager::~WorldMapScriptEventManager() = default;

// The share of the view in which people do something
static constexpr Setting WORLD_IDLE_MOTION_CAMERA_RANGE_RATIO{"world_idle_motion_camera_range_ratio", 0.5f};

void WorldMapScriptEventManager::Start() {
    _interactionRatio = WORLD_IDLE_MOTION_CAMERA_RANGE_RATIO();
    WorldMapManager::Instance()->Updater.Add(*this, &WorldMapScriptEventManager::Updater);
}

void WorldMapScriptEventManager::Clear() {
    _pcIdleScriptEvent->ResetData();
    for (const auto& script : _running) script->graph.ResetData();
    _running.clear();
    _waiting.clear();
    _interactableObjectList.clear();
    _isUsable = false;
    if (const auto map = WorldMapManager::Instance()) map->Updater.Remove(*this, &WorldMapScriptEventManager::Updater);
}

// Scripts by name

bool WorldMapScriptEventManager::PlayScriptForce(Callback callback, const std::string& scriptName, bool saveChangedData,
                                                 bool inOverwrite, bool bCheckScriptReadable) {
    const auto isRefused = [&](const LoadedScript& script) {
        return bCheckScriptReadable && !std::ranges::all_of(script.actors, IsActorReady);
    };
    const auto script = inOverwrite || !IsPlaying(scriptName) ? LoadEventFromPackage(scriptName) : nullptr;
    if (!script || isRefused(*script)) {
        if (callback) callback(false);
        return false;
    }

    std::erase(_waiting, script);
    MakeRoomFor(*script);
    _running.push_back(script);
    const auto onEnded = [=, this, &ending = *script](bool isSuccess) {
        OnScriptEnded(ending, isSuccess, saveChangedData, callback);
    };
    return bool(script->graph.StartEvent(onEnded));
}

bool WorldMapScriptEventManager::PlayScriptEvent(Callback callback, const std::string& scriptName, bool inOverwrite,
                                                 bool saveChangedData) {
    if (!_brokenScripts.contains(scriptName))
        return PlayScriptForce(std::move(callback), scriptName, saveChangedData, inOverwrite, true);
    if (callback) callback(false);
    return false;
}

void WorldMapScriptEventManager::PlayCharacterClickEvent(const std::string& characterId) {
    const auto row = UsableCharacter(characterId);
    if (row && !row->IsClickScriptNull()) PlayScriptEvent({}, row->RandomClickScriptName().value_or(""), false, false);
}

auto WorldMapScriptEventManager::LoadEventFromPackage(const std::string& scriptName) -> std::shared_ptr<LoadedScript> {
    if (scriptName.empty()) return nullptr;
    for (const auto& script : _waiting)
        if (script->graph.ScriptName() == scriptName) return script;

    const auto script = std::make_shared<LoadedScript>();
    if (!script->graph.SetScript(HVNLuaStateManager::Instance().GetScript(scriptName), scriptName))
        _brokenScripts.insert(scriptName);
    if (script->graph.PlayDataList().IsEmpty()) return nullptr;

    for (const auto& [id, action] : script->graph.PlayDataList())
        if (const auto* withActor = dynamic_cast<ScriptEventData::I_HasActor*>(action.get()))
            script->actors.insert(withActor->ActorName);
    _waiting.push_back(script);
    return script;
}

void WorldMapScriptEventManager::MakeRoomFor(const LoadedScript& script) {
    for (const auto& other : Scripts(_running)) {
        const bool sharesActor =
            std::ranges::any_of(script.actors, [&](const std::string& id) { return other->actors.contains(id); });
        if (sharesActor || other->graph.ScriptName() == script.graph.ScriptName()) other->graph.Stop(false);
    }
    for (const std::string& id : script.actors)
        if (const auto character = ActorOnMap(id)) character->Stop();
}

// Whoever has called into the graph holds the script, so it outlives its place in the list.
void WorldMapScriptEventManager::OnScriptEnded(LoadedScript& script, bool isSuccess, bool saveChangedData,
                                               const Callback& callback) {
    std::erase_if(_running, [&](const auto& running) { return running.get() == &script; });
    _pcEventType = EPCEventType::IDLE;
    if (script.graph.HasFailed()) _brokenScripts.insert(script.graph.ScriptName());

    if (isSuccess && saveChangedData) {
        Json batch = Json::Array();
        MissionScriptEventManager::GetUpdateObjectJson(batch, script.graph);
        return Server::Instance().batch(callback, batch);
    }
    if (!callback) return;
    if (saveChangedData) Log::Error(script.graph.ScriptName() + " LuaScript Save Fail!");
    callback(isSuccess);
}

bool WorldMapScriptEventManager::IsPlaying(const std::string& scriptName) const {
    return std::ranges::any_of(_running, [&](const auto& script) { return script->graph.ScriptName() == scriptName; });
}

bool WorldMapScriptEventManager::HasCharacterPlayingEventScirpt(const std::string& characterId) const {
    return std::ranges::any_of(_running, [&](const auto& script) { return script->actors.contains(characterId); });
}

// Idling

void WorldMapScriptEventManager::StartIdleEvent() {
    _pcNameList.clear();
    _npcNameList.clear();
    for (const auto& [id, record] : ServerModel::Instance().character_set) {
        const auto row = UsableCharacter(id);
        if (row && (row->type == "PC" || row->type == "SUB_PC")) _pcNameList.push_back(id);
        if (row && row->type == "NPC") _npcNameList.push_back(id);
    }

    _interactableObjectList.clear();
    for (const auto& [id, object] : WorldMapManager::Instance()->ObjectManager()->ObjectList())
        if (object && object->gameObject->IsActiveSelf() && object->Opened() &&
            object->CheckPlayingInterableAnimation())
            _interactableObjectList.push_back(object);

    _isUsable = true;
    _pcEventType = EPCEventType::IDLE;
}

void WorldMapScriptEventManager::StopIdleEvent() {
    _isUsable = false;
    for (const auto& script : Scripts(_running)) script->graph.Stop(false);
}

void WorldMapScriptEventManager::Updater(float) {
    for (const auto& script : Scripts(_running)) script->graph.Update();
    if (!_isUsable) return;
    if (_pcEventType == EPCEventType::INTERACTION) UpdatePCAnimation();
    else UpdatePCIdleEvent();
    UpdateNPCAnimation();
}

void WorldMapScriptEventManager::UpdatePCIdleEvent() {
    ScriptEvent& idle = *_pcIdleScriptEvent;
    if (idle.PlayingEvent()) return idle.Update();
    _pcEventType = EPCEventType::IDLE;
    if (idle.HasFailed()) return;
    if (idle.SetScript(HVNLuaStateManager::Instance().GetScript(PC_IDLE_SCRIPT), PC_IDLE_SCRIPT))
        static_cast<void>(idle.StartEvent([this](bool) { _pcEventType = EPCEventType::INTERACTION; }));
}

// The player's characters go to something near the middle of the view, but not twice in a row to the same.
void WorldMapScriptEventManager::UpdatePCAnimation() {
    const auto isBusy = [this](const std::string& id) { return HasCharacterPlayingEventScirpt(id); };
    if (_pcNameList.empty() || std::ranges::any_of(_pcNameList, isBusy)) return;

    const std::vector<std::string> names = InteractionsInReach();
    if (names.empty()) {
        _prevPCScriptName.clear();
        return UpdatePCIdleEvent();
    }
    _prevPCScriptName = names[std::size_t(Random::Int(0, int(names.size())))];
    PlayScriptEvent({}, _prevPCScriptName, true, false);
}

// How often people do something at an object
static constexpr Setting INTERACTION_POINT_WEIGHT{"interaction_point_weight", 3};
static constexpr Setting ACTION_POINT_WEIGHT{"action_point_weight",
                                             7};  // how often people do something where they stand

// The scripts of objects or those of action points; by their weights when both are there.
std::vector<std::string> WorldMapScriptEventManager::InteractionsInReach() const {
    const Rect reach = WorldCameraController::Instance()->CameraRect(_interactionRatio);
    std::vector<std::string> ofObjects;
    for (const auto& object : _interactableObjectList)
        if (object && object->gameObject->IsActive() && object->GetTargetCharacterType() == ECharacterType::PC &&
            StandsIn(reach, *object))
            ofObjects.push_back(object->GetCurrentScriptName());
    auto ofPoints = WorldMapUserFlagDataManager::Instance().GetEnableActionPointScriptNames(reach);

    for (auto* names : {&ofObjects, &ofPoints})
        if (const auto last = std::ranges::find(*names, _prevPCScriptName); last != names->end()) names->erase(last);
    if (ofObjects.empty() || ofPoints.empty()) return ofObjects.empty() ? ofPoints : ofObjects;

    const int objectWeight = INTERACTION_POINT_WEIGHT();
    const int pointWeight = ACTION_POINT_WEIGHT();
    return Random::Int(0, objectWeight + pointWeight) < objectWeight ? ofObjects : ofPoints;
}

void WorldMapScriptEventManager::UpdateNPCAnimation() {
    const Rect view = WorldCameraController::Instance()->CameraRect(NPC_RANGE_RATIO);
    for (std::size_t i = 0; _isUsable && i < _npcNameList.size(); ++i) {  // a stopped script's callback may end idling
        const std::string& id = _npcNameList[i];
        const auto row = UsableCharacter(id);
        if (!row || row->IsIdleScriptNull() || HasCharacterPlayingEventScirpt(id)) continue;
        if (id == NEVER_CULLED || StandsIn(view, *ActorOnMap(id)))
            PlayScriptEvent({}, row->RandomIdleScriptName().value_or(""), false, false);
    }
}

// Arrivals

auto WorldMapScriptEventManager::GetEnteranceEvents() -> std::vector<EEnteranceEvent>& {
    return Single<std::vector<EEnteranceEvent>>();
}

void WorldMapScriptEventManager::AddEnteranceEvent(EEnteranceEvent event) {
    if (!HasEnteranceEvent(event)) GetEnteranceEvents().push_back(event);
}

void WorldMapScriptEventManager::RemoveEnteranceEvent(EEnteranceEvent event) {
    std::erase(GetEnteranceEvents(), event);
}

bool WorldMapScriptEventManager::HasEnteranceEvent(EEnteranceEvent event) {
    return std::ranges::count(GetEnteranceEvents(), event) > 0;
}

Routine WorldMapScriptEventManager::StartEnteranceEvent() {
    if (HasEnteranceEvent(EEnteranceEvent::FIRST_ENTERANCE)) {
        WaitForSignal ended;
        PlayScriptEvent(ended, ENTERANCE_SCRIPT, true, false);
        co_await ended.Wait();
    }
    ClearAllEnteranceEvents();
}
