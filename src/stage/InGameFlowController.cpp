#include "stage/InGameFlowController.h"

#include "app/LoadingManager.h"
#include "app/SceneParamManager.h"
#include "assets/AssetbundleManager.h"
#include "core/GameConfig.h"
#include "core/listeners/ObserverManager.h"
#include "data/model/ServerModel.h"
#include "data/statics/Setting.h"
#include "engine/Log.h"
#include "engine/objects/Scene.h"
#include "events/EventHelper.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/background/InGameBGPainter.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/cycle/ComboMatchManager.h"
#include "puzzle/cycle/shuffle/InGameBlockShuffler.h"
#include "puzzle/goals/InGameMissionChecker.h"
#include "puzzle/obstacles/InGameFacilityController.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "puzzle/obstacles/weather/WeatherManager.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"
#include "stage/InGameMissionFinisher.h"
#include "stage/InGameStarter.h"
#include "stage/InGameTouchController.h"
#include "stage/InGameTurnCounter.h"
#include "stage/display/InGameUI.h"
#include "stage/events/InGameEventManager.h"
#include "stage/popups/PopupInGameStart.h"
#include "stage/tutorials/InGameTutoManager.h"
#include "ui/popup/PopupManager.h"
#include "world/hud/TopCoinUI.h"

static constexpr const char* CLEAR_MUSIC = "BGM_StageClear";

void InGameFlowController::Init() { _status = _subStatus = EInGameFlowState::NORMAL; }

void InGameFlowController::OnBlockMatched(const std::vector<RemovalRecord>& infos) {
    ObserverManager::it().Dispatch(EObserverEventKey::INGAME_BLOCK_MATCHED, {{"info", infos}});
    BlockBoardManager::it().HintFinder().ClearHint();
    BlockStableJudgeManager::it().Look();
}

void InGameFlowController::OnStable() {
    if (IsLastpang()) return;  // the bonus phase waits for the board by itself
    ComboMatchManager::it().ClearMatchInfos();
    StartRoutine(Co_DoJobsAfterStable());
}

// Whoever moves the board here leads back to OnStable once it rests again. An event may not be done by then: its own
// pass gives the player the next turn.
Routine InGameFlowController::Co_DoJobsAfterStable() {
    HintFinder& hints = BlockBoardManager::it().HintFinder();
    if (MissionBlockManager::it().HasRemainStableJobs()) {
        StartRoutine(MissionBlockManager::it().Co_DoRemainStableJobs());
        co_return;
    }
    if (WeatherManager::it().Process()) {
        hints.ClearHint();
        co_return;
    }
    if (_eventsInMiddleTurn) co_return;
    co_await (_eventsInMiddleTurn = StartRoutine(InGameEventManager::it().DoEventInMiddleTurn()));

    const auto touch = InGameController::Instance().Touch();
    touch->SetIsTouchable(false);
    co_await BlockStableJudgeManager::RunStableCheck(this, 0);
    touch->SetIsTouchable(true);
    if (InGameController::Instance().Facility()->Process()) hints.ClearHint();
    else SetIdle(false);
}

void InGameFlowController::SetIdle(bool /*isOneCycleComplete*/) {
    if (BlockStableJudgeManager::it().CheckStable(true) != EBlockStableJudgeResult::STABLE) return;
    if (!InGameController::Instance().MissionChecker()->IsClearOrFail()) ReadyForNext();
}

void InGameFlowController::ReadyForNext() {
    BlockSlidingManager::it().ClearVelocityInfo();
    InGameController::Instance().Touch()->ReadyForNextTurn();
    if (BlockBoardManager::it().CheckMatchingBlockExist()) OnOneFlowCompleted();
    else Shuffle();
}

void InGameFlowController::Shuffle() {
    InGameController::Instance().BlockShuffler()->Shuffle(WhileThere(*this, [this](bool hasMove) {
        if (hasMove) return OnOneFlowCompleted();
        const bool hasCheeseBalls = LayerManager::it().BlockLayer()->HasBlockByType(EBlockType::CHEESE_BALL);
        if (hasCheeseBalls && BlockRemovalManager::it().RemoveCheeseBallByShuffle()) return;
        InGameController::Instance().MissionFinisher()->FailGame(false,
                                                                 WhileThere(*this, [this] { OnKeepPlayingOnFail(); }));
    }));
}

void InGameFlowController::OnOneFlowCompleted() {
    InGameTutoManager& tutorial = InGameTutoManager::it();
    tutorial.SetStatus(EIngameTutoStatus::ONE_CYCLE_COMPLETED);
    if (BlockBoardManager::it().HintFinder().HintRequired()) LayerManager::it().EffectLayer()->StartHint();
    InGameController::Instance().Touch()->SetIsTouchable(true);
    if (tutorial.HasTutorialAt(InGameController::Instance().TurnCounter()->RemainTurn())) tutorial.ShowTutorial();
}

void InGameFlowController::OnKeepPlayingOnFail() {
    if (const auto& effects = LayerManager::it().EffectLayer()) effects->StopHint();
    ReadyForNext();
}

// Behind the next stage's popup. The celebration has left the lights off.
static void ShowEmptyRoom() {
    const auto& display = LayerManager::it().InGameUI();
    if (!display) return;
    InGameBGPainter::Instance()->ClearTiles();
    display->SetVisible(false);
    display->HideDimmedImage(0.3f);
}

void InGameFlowController::GoToInGame(bool isRestart, Parameters parameters) {
    if (const auto& effects = LayerManager::it().EffectLayer()) effects->HideStageSuccessEffects();
    parameters.Set(PopupInGameStart::EParam::IS_RESTART, isRestart);
    PopupInGameStart::PreProcess([isRestart, parameters] {
        if (!isRestart) ShowEmptyRoom();  // a restart keeps the board
        PopupManager::Instance().Show<PopupInGameStart>(
            parameters, [](const Parameters&) { SoundManager::Instance().StopBGM(CLEAR_MUSIC); });
    });
}

// The first stage that begins on the map; those before follow each other
static constexpr Setting WORLDMAP_FLOW_SKIP_LEVEL{"worldmap_flow_skip_level", 4};

void InGameFlowController::MoveToWorldMap(bool isStageCleared, bool exitIngame) {
    const auto clear = [] { InGameController::ClearControllers(InGameManagerHandler::EClearType::REMOVE_ALL); };
    if (GameConfig::INGAME_MAP_EDITOR) {
        Log::Info(isStageCleared ? "Stage Clear" : "Stage Failed");
        return clear();
    }
    SceneParamManager::Instance().SetStageEndParam(isStageCleared);
    clear();
    LoadingManager& scenes = LoadingManager::Instance();
    if (GameConfig::BRIEF_LOADER) return scenes.LoadScene("BriefLoader", LoadingManager::ELoadingType::DAILY_PICTURE);
    if (GameConfig::INGAME_TESTER) return Scene::Load("InGameTester");
    TopCoinUI::skipRewardSfx = false;

    // After a clear the player's stage is the next one already.
    const ServerModel& player = ServerModel::Instance();
    const int stage = player.currentStage();
    const int firstStageWithMap = WORLDMAP_FLOW_SKIP_LEVEL();
    const bool isLoaded = InGameStarter::Load("STAGE_" + std::to_string(stage), GameConfig::PrevWorldMapInfo());
    const bool hasHeart = player.HasHeart();
    if (isLoaded && isStageCleared && stage < firstStageWithMap && hasHeart) return GoToInGame(false);

    // Asking the events also writes the bundles that wait in memory. Until then they count as missing.
    const bool hasEventNews = EventHelper::CheckKickToWorldMap();
    AssetbundleManager& bundles = AssetbundleManager::Instance();
    const bool isMapWanted = isStageCleared && (stage == firstStageWithMap || hasEventNews);
    const bool isMapNext = !hasHeart || exitIngame || isMapWanted || !isLoaded || InGameStarter::IsHighLevel();
    if (bundles.SkipGoToWorldMap() ? hasHeart && !exitIngame : !isMapNext) return GoToInGame(false);
    SoundManager::Instance().StopBGM(CLEAR_MUSIC);
    bundles.WaitDownloadAndMoveWorldMap(false);
}
