/*
 * Runs path searches on request and hands out their results later. RequestPath searches at once,
 * but the result goes into a queue that Update empties in the next round, so a caller never gets
 * its callback while it is still asking. Failures take the same way.
 */
#include "world/paths/PathRequestManager.h"

#include "engine/Log.h"
#include "world/WorldMapManager.h"
#include "world/objects/WorldObjectManager.h"

namespace {

// Null while there is no map; both callers allow for that.
Ref<WorldObjectManager> ObjectsOfTheMap() {
    const auto map = WorldMapManager::Instance();
    return map ? map->ObjectManager() : nullptr;
}

}  // namespace

Ref<PathRequestManager> PathRequestManager::Instance() {
    if (_instance) return _instance;
    const auto objects = ObjectsOfTheMap();
    Transform* parent = objects ? objects->Container().Get() : nullptr;
    return _instance = GameObject::Create("PathRequestManager", parent)->AddComponent<PathRequestManager>();
}

void PathRequestManager::RequestPath(const PathRequest& request) {
    const auto objects = ObjectsOfTheMap();
    WorldGrid* grid = objects ? objects->Grid() : nullptr;
    if (!grid) {
        Log::Error("A path is requested before the walk grid is built");
        // Queued like a real result, so the caller still hears of the failure.
        return FinishedProcessingPath({request.id, request.index, {}, false, request.callback});
    }
    _pathfinding.FindPath(*grid, request, [this](PathResult result) { FinishedProcessingPath(std::move(result)); });
}

void PathRequestManager::FinishedProcessingPath(PathResult result) { _results.push_back(std::move(result)); }

// What a callback requests waits for the next frame, and so does what follows a callback that throws.
void PathRequestManager::Update() {
    // The count is fixed beforehand, because callbacks may add results during the loop.
    for (auto due = _results.size(); due > 0; --due) {
        const PathResult result = std::move(_results.front());
        // Removed before its callback runs, so a throw can't lead to a second delivery.
        _results.pop_front();
        if (result.callback) result.callback(result.id, result.index, result.path, result.success);
    }
}
