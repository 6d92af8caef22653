#include "world/script/WorldMapScriptEventManager.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>
#include <limits>
#include <utility>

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
#include "world/IsoConfig.h"
#include "world/TilePlaces.h"
#include "world/WorldMapManager.h"
#include "world/WorldMapUserFlagDataManager.h"
#include "world/camera/WorldCameraController.h"
#include "world/characters/BubbleController.h"
#include "world/characters/CharacterManager.h"
#include "world/characters/CharacterObject.h"
#include "world/map/BaseMapObjectData.h"
#include "world/objects/WorldObjectManager.h"
#include "world/paths/Pathfinding.h"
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

// Whether whoever stops on this cell would hide somebody, or be hidden. Others who are about to come are given with
// their cells.
bool IsCrowded(TileIndexer cell, const CharacterObject& who, const std::map<std::string, TileIndexer>& others) {
    constexpr int FIGURE_CELLS = 2;  // behind a figure, which it hides
    for (const auto& [id, other] : WorldMapManager::Instance()->CharacterManager()->CharacterObjectList()) {
        if (!other || other.Get() == &who || !other->IsEnable()) continue;
        const auto coming = others.find(id);
        const TileIndexer way =
            (coming != others.end() ? coming->second : ExtensionMethod::ConvertToIndex(other->Destination())) - cell;
        if (std::abs(way.x - way.y) <= 1 && std::abs(way.x + way.y) <= 2 * FIGURE_CELLS) return true;  // on the screen
    }
    return false;
}

}  // namespace

WorldMapScriptEventManager::WorldMapScriptEventManager() : _pcIdleScriptEvent(std::make_unique<ScriptEvent>()) {}
WorldMapScriptEventManager::~WorldMapScriptEventManager() = default;

// The share of the view in which people do something
static constexpr Setting WORLD_IDLE_MOTION_CAMERA_RANGE_RATIO{"world_idle_motion_camera_range_ratio", 0.5f};

void WorldMapScriptEventManager::Start() {
    _reachRatio = WORLD_IDLE_MOTION_CAMERA_RANGE_RATIO();
    WorldMapManager::Instance()->Updater.Add(*this, &WorldMapScriptEventManager::Updater);
}

void WorldMapScriptEventManager::Clear() {
    _pcIdleScriptEvent->ResetData();
    for (const auto& script : _running) script->graph.ResetData();
    _running.clear();
    _waiting.clear();
    _greetedOnTheWay.clear();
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

// Whoever was on the way goes on afterwards, since one can stop behind a tree. Nobody else takes the place meanwhile.
void WorldMapScriptEventManager::PlayCharacterClickEvent(const std::string& characterId) {
    const auto row = UsableCharacter(characterId);
    if (!row || row->IsClickScriptNull()) return;
    const auto character = ActorOnMap(characterId);
    Callback goOn;
    if (character->IsWalking()) {
        const Vector3 destination = character->Destination();
        _greetedOnTheWay[characterId] = ExtensionMethod::ConvertToIndex(destination);
        goOn = [this, characterId, character, destination](bool) {
            _greetedOnTheWay.erase(characterId);
            if (character && !character->IsWalking())
                character->FindPathAndMoveTo({destination}, character->walkingAnimationName(), 0,
                                             CharacterObject::SPEED_ON_CAMERA, {}, {});
        };
    }
    PlayScriptEvent(goOn, row->RandomClickScriptName().value_or(""), false, false);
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

// Nothing that a script has begun outlasts it when it is cut off, but for a walk, which goes on to its end.
static void ReleaseActors(const std::set<std::string>& actors) {
    for (const std::string& id : actors) {
        WorldMapManager::Instance()->BubbleManager()->CloseCharacterBubble(id);
        const auto character = ActorOnMap(id);
        if (!character || character->fixedStatus) continue;
        character->SkipForceMove();
        if (!character->IsWalking()) character->Stop();
    }
}

// Whoever has called into the graph holds the script, so it outlives its place in the list.
void WorldMapScriptEventManager::OnScriptEnded(LoadedScript& script, bool isSuccess, bool saveChangedData,
                                               const Callback& callback) {
    std::erase_if(_running, [&](const auto& running) { return running.get() == &script; });
    _pcEventType = EPCEventType::IDLE;
    if (script.graph.HasFailed()) _brokenScripts.insert(script.graph.ScriptName());
    if (!isSuccess) ReleaseActors(script.actors);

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

// Small scenes at things

void WorldMapScriptEventManager::PlayObjectClickEvent(const std::string& scriptName) {
    if (!IsPlaying(scriptName)) PlaySmallScene(scriptName, true);
}

// A script that was refused before has chosen its people then.
void WorldMapScriptEventManager::PlaySmallScene(const std::string& scriptName, bool isTapped) {
    EndSmallScene();
    std::erase_if(_waiting, [&](const auto& script) { return script->graph.ScriptName() == scriptName; });
    _isAnsweringTap = isTapped;
    const bool isPlayed = PlayScriptForce({}, scriptName, false, true, true);
    _isAnsweringTap = false;
    if (isPlayed) _prevPCScriptName = scriptName;
}

void WorldMapScriptEventManager::EndSmallScene() {
    for (const auto& script : Scripts(_running))
        if (script->graph.ScriptName() == _prevPCScriptName) script->graph.Stop(false);
}

// Where nobody sees them people hurry, so they come from anywhere by themselves. After a tap the player waits for them.
static bool HasWay(const CharacterObject& character, TileIndexer cell, float longest) {
    const Vector3 here = character.isoTransform()->Position();
    if (ExtensionMethod::ConvertToIndex(here) == cell) return true;
    bool isFound = false;
    const auto measure = [&](const PathResult& way) {
        float length = 0;
        Vector3 from = here;
        for (const Vector3 point : way.path) length += (point - std::exchange(from, point)).Length();
        isFound = way.success && length <= longest * IsoConfig::Instance().SNAP_SIZE_ON_ISO();
    };
    PathRequest request;
    request.pathStart = here;
    request.pathEnd = ExtensionMethod::ConvertToIsoPosition(cell);
    Pathfinding().FindPath(*WorldMapManager::Instance()->ObjectManager()->Grid(), request, measure);
    return isFound;
}

bool WorldMapScriptEventManager::CanComeTo(const std::string& characterId, TileIndexer cell,
                                           const std::map<std::string, TileIndexer>& others) const {
    const auto character = ActorOnMap(characterId);
    if (!IsActorReady(characterId) || character->CurrentAlpha() == 0 || HasCharacterPlayingEventScirpt(characterId))
        return false;
    const Vector2 place = ExtensionMethod::ConvertToWorldPosition(cell);
    if (!WorldCameraController::Instance()->CameraRect(SCENE_RANGE_RATIO).Contains(place)) return false;

    std::map<std::string, TileIndexer> coming = others;
    coming.insert(_greetedOnTheWay.begin(), _greetedOnTheWay.end());
    return !IsCrowded(cell, *character, coming) &&
           HasWay(*character, cell, _isAnsweringTap ? SHORT_WAY : std::numeric_limits<float>::max());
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
    _pcIdleScriptEvent->ResetData();
}

void WorldMapScriptEventManager::StopIdleEvent(bool onFoot) {
    _isUsable = false;
    for (const auto& script : Scripts(_running)) script->graph.Stop(false);
    WorldMapManager::Instance()->ResetCharacters(onFoot);
}

void WorldMapScriptEventManager::Updater(float) {
    for (const auto& script : Scripts(_running)) script->graph.Update();
    if (!_isUsable) return;
    if (ArePCsHidden()) EndSmallScene();                 // nobody sees it
    if (!ArePCsFree()) _pcIdleScriptEvent->ResetData();  // they rest when they have ended what they do
    else if (_pcEventType == EPCEventType::INTERACTION) UpdatePCAnimation();
    else UpdatePCIdleEvent();
    UpdateNPCAnimation();
}

// Popups and the choice of skins hide them.
bool WorldMapScriptEventManager::ArePCsHidden() const {
    const auto isHidden = [](const std::string& id) { return !ActorOnMap(id) || ActorOnMap(id)->CurrentAlpha() == 0; };
    return std::ranges::all_of(_pcNameList, isHidden);
}

bool WorldMapScriptEventManager::ArePCsFree() const {
    const auto isBusy = [this](const std::string& id) { return HasCharacterPlayingEventScirpt(id); };
    return !ArePCsHidden() && !IsPlaying(_prevPCScriptName) &&  // a thing may play alone
           std::ranges::none_of(_pcNameList, isBusy);
}

void WorldMapScriptEventManager::UpdatePCIdleEvent() {
    ScriptEvent& idle = *_pcIdleScriptEvent;
    if (idle.PlayingEvent()) return idle.Update();
    _pcEventType = EPCEventType::IDLE;
    if (idle.HasFailed()) return;
    if (idle.SetScript(HVNLuaStateManager::Instance().GetScript(PC_IDLE_SCRIPT), PC_IDLE_SCRIPT))
        static_cast<void>(idle.StartEvent([this](bool) { _pcEventType = EPCEventType::INTERACTION; }));
}

// The player's characters go to something near the middle of the view, and to the same again once all had their turn.
void WorldMapScriptEventManager::UpdatePCAnimation() {
    if (_pcNameList.empty()) return;
    std::set<std::string> names = SmallScenesInReach();
    if (names.empty()) {
        _triedSmallScenes.clear();
        return UpdatePCIdleEvent();
    }
    if (names.size() > 1) names.erase(_prevPCScriptName);
    const std::string name = *std::next(names.begin(), Random::Int(0, int(names.size())));
    _triedSmallScenes.insert(name);
    if (!_brokenScripts.contains(name)) PlaySmallScene(name, false);
}

// How often people do something at an object
static constexpr Setting INTERACTION_POINT_WEIGHT{"interaction_point_weight", 3};
static constexpr Setting ACTION_POINT_WEIGHT{"action_point_weight",
                                             7};  // how often people do something where they stand

// The scripts of objects or those of action points; by their weights when both are there.
std::set<std::string> WorldMapScriptEventManager::SmallScenesInReach() const {
    const Rect reach = WorldCameraController::Instance()->CameraRect(_reachRatio);
    std::set<std::string> ofObjects, ofPoints;
    for (const auto& object : _interactableObjectList)
        if (object && object->gameObject->IsActive() && object->GetTargetCharacterType() == ECharacterType::PC &&
            StandsIn(reach, *object))
            ofObjects.insert(object->GetCurrentScriptName());
    for (const std::string& name : WorldMapUserFlagDataManager::Instance().GetEnableActionPointScriptNames(reach))
        ofPoints.insert(name);

    for (auto* names : {&ofObjects, &ofPoints})
        std::erase_if(*names, [this](const std::string& name) { return _triedSmallScenes.contains(name); });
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
