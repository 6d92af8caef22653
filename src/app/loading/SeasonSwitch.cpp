#include "app/loading/SeasonSwitch.h"

#include "assets/AssetbundleManager.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "core/GameConfig.h"
#include "core/ResourceName.h"
#include "core/WaitForSignal.h"
#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "data/statics/world/Mission.h"
#include "data/statics/world/WorldStructure.h"
#include "engine/files/Resources.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "sound/SoundManager.h"
#include "world/IsoConfig.h"
#include "world/WorldMapManager.h"
#include "world/WorldMapUserFlagDataManager.h"
#include "world/script/MissionScriptEventManager.h"

namespace {

using ESceneType = LoadingManager::ESceneType;

Routine Co_DestroyPrevWorldMap() {
    co_await NextFrame();
    if (const auto map = WorldMapManager::Instance()) GameObject::Destroy(map->gameObject);
    co_await NextFrame();
    MissionScriptEventManager::Instance().Clear();
    co_await NextFrame();
    WorldMapAssetBundleManager::Clear();
    SoundManager::Instance().StopAll();
    co_await NextFrame();
    Resources::UnloadUnused();
    co_await NextFrame();
    SoundManager::Instance().PlayThemaBGM("BGM_Title");
}

Routine Co_ChangeSeasonInfo(ESceneType destination) {
    if (destination == ESceneType::none) {
        Log::Error("No Post Next Scene");
    } else {
        WaitForSignal answered;
        GameConfig::SetWorldMapInfo(GameConfig::EWorldInfo(destination), [answered]() mutable { answered.Signal(); });
        co_await answered.Wait();
    }
    IsoConfig::Instance().Reset();
}

// A reply only adds to these records, so it finds them empty. Without one they stay as they were.
Routine Co_ResetServerModel() {
    ServerModel& model = ServerModel::Instance();
    auto structures = std::exchange(model.structure_stat_set, {});
    auto skins = std::exchange(model.structure_skins_set, {});
    auto characters = std::exchange(model.character_set, {});

    Server& server = Server::Instance();
    Json calls = Json::Array();
    calls.Add(server.structure({}, {}, true).PublishToJsonClass());
    calls.Add(server.skin({}, {}, true).PublishToJsonClass());
    calls.Add(server.character({}, {}, true).PublishToJsonClass());
    WaitForSignal answered;
    const auto isAnswered = std::make_shared<bool>();
    server.batch(
        [=](bool isSuccess) mutable {
            *isAnswered = isSuccess;
            answered.Signal();
        },
        calls);
    co_await answered.Wait();
    if (*isAnswered) co_return;
    model.structure_stat_set = std::move(structures);
    model.structure_skins_set = std::move(skins);
    model.character_set = std::move(characters);
}

// In an event world the missions stay those of the world to come back to.
Routine Co_ResyncStatics() {
    const ServerModel& model = ServerModel::Instance();
    Statics& statics = Statics::Instance();
    statics.mission.Clear();
    for (const auto& [id, mission] : model.total_mission)
        if (mission->world_id == NameOf(GameConfig::PrevWorldMapInfo()) && mission->CheckEnabled())
            statics.mission.Set(id, mission);
    statics.world_structure.Clear();
    for (const auto& [id, structure] : model.total_structure)
        if (structure->world_id == NameOf(GameConfig::GetWorldInfo())) statics.world_structure.Set(id, structure);
    co_await NextFrame();
}

}  // namespace

Routine SeasonSwitch::Co_Initialize(ESceneType destination) {
    constexpr int STEPS = 6;
    LoadingManager& screen = LoadingManager::Instance();
    auto begin = [&screen, step = 0](const char* key) mutable {
        screen.UpdateLoadingInfo(++step, STEPS, ProjectExtensions::Locale(key));
    };
    screen.UpdateLoadingInfo(0, 0, ProjectExtensions::Locale("LOADING"));

    begin("S2_PROC_DESTROY_PREV_WORLDMAP");
    co_await Co_DestroyPrevWorldMap();
    begin("S2_PROC_CHANGE_SEASON_INFO");
    co_await Co_ChangeSeasonInfo(destination);
    begin("S2_PROC_RESET_SERVERMODEL");
    if (!AssetbundleManager::Instance().CheckWorldData()) co_return;  // its alert leads to the title
    co_await Co_ResetServerModel();
    begin("S2_PROC_RESYNC_STATICS");
    co_await Co_ResyncStatics();
    begin("S2_PROC_PRELOAD");
    WorldMapUserFlagDataManager::Instance().Init();
    co_await AssetbundleManager::Co_OpenWorldMapBundles();
    begin("S2_PROC_INIT_WORLDMAP");
    WaitForSignal booted;
    AssetbundleManager::Instance().LoadWorldMapData([booted]() mutable { booted.Signal(); });
    co_await booted.Wait();
    co_await NextFrame();

    screen.LoadScene(ResourceName::SCENE_WORLDMAP, LoadingManager::ELoadingType::SEASON_MOVE, {}, false, true);
}
