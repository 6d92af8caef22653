/*
 * Sends the end of a stage down the clear or the fail road and sets the flow state that goes with
 * it. ClearGame and FailGame look at that state first, so a second call during the same ending
 * does nothing. A won tube level goes another way: two coroutines let the board settle, show the
 * loading effect and hand over to the loader in the scene. Init must run before a clear or a fail,
 * because it creates both controllers.
 */
#include "stage/InGameMissionFinisher.h"

#include <algorithm>

#include "core/GameConfig.h"
#include "data/PTEnums.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/goals/InGameMissionChecker.h"
#include "puzzle/goals/MissionManager.h"
#include "server/Server.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameLastpangController.h"
#include "stage/InGameLoader.h"
#include "stage/InGameMissionFinisher_Clear.h"
#include "stage/InGameMissionFinisher_Fail.h"
#include "stage/InGameStarter.h"
#include "stage/display/InGameSettingPanel.h"
#include "stage/display/InGameUI.h"
#include "stage/popups/PopupInGameStart.h"
#include "stage/records/ClearBooks.h"
#include "stage/records/InGameDataManager.h"
#include "stage/tube/EveryoneTubeEffector.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "ui/popup/PopupManager.h"
#include "world/script/WorldMapScriptEventManager.h"

static constexpr float SECONDS_TO_WAIT_FOR_STABLE = 7;  // for one and the same reason

static const Ref<InGameFlowController>& Flow() { return InGameController::Instance().Flow(); }

// Defined here because the header only forward-declares the two controllers, whose full types are
// known at this point.
InGameMissionFinisher::InGameMissionFinisher() = default;
InGameMissionFinisher::~InGameMissionFinisher() = default;

void InGameMissionFinisher::Init() {
    // The clear controller gets this object since it restarts the scene and runs its stable check
    // through it; the fail controller reaches the finisher by other ways.
    _clearController = MakeOwned<InGameMissionFinisher_Clear>(*this);
    _failController = MakeOwned<InGameMissionFinisher_Fail>();
}

void InGameMissionFinisher::ClearGame() {
    if (Flow()->IsLastpang()) return;
    Flow()->SetCurrentStatus(EInGameFlowState::LASTPANG);
    _clearController->ClearGame();
}

void InGameMissionFinisher::ClearGameWithoutLastpang() {
    // A tube level goes on to the next one, so it turns off before the world map events and
    // ProcessClear.
    if (EveryoneTubeManager::it().IsPlaying()) return ProcessEveryoneTubeClearStep();
    if (GameConfig::INGAME_MAP_EDITOR) return;
    // A stage that was failed, played on and then won has had the failed event added, so that one
    // is removed before the clear is added.
    WorldMapScriptEventManager::RemoveEnteranceEvent(WorldMapScriptEventManager::EEnteranceEvent::STAGE_FAILED);
    WorldMapScriptEventManager::AddEnteranceEvent(WorldMapScriptEventManager::EEnteranceEvent::STAGE_CLEAR);
    _clearController->ProcessClear(false);
}

void InGameMissionFinisher::FailGame(bool keepPlayable, std::function<void()> onKeepPlaying) {
    if (Flow()->CurrentStatus() == EInGameFlowState::FAIL) return;
    Flow()->SetCurrentStatus(EInGameFlowState::FAIL);
    // Runs only when the player plays on. The state returns to NORMAL first, so the caller's
    // callback finds a running stage and a later failure gets past the check above.
    _failController->FailGame(keepPlayable, [onKeepPlaying = std::move(onKeepPlaying)] {
        Flow()->SetCurrentStatus(EInGameFlowState::NORMAL);
        if (onKeepPlaying) onKeepPlaying();
        InGameController::Instance().MissionChecker()->TakeUpAgain();
    });
}

void InGameMissionFinisher::RestartGameScene() {
    InGameDataManager::it().SetLastGameResult(0);
    if (const auto& panel = LayerManager::it().InGameUI()->SettingPanel()) panel->ClosePanel();
    InGameStarter::Restart();
}

void InGameMissionFinisher::OpenStageRestartPopup(Parameters parameters, bool isOpenedByItemShop) {
    InGameStarter::Load(MissionManager::it().StageId(), MissionManager::it().WorldId());
    parameters.Set(PopupInGameStart::EParam::IS_RESTART, true);
    // Holds its own copy of the parameters, so it still works if PreProcess calls it after this
    // method has returned.
    const auto show = [parameters] { PopupManager::Instance().Show<PopupInGameStart>(parameters); };
    if (isOpenedByItemShop) show();
    else PopupInGameStart::PreProcess(show);
}

int InGameMissionFinisher::GetLastRankingPoint() const { return ClearBooks::GetRankingPoint(); }

void InGameMissionFinisher::RequestUsedAxItemCall(std::function<void(bool)> onAnswered) {
    const int count = InGameDataManager::it().GetUsedAxItemCount();
    // With no axes to report, the answer comes at once and nothing is sent.
    if (count < 1) {
        if (onAnswered) onAnswered(true);
        return;
    }
    const auto onUsed = [onAnswered = std::move(onAnswered)](bool isTaken) {
        if (isTaken) InGameDataManager::it().RemoveUsedAxItemData();
        if (onAnswered) onAnswered(isTaken);
    };
    // Both id and count go as strings: three axes give one entry with the id of INGAME_AX as its
    // key and "3" as its value.
    const Json counts = Json::Object().Set(std::to_string(PTEnums::INGAME_AX), std::to_string(count));
    Server::Instance().item_use(onUsed, MissionManager::it().TrimmedStageId(), counts, false);
}

void InGameMissionFinisher::ClearEveryoneTube() {
    Flow()->SetCurrentStatus(EInGameFlowState::LASTPANG);
    ProcessEveryoneTubeClearStep();
}

void InGameMissionFinisher::ProcessEveryoneTubeClearStep() { StartRoutine(Co_GoToNextEveryoneTubeLevel()); }

void InGameMissionFinisher::ProcessEveryoneTubeFailStep(std::function<void()> onKeepPlaying) {
    // Passes true for each tube failure; the limit on continues is checked later, by the fail
    // controller.
    FailGame(true, std::move(onKeepPlaying));
}

// A board that never comes to rest doesn't end the run.
Routine InGameMissionFinisher::Co_GoToNextEveryoneTubeLevel() {
    EveryoneTubeManager::it().SetMovingNextLevel(true);
    LayerManager::it().InGameUI()->SetUIButtonTouchable(false);
    InGameLastpangController::LetAllColoursFall();

    const BlockStableJudgeManager& judge = BlockStableJudgeManager::it();
    auto reason = judge.CheckStable(false);
    // The limit counts from the last change of the reason, not from the start. If one reason holds
    // from 10 s and another takes over at 15 s, the wait is given up only after 22 s. A board that
    // is stable at once skips the loop.
    for (double since = Time::scene; reason != EBlockStableJudgeResult::STABLE;) {
        co_await NextFrame();
        const auto next = judge.CheckStable(false);
        if (next != reason) since = Time::scene;
        reason = next;
        if (Time::scene - since <= SECONDS_TO_WAIT_FOR_STABLE) continue;
        Log::Error("EveryoneTube::move to next level unless UNSTABLE - id : " + std::to_string(int(reason)));
        break;
    }
    StartRoutine(Co_LoadNextEveryoneTubeLevel());
}

Routine InGameMissionFinisher::Co_LoadNextEveryoneTubeLevel() {
    EveryoneTubeManager::it().SetReadyForNextLevel();
    const Ref<EffectLayer>& effects = LayerManager::it().EffectLayer();
    if (const auto effector = effects->EveryoneTubeEffector()) effector->HideHiddenLevelEffect();
    effects->DisplayEveryoneTubeLoading();
    // The controllers are cleared only when the loading animation has had its time to open.
    co_await Seconds(EveryoneTubeEffector::LOADING_ANIMATION_OPEN_TIME);
    InGameController::ClearControllers(InGameManagerHandler::EClearType::REMAIN_MIN_COUNT);
    // Relies on a scene object with exactly this name that carries an InGameLoader.
    GameObject::Find("InGameLoader")->GetComponent<InGameLoader>()->GoToNextEveryoneTubeStage();
}
