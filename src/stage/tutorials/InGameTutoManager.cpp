#include "stage/tutorials/InGameTutoManager.h"

#include <utility>

#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "data/PTEnums.h"
#include "data/model/ServerModel.h"
#include "data/statics/Setting.h"
#include "device/AnalyticsManager.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/templates/Template.h"
#include "engine/values/Text.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/goals/InGameMissionChecker.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/stage/StageDataManager.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"
#include "stage/InGameStarter.h"
#include "stage/InGameTouchController.h"
#include "stage/display/InGameUI.h"
#include "stage/items/InGameItemManager.h"
#include "stage/records/InGameDataManager.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "stage/tutorials/InGameTutoPredefinedProcessor.h"
#include "stage/tutorials/InGameTutoSceneController.h"
#include "stage/tutorials/InGameTutoSkipButton.h"
#include "stage/tutorials/InGameTutorialLayer.h"
#include "stage/tutorials/PopupInGameImageTuto.h"
#include "storage/Stored.h"
#include "ui/popup/PopupManager.h"

// The stage that was started from a booster's introduction, until its own tutorial has ended or was skipped. The
// introduction doesn't come again, so this outlasts the game as well.
static constexpr PlayerValue<int> STAGE_AFTER_ITEM_TUTORIAL{"STAGE_AFTER_ITEM_TUTORIAL"};

InGameTutoManager::InGameTutoManager() = default;
InGameTutoManager::~InGameTutoManager() = default;

// Loading

bool InGameTutoManager::HasTutorial() const {
    if (GameConfig::INGAME_MAP_EDITOR || EveryoneTubeManager::it().IsPlaying()) return false;
    if (InGameTutoSceneController::DataOfStage().empty()) return false;
    if (GameConfig::INGAME_TESTER) return true;
    if (InGameStarter::IsHighLevel() || IsDuplicateTutorial()) return false;  // whoever plays a ranking knows all of it

    const InGameItemManager& items = InGameItemManager::it();
    const int stage = ServerModel::Instance().currentStage(), episode = InGameDataManager::it().CurrentEpId();
    if (items.HasItemTutorialAt(episode, stage) && STAGE_AFTER_ITEM_TUTORIAL.Get() != stage) return false;
    const bool bringsAx = episode == 1 && stage == items.GetItemTutorialLevelByItemId(PTEnums::INGAME_AX);
    return !bringsAx || InGameItemManager::OwnedCount(PTEnums::INGAME_AX) > 0;
}

// Stages that teach the same, as first town:second town: "12:8,20:15"
static constexpr Setting INGAME_DUPLICATE_TUTORIAL_ID{"ingame_duplicate_tutorial_id", ""};

// The player has seen it in the other town, where the stage that teaches it has a lower number.
bool InGameTutoManager::IsDuplicateTutorial() {
    const int stage = ServerModel::Instance().currentStage(), episode = InGameDataManager::it().CurrentEpId();
    const std::string groups = INGAME_DUPLICATE_TUTORIAL_ID();
    for (const std::string& group : Text::Split(groups, ',')) {
        const auto stages = Text::Split(group, ':');
        const auto stageIn = [&stages](int world) {
            return world >= 1 && world <= int(stages.size()) ? ExtensionMethod::IntValue(stages[size_t(world - 1)]) : 0;
        };
        if (stageIn(episode) != stage) continue;
        for (int other = 1; other <= GameConfig::NORMAL_WORLD_COUNT; ++other)
            if (stageIn(other) > 0 && stageIn(other) < stage) return true;
        return false;
    }
    return false;
}

void InGameTutoManager::SetItemTutorialMode() { STAGE_AFTER_ITEM_TUTORIAL.Set(ServerModel::Instance().currentStage()); }

void InGameTutoManager::PreLoadTutorialData() {
    _tutoPreloaded = LoadTutorialData(0);
    if (!_tutoPreloaded) return;
    for (const InGameTutoSceneData& scene : _sceneController->SceneDatas())
        if (scene.characterData && scene.characterData->IsInAssetBundle())
            _characterController.PreLoadAssetBundleCharacter(*scene.characterData);
}

bool InGameTutoManager::LoadTutorialData(int tutorialId) {
    _sceneController = MakeOwned<InGameTutoSceneController>();
    if (_sceneController->Load(tutorialId)) return true;
    Clear();
    return false;
}

// Beginning and end

int InGameTutoManager::BeginningTurn() const { return _sceneController ? _sceneController->BeginTurn() : -1; }

bool InGameTutoManager::IsTutorialBeginningAtFirst() const {
    return BeginningTurn() < 0 || BeginningTurn() == StageDataManager::it().stageData.turnCount;
}

void InGameTutoManager::ShowTutorial(std::function<void()> onCompleted) {
    if (IsPlaying()) return;  // a move that costs no turn leads to its turn again
    if (!_sceneController) {
        Log::Error("tutorial data should be loaded first");
        if (onCompleted) onCompleted();
        return;
    }
    Transform* canvas = LayerManager::it().EffectLayer()->CanvasEffectLayer().Get();
    _tutoLayer = Template::LoadFor<InGameTutorialLayer>(TUTO_LAYER_PATH)->Instantiate<InGameTutorialLayer>(canvas);
    _tutoLayer->Init();
    if (SkipButtonRequired()) {
        _skipButton = Template::LoadFor<InGameTutoSkipButton>(TUTO_SKIP_BTN_PATH)->Instantiate<InGameTutoSkipButton>();
        _skipButton->Init();
    }
    _onTutoComplete = std::move(onCompleted);
    _sceneController->Show();
}

// 1: lessons have a button that skips them
static constexpr Setting INGAME_TUTORIAL_SKIP_VISIBLE{"ingame_tutorial_skip_visible", 0};

bool InGameTutoManager::SkipButtonRequired() const {
    return _sceneController->TutorialId() != TUTO_ID_CLEANER_POPUP_TUTO && INGAME_TUTORIAL_SKIP_VISIBLE() == 1;
}

// They take the place of a tutorial that would begin later, but not of one that the opening of the stage leads to.
void InGameTutoManager::ShowCleanerImageTutorial() {
    OnScreenTapped();  // ends the scene that points there
    if (IsPlaying() || (_sceneController && IsTutorialBeginningAtFirst())) return;
    _tutoPreloaded = false;
    if (LoadTutorialData(TUTO_ID_CLEANER_POPUP_TUTO)) ShowTutorial();
}

void InGameTutoManager::SkipTutorial() {
    if (!IsPlaying()) return;
    if (_sceneController->IsSwapHeld()) ReleaseHeldSwap();
    if (InGameItemManager::it().ActiveItem() >= 0) InGameItemManager::it().CancelClickPangEffect();
    _sceneController->Close();
    Clear();
}

void InGameTutoManager::CloseScene() {
    if (IsPlaying() && InGameController::IsRunning()) {
        InGameController::Instance().Touch()->ClearTouch();  // the tap that ends it fires no block below the finger
        LayerManager::it().EffectLayer()->StopHint();
        LayerManager::it().InGameUI()->RevealStageInfo();
    }
    if (_tutoLayer) _tutoLayer->Close();
    if (const auto button = std::exchange(_skipButton, {})) button->Leave();
    if (_sceneController) _sceneController->Clear();
    _tutoLayer = nullptr;
    _sceneController = nullptr;
    _characterController.Dismiss();
    _specialBubbleController.Hide();
    _isWatingForIdle = false;
}

// What the stage keeps for the end of its tutorial comes however that ends, unless the stage itself is over. It may
// have been won by what the tutorial asked for.
void InGameTutoManager::LetStageGoOn() {
    const auto goOn = std::exchange(_onTutoComplete, {});
    if (!InGameController::IsRunning()) return;
    InGameMissionChecker& checker = *InGameController::Instance().MissionChecker();
    checker.JudgeClear();
    if (goOn && !checker.IsClearOrFail()) goOn();
}

void InGameTutoManager::OnCompleteTutorial() {
    STAGE_AFTER_ITEM_TUTORIAL.Forget();
    LetStageGoOn();
    AnalyticsManager::Level_N_Tuto(MissionManager::it().TrimmedStageId());
}

void InGameTutoManager::Clear() {
    if (_sceneController) _sceneController->Clear();
    _sceneController = nullptr;
    _characterController.Clear();
    CloseScene();
    _tutoPreloaded = false;
    _onTutoComplete = {};
}

bool InGameTutoManager::AsksFor(int cell) const { return _sceneController && _sceneController->AsksFor(cell); }

void InGameTutoManager::OnSpecialBlockMade(int cell, Ref<Block> block) {
    if (IsPlaying()) _sceneController->OnSpecialBlockMade(cell, block);
}

// What the player may do

bool InGameTutoManager::IsPlaying() const { return _sceneController && _sceneController->IsPlaying(); }

bool InGameTutoManager::IsTeaching() const {
    return IsPlaying() && _sceneController->TutorialId() != TUTO_ID_CLEANER_POPUP_TUTO;
}

const InGameTutoSceneData* InGameTutoManager::CurrentScene() const {
    return IsPlaying() ? &_sceneController->CurrentSceneData() : nullptr;
}

bool InGameTutoManager::IsWatingFor(EIngameTutoStatus status) const {
    return IsPlaying() && CurrentScene()->WaitsFor(status);
}

bool InGameTutoManager::SceneTransionable() const {
    return !_sceneController || _sceneController->SceneTransitionable();
}

bool InGameTutoManager::CanTouchable() const {
    return !IsLockedNow() && !HasOpeningBubble() && !_characterController.HasMovingCharacter();
}

bool InGameTutoManager::HasOpeningBubble() const {
    return _tutoLayer && (_specialBubbleController.HasOpeningBubble() || _tutoLayer->HasOpeningBubble());
}

bool InGameTutoManager::IsTouchableIndex(int index) const { return IsPlaying() && CurrentScene()->IsTouchable(index); }

bool InGameTutoManager::CheckSwapTutoValid(int cell, int other) const {
    return IsTouchableIndex(cell) && IsTouchableIndex(other) && CurrentScene()->WaitsForSwap();
}

// What they have done

void InGameTutoManager::SetStatus(EIngameTutoStatus status) {
    using enum EIngameTutoStatus;
    if (!IsPlaying()) return;
    if (status == WAIT_AFTER_SWAP) _sceneController->HoldSwap();

    if (status == TOUCH_SCREEN) OnTouchScreen();
    else if (status == WAIT_AFTER_SWAP || status == TOUCH_ITEM_AX) ShowNextScene();
    else if (status == ONE_CYCLE_COMPLETED && _isWatingForIdle) ShowNextScene();
    else if (status == DRAG_START && IsWatingFor(status)) ShowNextScene();
    else if (IsWatingFor(status)) WaitForIdle();
}

void InGameTutoManager::OnScreenTapped() {
    if (CanTouchable()) SetStatus(EIngameTutoStatus::TOUCH_SCREEN);
}

void InGameTutoManager::OnTouchScreen() {
    if (IsWatingFor(EIngameTutoStatus::KEEP_GOING_AFTER_WAIT_BY_TOUCH)) {
        if (_isWatingForIdle || IsLockedNow()) return;
        ReleaseHeldSwap();
    } else if (IsWatingFor(EIngameTutoStatus::TOUCH_SCREEN)) {
        ShowNextScene();
    }
    SoundManager::Instance().PlaySFX("UI_Next");
}

void InGameTutoManager::ReleaseHeldSwap() {
    WaitForIdle();
    _sceneController->KeepSwapping();
}

// The character stays to watch. What the move collects finds the goals in their place.
void InGameTutoManager::WaitForIdle() {
    LayerManager::it().InGameUI()->RevealStageInfo();
    _tutoLayer->HideDimmedLayer();
    _tutoLayer->HideBubble();
    _tutoLayer->HideFinger();
    _specialBubbleController.Hide();
    _isWatingForIdle = true;
    _restingTime = 0;
}

void InGameTutoManager::ShowNextScene() {
    _isWatingForIdle = false;
    _sceneController->ShowNextScene();
}

void InGameTutoManager::ShowPreviousScene() {
    if (IsPlaying()) _sceneController->ShowPreviousScene();
}

// Three things are never reported: the end of the stage, a cleaner that slips from the finger, and the rest of a board
// that the move hasn't moved.
void InGameTutoManager::KeepGoing() {
    if (!IsPlaying() || !InGameController::IsRunning()) return;
    InGameController& stage = InGameController::Instance();
    if (stage.MissionChecker()->IsClearOrFail()) return CloseScene();

    if (_isWatingForIdle) {
        const BlockStableJudgeManager& judge = BlockStableJudgeManager::it();
        const bool rests = stage.Touch()->IsTouchable() && !judge.StableJudgeRequired() &&
                           judge.CheckStable(true) == EBlockStableJudgeResult::STABLE;
        _restingTime = rests ? _restingTime + float(Time::delta) : 0;
        if (_restingTime > LONGEST_REST) ShowNextScene();
    } else if (IsWatingFor(EIngameTutoStatus::CLEANER_DRAG_TUTO) && !stage.Touch()->IsShootingCleaner()) {
        ShowPreviousScene();
    }
}

// Picture pages

const InGameTutoImagePopupData* InGameTutoManager::GetImagePopupData() const {
    return IsPlaying() && CurrentScene()->IsInfoPopupScene() ? &*CurrentScene()->imagePopupData : nullptr;
}

bool InGameTutoManager::IsNextScenePopup() const { return IsPlaying() && _sceneController->IsNextScenePopup(); }

void InGameTutoManager::SetNextPopupScene() {
    if (IsPlaying()) _sceneController->SetNextPopupScene();
}

void InGameTutoManager::ShowInfoPopup() {
    PopupManager::Instance().Show<PopupInGameImageTuto>(
        {}, [](const Parameters& answer) { it().OnInfoPopupClosed(answer.Has(PopupInGameImageTuto::CLOSED_BY)); });
}

void InGameTutoManager::OnInfoPopupClosed(bool isByButton) {
    if (isByButton && IsPlaying()) {
        ShowNextScene();
    } else {
        CloseScene();
        LetStageGoOn();
    }
    if (InGameController::IsRunning() && BlockBoardManager::it().HintFinder().HintRequired())
        LayerManager::it().EffectLayer()->StartHint();
}

// What a scene shows

void InGameTutoManager::Display(const InGameTutoSceneData& scene) {
    if (scene.IsInfoPopupScene()) ShowInfoPopup();

    if (scene.dimmedRequired) _tutoLayer->ShowDimmedLayer(scene.punchInfos, scene.isConnectedDimmed);
    else _tutoLayer->HideDimmedLayer();

    if (scene.normalBubble) _tutoLayer->ShowNormalBubble(*scene.normalBubble);
    if (scene.specialBubble) _specialBubbleController.Show(*scene.specialBubble);
    else _specialBubbleController.Hide();

    if (scene.characterData) _characterController.Show(*scene.characterData);
    else _characterController.Hide();

    if (scene.fingerData) _tutoLayer->ShowFinger(scene.fingerData->index, scene.fingerData->label);
    else _tutoLayer->HideFinger();

    for (const int process : scene.predefinedProcess) InGameTutoPredefinedProcessor::Process(process);
}

void InGameTutoManager::ClearPreviousScene() {
    _tutoLayer->HideBubble();
    _tutoLayer->HideFinger();
    _characterController.Hide();
}
