#include "world/boot/WorldMapLoader.h"

#include "app/LoadingManager.h"
#include "assets/AssetbundleManager.h"
#include "core/routines/WaitForSignal.h"
#include "engine/objects/ComponentClasses.h"
#include "world/WorldMapManager.h"

COMPONENT(WorldMapLoader);

void WorldMapLoader::Start() { StartRoutine(Co_Enter()); }

Routine WorldMapLoader::Co_Enter() {
    const auto isSceneChanging = [] { return LoadingManager::Instance().IsSceneLoading(); };
    co_await Until([&] { return !isSceneChanging(); });
    WaitForSignal built;
    AssetbundleManager::Instance().LoadWorldMapData(built);
    co_await built.Wait();

    // Whoever leaves in the middle of their arrival must not take its popups along.
    const Ref<WorldMapManager> map = WorldMapManager::Instance();
    RoutineHandle entry = StartRoutine(map->Co_Initialize());
    co_await Until([&] { return !entry || !map || isSceneChanging(); });
    entry.Stop();
}
