#include "app/LoadingManager.h"
#include "core/GameConfig.h"
#include "core/SortingLayerName.h"
#include "core/platform/NetworkHelper.h"
#include "core/routines/WaitForSignal.h"
#include "data/Invitations.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/world/MissionStat.h"
#include "data/statics/Statics.h"
#include "engine/Log.h"
#include "engine/interface/Canvas.h"
#include "engine/objects/MessageBroker.h"
#include "engine/templates/Template.h"
#include "stage/InGameStarter.h"
#include "team/TeamSystemHelper.h"
#include "ui/SimpleLoading.h"
#include "world/WorldMapManager.h"
#include "world/entry/WorldMapTutorialButtonTrigger.h"
#include "world/hud/WorldMapUI.h"
#include "world/script/WorldMapScriptEventManager.h"
#include "world/touch/WorldTouchController.h"

// What the map teaches, and when

void WorldMapManager::ShowTutorial(std::function<void()> onClosed, E_TUTORIAL_TYPE type) {
    const auto overlay =
        Template::LoadFor<WorldMapTutorial>(WorldMapTutorial::TEMPLATE)->Instantiate<WorldMapTutorial>();
    overlay->Init(type);
    const auto id = overlay->CanvasId();
    overlay->CompleteCallback = [id, onClosed = std::move(onClosed)] {
        MessageBroker::Publish(CanvasDepthChanger::MessagePop{id});
        if (onClosed) onClosed();
    };
    const auto canvas = overlay->GetComponent<Canvas>();
    canvas->SetCamera(_uiCamera);
    canvas->SetSortingLayer(SortingLayerName::UI);
    MessageBroker::Publish(CanvasDepthChanger::MessageDepth{id, SortingLayerName::UI, canvas->sortingOrder + 1, true});
    if (type == E_TUTORIAL_TYPE::event_summer || type == E_TUTORIAL_TYPE::team) IsTutorial = true;

    // Nothing else could close it, and the player would be locked in.
    if (WorldMapTutorialButtonTrigger::Exists(overlay->KeyForClose())) return;
    Log::Warning("The tutorial " + overlay->KeyForClose() + " has no button to point at");
    overlay->OnClose({overlay->KeyForClose()});
}

Routine WorldMapManager::Co_ShowTutorial(E_TUTORIAL_TYPE type) {
    WaitForSignal closed;
    ShowTutorial(closed, type);
    co_await closed.Wait();
}

Routine WorldMapManager::Co_StartTutorial(std::function<void(bool)> callback) {
    ServerModel& model = ServerModel::Instance();
    const bool isFirstWorld = GameConfig::GetWorldInfo() == GameConfig::world_1;
    const bool isTeamDue =
        model.currentStage() >= TeamSystemHelper::Get(Statics::Instance().team, "join_min_level", 40) &&
        !UserFlagExtension::TEAM_POLICY_AGREE.Has();

    if (isFirstWorld && model.currentStage() == 1) {
        model.isBeginnerTutorialFlow = true;
        InGameStarter::Start("STAGE_1", 1);
        callback(LoadingManager::Instance().IsSceneLoading());  // without the stage the player has at least the map
    } else if (isFirstWorld && !model.mission_stat_set.Get("AREA01_ABORTWORK_BROKENWOOD")) {
        model.isBeginnerTutorialFlow = true;
        ShowBars(true, true);
        co_await Co_ShowTutorial(E_TUTORIAL_TYPE::mission_click);
        co_await Co_AwaitMissionList({});
        callback(false);
    } else if (isFirstWorld && ServerDatas::MissionStat::CheckSeason2Tutorial()) {
        ShowBars(true, true);
        co_await SeasonMoveTutorial();
        callback(true);
    } else if (isTeamDue && NetworkHelper::IsOnline() && Invitations::Take("team")) {
        model.isBeginnerTutorialFlow = IsTutorial = true;
        ShowBars(true, true);
        _scriptEventManager->StopIdleEvent();
        co_await Co_ShowTutorial(E_TUTORIAL_TYPE::team);
        _scriptEventManager->StartIdleEvent();
        WorldTouchController::Instance()->SetTouchEnable(true);
        co_await NextFrame();
        IsTutorial = false;
        callback(false);
    } else {
        callback(false);
    }
}

Routine WorldMapManager::SeasonMoveTutorial() {
    ServerModel::Instance().isBeginnerTutorialFlow = IsTutorial = true;
    _scriptEventManager->StopIdleEvent();
    co_await Co_ShowTutorial(E_TUTORIAL_TYPE::season2_click);
    _worldMapUI->SetWorldMapUIEnable(false);
    WorldTouchController::Instance()->SetTouchEnable(false);
    co_await NextFrame();

    co_await Co_PlayScript("season_move_tutorial", false);
    _worldMapUI->SetWorldMapUIEnable(false);
    IsTutorial = false;
    const auto waiting = SimpleLoading::Show(0);
    co_await NextFrame();
    LoadingManager::Instance().MoveWorld(LoadingManager::ESceneType::world_2);
}
