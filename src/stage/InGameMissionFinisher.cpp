#include "stage/InGameMissionFinisher.h"

#include "puzzle/board/LayerManager.h"
#include "stage/InGameDataManager.h"
#include "stage/InGameStarter.h"
#include "stage/display/InGameSettingPanel.h"
#include "stage/display/InGameUI.h"

void InGameMissionFinisher::ClearGame() {
    InGameDataManager::it().OnStageCleared();
    LayerManager::it().InGameUI()->EndStage();
}

void InGameMissionFinisher::FailGame(bool /*keepPlayable*/, std::function<void()> /*onKeepPlaying*/) {
    InGameDataManager::it().OnStageFailed(EMissionResult::FAIL, [] { LayerManager::it().InGameUI()->EndStage(); });
}

void InGameMissionFinisher::RestartGameScene() {
    InGameDataManager::it().SetLastGameResult(0);
    LayerManager::it().InGameUI()->SettingPanel()->ClosePanel();
    InGameStarter::Restart();
}
