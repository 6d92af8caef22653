/*
 * Creates, finds and removes the objects on the world map, keeps count of the cells they block,
 * and loads their buildings. A table row passes through CreateObject to Create, which reuses the
 * live object or instantiates one, while scenery takes the shorter path of CreateEnvObject.
 * Completions are wrapped by CompletingOnce, so the end of an animation, an immediate callback and
 * OnDisable can all fire the same one. Creating and removing clear _buildComplete, which makes the
 * loading routine search the objects again for one without a building.
 */
#include <algorithm>
#include <type_traits>
#include <utility>

#include "assets/WorldMapAssetBundleManager.h"
#include "core/platform/QORCommon.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/world/WorldStructure.h"
#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/templates/Template.h"
#include "engine/values/Text.h"
#include "world/map/BaseMapObjectData.h"
#include "world/objects/CarpetObject.h"
#include "world/objects/StructureObject.h"
#include "world/objects/WorldObjectManager.h"

// The copies share one slot on the heap. The first call empties the slot before it runs the
// completion, so even a call made from inside that completion finds nothing. An empty completion
// becomes one that does nothing, so callers may invoke the result without testing it.
WorldObject::Completion WorldObjectManager::CompletingOnce(Completion completion) {
    if (!completion) return [] {};
    return [pending = std::make_shared<WorldObject::Completion>(std::move(completion))] {
        if (const auto first = std::exchange(*pending, {})) first();
    };
}

// 1: weak devices show no particles on the map
static constexpr Setting FORCE_DELETE_PARTICLE{"force_delete_particle", 1};

// Both conditions must hold: SD mode and the setting at 1. Only the particle components are
// destroyed; the objects that carry them stay.
static void DropParticlesInLowQuality(const WorldObject& object) {
    if (!QORCommon::IsSDMode()) return;
    if (FORCE_DELETE_PARTICLE() != 1) return;
    for (const Ref<ParticleSystem>& particles : object.gameObject->GetComponentsInChildren<ParticleSystem>(true))
        GameObject::Destroy(Ref<Component>(particles));
}

// An id that the table lacks still completes, after the error is logged, so whoever waits is not
// held up.
void WorldObjectManager::CreateObject(std::string_view id, const std::string& animationId, int layerIndex,
                                      Completion onEnd, EBuildingCreationType type) {
    _buildComplete = false;
    if (const Row row = Statics::Instance().world_structure.Get(id))
        return CreateObject(row, animationId, layerIndex, std::move(onEnd), type);
    Log::Error(Text::Format("WorldStructure : {0}", id));
    if (onEnd) onEnd();
}

void WorldObjectManager::CreateObjectNow(std::string_view id, const std::string& animationId, int layerIndex,
                                         Completion onEnd, EBuildingCreationType type) {
    const bool isAtRest = Text::Contains(animationId, "Idle") || Text::Contains(animationId, "Complete");
    const std::string ownId(id), ownAnimationId(animationId);  // the completion may end whoever holds them
    // With "Idle_1" the completion runs here and is emptied by the exchange, so the creation below
    // has nobody to call. For an unknown id it is left alone, and CreateObject calls it after
    // logging the error.
    if (onEnd && isAtRest && Statics::Instance().world_structure.Has(id)) std::exchange(onEnd, {})();
    CreateObject(ownId, ownAnimationId, layerIndex, std::move(onEnd), type);
}

void WorldObjectManager::CreateObject(const Row& row, const std::string& animationId, int layerIndex, Completion onEnd,
                                      EBuildingCreationType type) {
    using enum ServerStatics::WorldStructure::EType;
    // Must be read before the move, since CompletingOnce never returns an empty completion.
    // Without this test, a creation that nobody waits for would overwrite the pending callback
    // that OnDisable has to release.
    const bool isAwaited = bool(onEnd);
    const Completion completion = CompletingOnce(std::move(onEnd));
    if (isAwaited) _createObjectCallback = completion;
    _buildComplete = false;

    // Each type other than None and Structure is built as a carpet.
    if (row->type() == None) completion();
    else if (row->type() == Structure) CreateStructure(*row, animationId, layerIndex, completion, type);
    else CreateCarpet(*row, animationId, layerIndex, completion, type);
}

template <class Kind>
void WorldObjectManager::Create(const ServerStatics::WorldStructure& row, const std::string& animationId,
                                int layerIndex, Completion completion, EBuildingCreationType type) {
    constexpr bool IS_STRUCTURE = std::is_same_v<Kind, StructureObject>;
    // An object that stands already keeps its place and its record; it is shown again and changes
    // its animation. Only structures have their building updated for the creation type.
    if (const Ref<WorldObject> live = GetStayingObject(row.id)) {
        if (IS_STRUCTURE) live->UpdateBuildingObject(type);
        live->gameObject->SetActive(true);
        return live->ChangeAnimation(animationId, layerIndex, std::move(completion));
    }
    // The row says what to build, the record of the map file supplies the data to set it up with.
    // Without a record nothing is created, but the completion still runs.
    const Record record = RecordOf(row);
    if (!record) {
        Log::Error(Text::Format("(Data)structure 데이터에 값이 없음 : {0}", row.id));
        return completion();
    }

    Ref<Template> original = LoadTemplate(row.resource_name);
    // A row whose own template cannot be loaded falls back to the one that scenery of the same
    // kind uses.
    if (!original) original = IS_STRUCTURE ? _envStructures.original : _envCarpets.original;
    const Ref<WorldObject> object = original->Instantiate<Kind>(_container.Get());
    object->Init(this, row.id, IS_STRUCTURE);
    object->SetObject({}, *record, layerIndex, animationId, type);
    DropParticlesInLowQuality(*object);
    object->CheckArea(CheckArea(*object));
    // Comes last because the completion may run from here, and by then the object should be fully
    // set up.
    object->ChangeAnimation(animationId, layerIndex, std::move(completion));
}

void WorldObjectManager::CreateStructure(const ServerStatics::WorldStructure& row, const std::string& animationId,
                                         int layerIndex, Completion completion, EBuildingCreationType type) {
    Create<StructureObject>(row, animationId, layerIndex, std::move(completion), type);
}

void WorldObjectManager::CreateCarpet(const ServerStatics::WorldStructure& row, const std::string& animationId,
                                      int layerIndex, Completion completion, EBuildingCreationType type) {
    Create<CarpetObject>(row, animationId, layerIndex, std::move(completion), type);
}

void WorldObjectManager::CreateEnvStructure(Record record, EBuildingCreationType type) {
    CreateEnvObject(record, _envStructures, type);
}

void WorldObjectManager::CreateEnvCarpet(Record record, EBuildingCreationType type) {
    CreateEnvObject(record, _envCarpets, type);
}

void WorldObjectManager::CreateEnvObject(Record record, Environment& env, EBuildingCreationType type) {
    // The key is the record's address, not its name: two records with one name both get an object,
    // while asking twice for the same record does nothing.
    if (env.objects.Has(record)) return;
    const auto object = env.original->Instantiate(_container.Get())->GetComponent<WorldObject>();
    object->Init(this, record->Name, env.blindOption);
    object->SetObject({}, *record, 0, std::string(IDLE_KEY), type);
    object->CheckArea(CheckArea(*object));
    env.objects.Add(record, object);
    _buildComplete = false;
}

// One that is on its way out goes at once, and makes room for a new one.
Ref<WorldObject> WorldObjectManager::GetStayingObject(std::string_view id) {
    // Skipping can end the removal and take the object out of the dictionary, so the id is looked
    // up a second time instead of returning the first result.
    if (const auto object = GetObject(id); object && object->IsBeingRemoved()) object->SkipAnimated();
    return GetObject(id);
}

void WorldObjectManager::RemoveObject(std::string_view id, const std::string& aniId, Completion onEnd,
                                      bool bCallBackNow) {
    _buildComplete = false;
    const Completion completion = _removeObjectCallback = CompletingOnce(std::move(onEnd));
    const Ref<WorldObject> object = GetStayingObject(id);
    if (!object) return completion();

    // The callback may run long after this call, so it uses the object's own id and not the view
    // passed in, which may be dead by then. The flag is cleared on the shared table row and
    // therefore outlasts the object.
    object->AnimatedRemove(aniId, [object, completion] {
        if (object) {
            object->Dispose();
            if (const Row row = Statics::Instance().world_structure.Get(object->Id())) row->enable_from_start = false;
            GameObject::Destroy(Ref(object->gameObject));
        }
        completion();
    });
    // The animation still plays on and disposes of the object at its end; its second call of the
    // completion then has no effect.
    if (bCallBackNow) completion();
}

// Whoever waits for an animation would wait through the whole stage. At the map's end nobody waits any more.
void WorldObjectManager::OnDisable() {
    // Each slot is emptied before its completion runs, so a new callback stored by that completion
    // is not lost. A slot may still hold one that ran long ago, which does nothing when called
    // again.
    for (Completion* pending : {&_createObjectCallback, &_removeObjectCallback})
        if (const Completion completion = std::exchange(*pending, {}); completion && IsAlive()) completion();
    StopAllRoutines();
}

std::vector<Ref<WorldObject>> WorldObjectManager::GetTagged(std::string_view tag) const {
    std::vector<Ref<WorldObject>> tagged;
    // Objects whose building has not been loaded yet are passed over, so the result can grow while
    // loading goes on.
    for (const auto& [id, object] : _objectDic)
        if (object && object->HasBuilding() && object->Building()->tag == tag) tagged.push_back(object);
    return tagged;
}

void WorldObjectManager::AddWorldObject(WorldObject& object) {
    // The first object of a name keeps the entry. A later one is not listed, yet its cells are
    // blocked below, because those are kept by address.
    Ref<WorldObject>& entry = _objectDic[object.Id()];
    if (!entry) entry = &object;
    else if (entry != &object && object.Data())  // scenery may share its name
        Log::Error(Text::Format("two world objects are called {0}", object.Id()));

    // The old cells are released before the new ones are counted. An object that covers (5,5) and
    // (6,5) and moves one cell in x frees (5,5), keeps (6,5) at one and adds (7,5). On the first
    // call the list is empty and nothing is released.
    std::vector<TileIndexer>& cells = _blockedCells[&object];
    Block(cells, -1);
    cells.clear();
    const TileIndexer origin{int(object.GridPos().x), int(object.GridPos().y)};
    for (const TileIndexer offset : object.BlockedAreaIndexList()) cells.push_back(origin + offset);
    Block(cells, 1);
}

void WorldObjectManager::RemoveWorldObject(const WorldObject& object) {
    // Releases the cells noted when the object was added, so it doesn't matter whether it has
    // moved since.
    if (const auto blocked = _blockedCells.find(&object); blocked != _blockedCells.end()) {
        Block(blocked->second, -1);
        _blockedCells.erase(blocked);
    }
    // Compares addresses, so that an object with a shared name cannot remove the entry of the one
    // that is listed.
    if (GetObject(object.Id()) == &object) _objectDic.Remove(object.Id());
}

// Counts blockers per cell. Under two overlapping objects the weight is 2; when one leaves it
// falls to 1 and the cell stays closed, and only at 0 can it be walked on again. Cells outside the
// grid are skipped.
void WorldObjectManager::Block(std::span<const TileIndexer> cells, int weight) {
    for (const auto [x, y] : cells) {
        GridNode* node = GetTile(x, y);
        if (!node) continue;
        node->blockingWeight = std::max(0, node->blockingWeight + weight);
        node->walkable = node->blockingWeight == 0;
    }
}

// Only queues the request; UpdateWorldObjectBuilding picks it up later.
void WorldObjectManager::AddAsyncWorldObjectBuilding(std::function<void(Ref<Template>)> callback, std::string url,
                                                     std::string objName, Ref<WorldObject> target) {
    _worldObjectBuildingInfoList.push_back({std::move(callback), std::move(url), std::move(objName), target});
}

void WorldObjectManager::ReportMissingBuilding(std::string_view objName, std::string_view url) {
    Log::Error(Text::Format("{0} is null.", Text::Format("{0}\n{1}", objName, url)));
}

void WorldObjectManager::OnEnable() {
    // OnDisable stops the routine, and a request it had already taken is no longer in the queue.
    // Clearing the flag makes the new routine ask the objects again.
    _buildComplete = false;  // a load may have been cut off
    StartRoutine(UpdateWorldObjectBuilding());
}

Routine WorldObjectManager::UpdateWorldObjectBuilding() {
    while (true) {
        const auto request = TakeNearestBuilding();
        if (!request) {
            // Waits a frame only when there is nothing to load; a request queued just now is taken
            // at once.
            if (!QueueUnbuiltObject()) co_await NextFrame();
            continue;
        }
        // The target may have got its building, or failed, while the request stood in the queue.
        if (request->Target->HasBuilding() || request->Target->HasFailed()) continue;

        // Flag and request are held by the callback itself, since the load may finish after the
        // routine has been stopped and its locals are gone.
        const auto isLoaded = std::make_shared<bool>(false);
        const auto onLoaded = [isLoaded, info = *request](Ref<Template> building) {
            *isLoaded = true;
            if (!building) ReportMissingBuilding(info.ObjName, info.Url);
            if (info.Target && info.Callback) Guarded(*info.Target, "a building", [&] { info.Callback(building); });
        };
        WorldMapAssetBundleManager::GetObjectAsync<Template>(onLoaded, request->Url, request->ObjName);
        while (!*isLoaded) co_await NextFrame();
    }
}

std::optional<WorldObjectManager::WorldObjectBuildingInfo> WorldObjectManager::TakeNearestBuilding() {
    auto& queue = _worldObjectBuildingInfoList;
    // Targets can be destroyed while they wait. They must go first, because the search below reads
    // the position of each one left.
    std::erase_if(queue, [](const WorldObjectBuildingInfo& info) {
        if (!info.Target) Log::Warning("UpdateWorldObjectBuilding - tempInfo.Target is null : " + info.ObjName);
        return !info.Target;
    });
    if (queue.empty()) return std::nullopt;

    const Ref<Camera> camera = Camera::Main();
    // Measured anew for each request, as the camera moves between loads. Without a camera the
    // distances count from the world's origin.
    const Vector2 middle = camera ? Vector2(camera->transform->Position()) : Vector2();
    WorldObjectBuildingInfo* nearest = nullptr;
    float least = 0;
    for (WorldObjectBuildingInfo& info : queue) {  // min_element would measure twice as often
        const float distance = (Vector2(info.Target->transform->Position()) - middle).Length();
        // A strict comparison, so of two equally near the one queued earlier wins.
        if (!nearest || distance < least) nearest = &info, least = distance;
    }
    WorldObjectBuildingInfo taken = std::move(*nearest);
    queue.erase(queue.begin() + (nearest - queue.data()));
    return taken;
}

// Asks the objects in turn to build until one has put a request into the queue. Once a full round
// yields none, _buildComplete spares later frames the search.
bool WorldObjectManager::QueueUnbuiltObject() {
    if (_buildComplete) return false;
    const auto queueFirstOf = [this](const auto& objects) {
        for (const auto& [key, object] : objects) {
            if (!object) continue;
            object->BuildObjectAsync();
            if (!_worldObjectBuildingInfoList.empty()) return true;
        }
        return false;
    };
    // Scenery that shares its name with a listed object is missing from _objectDic, so its own
    // dictionaries are searched too. The && stops at the first one that queues something.
    _buildComplete =
        !queueFirstOf(_objectDic) && !queueFirstOf(_envStructures.objects) && !queueFirstOf(_envCarpets.objects);
    return !_buildComplete;
}
