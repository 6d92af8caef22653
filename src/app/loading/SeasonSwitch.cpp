#include "app/loading/SeasonSwitch.h"

#include "assets/AssetbundleManager.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "core/GameConfig.h"
#include "core/ResourceName.h"
#include "core/WorldFiles.h"
#include "core/routines/WaitForAnswer.h"
#include "core/routines/WaitForSignal.h"
#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "data/statics/world/Mission.h"
#include "data/statics/world/WorldStructure.h"
#include "engine/files/Resources.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "server/offline/OfflineValidationDataManager.h"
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

Routine Co_ChangeSeasonInfo(ESceneType destination, bool* isReached) {
    if (destination == ESceneType::none) {
        Log::Error("No Post Next Scene");
    } else {
        const WaitForAnswer answer;
        GameConfig::SetWorldMapInfo(GameConfig::EWorldInfo(destination),
                                    [tell = answer.Receiver()] { tell(!ServerModel::Instance().error); });
        co_await answer.Wait();
        *isReached = answer.IsYes();
    }
    IsoConfig::Instance().Reset();
}

// A reply only adds to these records, so it finds them empty. Without one they are again what they were. The cache is
// not written meanwhile: it has to show either world whole.
Routine Co_ResetServerModel(bool* isReached) {
    ServerModel& model = ServerModel::Instance();
    const bool savesReplies = std::exchange(model.AutoSave, false);
    auto structures = std::exchange(model.structure_stat_set, {});
    auto skins = std::exchange(model.structure_skins_set, {});
    auto characters = std::exchange(model.character_set, {});

    Server& server = Server::Instance();
    Json calls = Json::Array();
    calls.Add(server.structure({}, {}, true));
    calls.Add(server.skin({}, {}, true));
    calls.Add(server.character({}, {}, true));
    const WaitForAnswer answer;
    server.batch(answer.Receiver(), calls);
    co_await answer.Wait();
    *isReached = answer.IsYes();
    if (*isReached) {
        OfflineValidationDataManager::Instance().PutBackUnseenRecords();
        GameConfig::NotePulledWorld();
    } else {
        model.structure_stat_set = std::move(structures);
        model.structure_skins_set = std::move(skins);
        model.character_set = std::move(characters);
    }
    model.AutoSave = savesReplies;
    if (savesReplies) model.SaveAsFile();
}

template <class Table> void TakeRowsOfWorld(Table& table, const Table& whole, GameConfig::EWorldInfo world) {
    table.Clear();
    for (const auto& [id, row] : whole)
        if (row->world_id == NameOf(world)) table.Set(id, row);
}

}  // namespace

void SeasonSwitch::ResyncStatics() {
    const ServerModel& model = ServerModel::Instance();
    TakeRowsOfWorld(Statics::Instance().mission, model.total_mission, GameConfig::PrevWorldMapInfo());
    TakeRowsOfWorld(Statics::Instance().world_structure, model.total_structure, GameConfig::GetWorldInfo());
}

// When the server can't be reached the ride leads back to where it began: what the device has of that world would be
// taken for the next one's, and uploaded over it.
Routine SeasonSwitch::Co_Initialize(ESceneType destination) {
    constexpr int STEPS = 6;
    LoadingManager& screen = LoadingManager::Instance();
    auto begin = [&screen, step = 0](const char* key) mutable {
        screen.UpdateLoadingInfo(++step, STEPS, ProjectExtensions::Locale(key));
    };
    const auto leftWorld = GameConfig::GetWorldInfo(), leftPrevious = GameConfig::PrevWorldMapInfo();
    bool isReached = true;
    screen.UpdateLoadingInfo(0, 0, ProjectExtensions::Locale("LOADING"));

    begin("S2_PROC_DESTROY_PREV_WORLDMAP");
    co_await Co_DestroyPrevWorldMap();
    begin("S2_PROC_CHANGE_SEASON_INFO");
    co_await Co_ChangeSeasonInfo(destination, &isReached);
    begin("S2_PROC_RESET_SERVERMODEL");
    if (isReached) {
        if (!AssetbundleManager::Instance().CheckWorldData()) co_return;  // its alert leads to the title
        co_await Co_ResetServerModel(&isReached);
    }
    if (!isReached) {
        GameConfig::ReturnTo(leftWorld, leftPrevious);
        if (!AssetbundleManager::Instance().CheckWorldData()) co_return;
    }
    begin("S2_PROC_RESYNC_STATICS");
    ResyncStatics();
    co_await NextFrame();
    begin("S2_PROC_PRELOAD");
    WorldMapUserFlagDataManager::Instance().Init();
    co_await AssetbundleManager::Co_OpenWorldMapBundles();
    begin("S2_PROC_INIT_WORLDMAP");
    WaitForSignal booted;
    AssetbundleManager::Instance().LoadWorldMapData(booted);
    co_await booted.Wait();
    co_await NextFrame();

    screen.LoadScene(ResourceName::SCENE_WORLDMAP, LoadingManager::ELoadingType::SEASON_MOVE, {}, false, true);
}
