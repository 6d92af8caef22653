#include "stage/InGameStarter.h"

#include "app/LoadingManager.h"
#include "app/SceneParamManager.h"
#include "core/GameConfig.h"
#include "core/lists/StringHelper.h"
#include "data/model/records/Ranking.h"
#include "data/statics/LocaleUrl.h"
#include "data/statics/Statics.h"
#include "device/AnalyticsManager.h"
#include "engine/values/Text.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/stage/StageDataManager.h"
#include "puzzle/stage/StageFileImporter.h"
#include "stage/InGame.h"
#include "stage/InGameController.h"
#include "stage/InGameLoader.h"
#include "stage/items/InGameItemManager.h"
#include "stage/records/InGameDataManager.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "ui/popup/SimplePopup.h"
#include "world/WorldMapManager.h"

static constexpr int EPISODE_TUBE = 9998;

static void HideWorldMap() {
    if (const Ref<WorldMapManager> map = WorldMapManager::Instance()) map->Hide();
}

static void StopBuilding() {
    if (const auto stage = GameObject::FindComponent<InGame>()) stage->Clear();
}

void InGameStarter::EndRunningStage() {
    StopBuilding();
    if (InGameController::IsRunning()) InGameController::ClearControllers(InGameManagerHandler::EClearType::REMOVE_ALL);
}

static std::optional<StageData> Read(const std::optional<ServerStatics::StageIntegrated>& row) {
    return row ? StageFileImporter::ImportWithCompressedData(row->data) : std::nullopt;
}

void InGameStarter::Start(const std::string& stageId, int episode) {
    if (!Read(Statics::Instance().GetStage(stageId, episode)))
        return SimplePopup::Alert(ServerStatics::LocaleUrl::GetText("STAGE_NOT_AVAILABLE"));
    EndRunningStage();  // first: it lifts what the old stage forbids, and Load sets what the new one does
    _isTube = false;    // the map does so too, but not without the server
    Load(stageId, episode);
    MissionManager::it().SetWorldId(episode);
    MissionManager::it().SetStageId(stageId);
    LoadingManager::Instance().LoadScene("GameMain", LoadingManager::ELoadingType::DAILY_PICTURE, [] {
        if (GameConfig::INGAME_TESTER || GameConfig::BRIEF_LOADER) return;
        HideWorldMap();
        AnalyticsManager::Level_N_Start(MissionManager::it().TrimmedStageId());
    });
}

void InGameStarter::StartEveryoneTube() {
    if (!EveryoneTubeManager::it().LoadNextStage()) return;
    EndRunningStage();
    _lastGameType = ELastGameType::EVERYONE_TUBE;
    InGameDataManager::it().CacheEveryoneTubeCoreData();
    InGameDataManager::it().SetCurrentEpId(EPISODE_TUBE);
    LoadingManager::Instance().LoadScene("GameMain", LoadingManager::ELoadingType::DAILY_PICTURE, [] {
        if (GameConfig::INGAME_TESTER) return;
        HideWorldMap();
        _isTube = true;
    });
}

// Its file is read anew, since the turns that the server adds are added to those of the file. The level of a
// tube run gets none, and is not the one that the current id names.
void InGameStarter::Restart() {
    SceneParamManager::Instance().SetStageStartParam();
    AnalyticsManager::Level_N_Retry(MissionManager::it().TrimmedStageId());
    StopBuilding();
    InGameController::ClearControllers(InGameManagerHandler::EClearType::REMAIN_ALL);
    const InGameDataManager& record = InGameDataManager::it();
    if (record.CurrentEpId() != EPISODE_TUBE) Load(record.CurrentStageId(), record.CurrentEpId());
    LoadingManager::Instance().RestartInGame([] {
        if (const auto loader = GameObject::FindComponent<InGameLoader>()) loader->Init(true);
    });
}

bool InGameStarter::Load(const std::string& stageId, int episode) {
    const auto row = Statics::Instance().GetStage(stageId, episode);
    auto stage = Read(row);
    if (!stage) return false;
    InGameDataManager& record = InGameDataManager::it();
    record.SetCurrentStageId(stageId);
    record.SetCurrentEpId(episode);
    record.SetCurrentUiMode(row->ui_mode);
    SetData(*stage, *row);
    AddNotAllowedPassiveItem(*row);
    StageDataManager::it().stageData = std::move(*stage);
    SceneParamManager::Instance().SetStageStartParam();
    return true;
}

bool InGameStarter::IsHard() {
    constexpr int HARD = 1;
    return !IsHighLevel() && InGameDataManager::it().CurrentUiMode() == HARD;
}

// The turns that a stage of the ranking event gets on top, by the player's level there.
static int AddedTurns() {
    const int level = ServerDatas::Ranking::GetMyLevel();
    for (const auto& [id, row] : Statics::Instance().ranking_stage)
        if (row->stage == level && row->type == 1) return row->add_turn;
    return 0;
}

void InGameStarter::SetData(StageData& stage, const ServerStatics::Stage& row) {
    _lastGameType = _isHighLevel ? ELastGameType::HIGH_LEVEL : ELastGameType::NORMAL;
    if (GameConfig::INGAME_MAP_EDITOR) return;
    if (row.turn > 0) stage.turnCount = row.turn;
    if (_isHighLevel) stage.turnCount += AddedTurns();
}

// What is kept from new players, in the stages that the ranking event draws again, is free there.
void InGameStarter::AddNotAllowedPassiveItem(const ServerStatics::Stage& row) {
    InGameItemManager::it().SetAllowedPassiveItem();
    if (_isHighLevel) return;
    for (const int item : StringHelper::StringToList(row.not_allowed_item, ',').value_or(std::vector<int>()))
        InGameItemManager::it().AddNotAllowedItem(item);
}
