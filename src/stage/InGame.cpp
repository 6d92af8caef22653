/*
 * Builds a stage over several frames and then opens it through a chain of callbacks. Init() runs
 * the build and reports its end, after which Process() starts the music and the opening: the UI,
 * the first character motion, the tutorial if there is one, and the hint. The next level of a tube
 * run uses the same build but skips that chain and ends in LetPlay(). The static isInitialized is
 * false during a build and holds back the frame update of InGameController until the blocks are
 * shown.
 */
#include "stage/InGame.h"

#include "core/GameConfig.h"
#include "core/routines/DelayedCall.h"
#include "engine/Input.h"
#include "engine/drawing/Camera.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/InGameManagerHandler.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/InGameResourceManager.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/blocks/effects/EffectPool.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/background/InGameBGPainter.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "puzzle/goals/InGameMissionChecker.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/stage/StageDataManager.h"
#include "server/LeavingAlert.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"
#include "stage/InGameInitiator.h"
#include "stage/InGameMissionFinisher.h"
#include "stage/InGamePassedTimeManager.h"
#include "stage/InGameStarter.h"
#include "stage/InGameTouchController.h"
#include "stage/InGameTurnCounter.h"
#include "stage/LayerHandler.h"
#include "stage/display/InGameUI.h"
#include "stage/events/InGameEventManager.h"
#include "stage/records/Attempt.h"
#include "stage/records/InGameDataManager.h"
#include "stage/records/InGameSupporterManager.h"
#include "stage/tube/EveryoneTubeEffector.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "stage/tutorials/InGameTutoManager.h"

COMPONENT(InGame);

void InGame::Describe(Fields& field) { FIELDS(field, _layerHandler, _inGameUI, _bgPainter); }

void InGame::Clear() {
    // A build that waits for its next frame ends here, and its onBuilt is then not called. The
    // flag is static and would outlive this object, so it is reset as well.
    StopAllRoutines();
    isInitialized = false;
}

void InGame::Init(std::function<void()> onBuilt, bool isRestart) {
    Input::multiTouch = false;
    IsGamePlaying = true;
    StartRoutine(Co_Init(std::move(onBuilt), isRestart));
}

Routine InGame::Co_Init(std::function<void()> onBuilt, bool isRestart) {
    co_await Co_Build(isRestart);
    // The stage is built but not yet open: isInitialized stays false until Process() has shown the
    // UI. The callback is called unchecked and must not be empty.
    onBuilt();
}

// Each step relies on those before it, and has a frame for itself.
Routine InGame::Co_Build(bool isRestart) {
    // The build spreads over many frames, and InGameController::Update() must not move a
    // half-built board in between.
    isInitialized = false;
    DelayedCall::Instance();  // comes before the board in every frame, also in the first stage

    MissionManager::it().Init();
    InGameController::Instance().Init();
    InGameManagerHandler::it().Init();
    InGameEventManager::it().Init();
    InGameSupporterManager::it().Init();
    co_await NextFrame();

    InGameResourceManager::it().LoadResources();
    co_await NextFrame();

    _inGameUI->Init();
    co_await NextFrame();

    InGameObjectPoolManager::it().Init();
    co_await NextFrame();

    _layerHandler->PreInit();
    co_await NextFrame();

    InGameManagerHandler::it().InitManagers();
    co_await NextFrame();

    // CheckTutorial() shows a tutorial only if it was preloaded, which happens here.
    if (InGameTutoManager::it().HasTutorial()) InGameTutoManager::it().PreLoadTutorialData();
    co_await NextFrame();

    _layerHandler->Init(isRestart);
    if (InGameBgChangeRequired(isRestart)) PaintBackground();
    co_await NextFrame();

    _layerHandler->PostInit();
    co_await NextFrame();

    // This comes after the last wait, so the frames spent on building lie before the start time.
    InGamePassedTimeManager::it().InitStartTime();
}

bool InGame::InGameBgChangeRequired(bool isRestart) const {
    // A first build always paints. A restart keeps the picture while the episode's background is
    // the same: last 3 and now 3 paints nothing, last 3 and now 4 paints anew.
    return !isRestart || _bgPainter->GetLastBgId() != InGameBGPainter::GetBgEpisodeId();
}

void InGame::PaintBackground() {
    Camera::Main()->background = InGameBGPainter::GetBackgroundColor();
    _bgPainter->Init();
    _bgPainter->LoadBgSprites();
    _bgPainter->DrawBackdrop();
    _bgPainter->DrawSpecialBgImage();
    _bgPainter->DrawBaseTiles();
    _bgPainter->DrawEdgeTiles();
}

void InGame::Process() {
    PlayInGameBGM();
    LayerManager::it().EffectLayer()->DisplayIdleEffects();
    if (StageDataManager::it().stageData.stageMode == EStageMode::TIME)
        InGameController::Instance().TurnCounter()->SetTimePaused(false);
    DisplayInGame();
}

void InGame::PlayInGameBGM() {
    if (GameConfig::INGAME_MAP_EDITOR) return;
    const InGameEventManager& events = InGameEventManager::it();
    const int episode = InGameDataManager::it().CurrentEpId();
    std::string music = "BGM_Ingame";
    // The first case that holds wins, so an event or a high level goes before the tube, and the
    // tube before a stage's own music. With none of them, episode 7 plays "BGM_Ingame_Season_7"
    // and episode 1 keeps "BGM_Ingame". The tube starts its music itself, hence the early return.
    if (events.IsNooklingsQuillonActive()) music = "BGM_Quillons_gorge";
    else if (InGameStarter::IsHighLevel()) music = "BGM_Ingame_VivEredi";
    else if (EveryoneTubeManager::it().IsPlaying()) return EveryoneTubeManager::it().PlayBGM();
    else if (const char* own = events.StageMusic()) music = own;
    else if (episode != 1) music = Text::Format("BGM_Ingame_Season_{0}", episode);
    SoundManager::Instance().PlayThemaBGM(music);
}

void InGame::DisplayInGame() {
    // The buttons stay locked until the first character motion has ended in
    // DisplayInitialMotions().
    _inGameUI->SetUIButtonTouchable(false);
    InGameDataManager::it().OnStageStarted();
    InGameInitiator::DisplayUI(*_inGameUI, [this] {
        // From here on InGameController::Update() advances the board, so this waits until the UI
        // reports that it is shown.
        isInitialized = true;
        DisplayInitialMotions();
    });
}

void InGame::DisplayInitialMotions() {
    const Ref<EffectLayer>& effects = LayerManager::it().EffectLayer();
    effects->DisplayGravityEffect();
    effects->DisplayInitalCharacterMotion([this] {
        _inGameUI->SetUIButtonTouchable(true);
        CheckTutorial();
    });
}

void InGame::CheckTutorial() {
    // Leaving here keeps the board closed to touches and starts neither the mission checker nor
    // the tutorial or the hint.
    if (LeavingAlert::isOpen) return;  // the attempt doesn't become playable any more
    Attempt::OnPlayable();
    InGameController::Instance().Touch()->SetIsTouchable(true);
    InGameMissionChecker& checker = *InGameController::Instance().MissionChecker();
    checker.Begin();
    if (checker.IsClearOrFail()) return;  // nobody else comes to a stage that the boosters have won
    const InGameTutoManager& tutorial = InGameTutoManager::it();
    // Both ways end in OnTutorialCompleted(): directly here, or as the callback of the tutorial.
    // That is where the hint starts.
    if (tutorial.TutoPreloaded() && tutorial.IsTutorialBeginningAtFirst()) ShowTutorial();
    else OnTutorialCompleted();
}

void InGame::ShowTutorial() {
    // The hint rests during the tutorial; OnTutorialCompleted() starts it again.
    LayerManager::it().EffectLayer()->StopHint();
    InGameTutoManager::it().ShowTutorial([this] { OnTutorialCompleted(); });
}

void InGame::OnTutorialCompleted() {
    LayerManager::it().EffectLayer()->DisplaySecondCharacterMotion([] {
        BlockBoardManager::it().RefreshHint();
        LayerManager::it().EffectLayer()->StartHint();
    });
}

void InGame::LoadNextEveryoneTubeLevel() {
    Input::multiTouch = false;
    StartRoutine(Co_LoadNextEveryoneTubeLevel());
}

Routine InGame::Co_LoadNextEveryoneTubeLevel() {
    // Passing false makes this count as a first build, so the background is painted even if its
    // episode is unchanged.
    co_await Co_Build(false);
    co_await NextFrame();
    EveryoneTubeManager& tube = EveryoneTubeManager::it();
    _inGameUI->SetUIButtonTouchable(false);
    const Ref<EffectLayer>& effects = LayerManager::it().EffectLayer();
    effects->HideEveryoneTubeLoading();
    if (tube.IsHiddenLevel()) effects->EveryoneTubeEffector()->DisplayHiddenLevelEffect();
    InGameInitiator::DisplayUIForEveryoneTube();
    isInitialized = true;

    EMissionResult result = EMissionResult::NONE;
    // The callback writes into this routine's own variable, which lives on because the routine
    // waits here for the check. If nothing is reported, the result stays NONE and play opens as
    // usual.
    co_await InGameController::Instance().MissionChecker()->Co_CheckEveryoneTubeMissionFail(
        [&result](EMissionResult checked) { result = checked; });
    tube.SetMovingNextLevel(false);
    // Anything but FAIL opens the level at once. After a FAIL the player waits a second, and
    // LetPlay() is handed to the fail step, so touches stay off until that step calls it.
    if (result != EMissionResult::FAIL) co_return LetPlay();
    co_await Seconds(SECONDS_BEFORE_TUBE_FAIL);
    InGameController::Instance().MissionFinisher()->ProcessEveryoneTubeFailStep([this] { LetPlay(); });
}

void InGame::LetPlay() {
    // A tube level opens here without the tutorial, the hint and Attempt::OnPlayable(), which
    // belong to CheckTutorial().
    InGameController::Instance().Touch()->SetIsTouchable(true);
    _inGameUI->SetUIButtonTouchable(true);
    InGameController::Instance().MissionChecker()->Begin();
}
