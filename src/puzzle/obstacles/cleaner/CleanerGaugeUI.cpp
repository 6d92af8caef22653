/*
 * Shows the fill of the gauge and, when it is full, asks for a cleaner as soon as the board is
 * calm. UpdateProgressUI raises _gaugeUIData at once and lets a tween bring the bar there; at its
 * end a full value starts Co_CreateCleaner, which waits and then calls CleanerEnergyManager. The
 * figure's part is left to CleanerCreator. Beyond the first level of a tube run, Init and Clear
 * leave bar, figure and value standing.
 */
#include "puzzle/obstacles/cleaner/CleanerGaugeUI.h"

#include <algorithm>

#include "core/routines/DelayedCall.h"
#include "engine/interface/Image.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/InGameResourceManager.h"
#include "puzzle/blocks/effects/AnimationObject.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/obstacles/cleaner/CleanerCreator.h"
#include "puzzle/obstacles/cleaner/CleanerEnergyManager.h"
#include "puzzle/obstacles/cleaner/RobotCleanerManager.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/display/InGameRadialGaugeHead.h"
#include "stage/items/InGameItemManager.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "stage/tutorials/InGameTutoManager.h"

COMPONENT(CleanerGaugeUI);

// CleanerEnergyManager::Init asks this too, so the bar and the energy value are carried over, or
// emptied, by the same rule.
bool CleanerGaugeUI::KeepsItsFill() {
    return EveryoneTubeManager::it().IsPlaying() && EveryoneTubeManager::it().CurrentLevel() > 1;
}

void CleanerGaugeUI::Describe(Fields& field) {
    FIELDS(field, _cleanerBgImage, _progressBar, _progressBarBg, _gaugeBarHead, _cleanerCreator, _chargingEffect);
}

// With the cap, 0.9 + 0.1 stays at 0.915, and the cost of 0.83 leaves an empty gauge of 0.085.
// Without it the value is 1.0, and 0.17 is left for the next cleaner.
float CleanerGaugeUI::Raised(float value, float amount) {
    return RobotCleanerManager::IsCleanerStage() ? std::min(value + amount, MAX_VALUE) : value + amount;
}

void CleanerGaugeUI::Init() {
    const bool isKnown = !RobotCleanerManager::IsBeforeCleanerStage();
    gameObject->SetActive(isKnown);
    if (!isKnown || KeepsItsFill()) return;
    _cleanerCreator->Init();
    ShowValueAtOnce(MIN_VALUE);
    InitProgressBar();
}

void CleanerGaugeUI::Clear() {
    _chargingEffectPlaying = false;  // the end of the stage drops the call that would do this
    if (KeepsItsFill()) return;
    ShowValueAtOnce(MIN_VALUE);
    // Stopping the routines can cut Co_CreateCleaner off during its wait, before it resets this.
    // Left true, it would block every later creation.
    _isStableChecking = false;
    _gaugeBarHead->Clear();
    _cleanerCreator->Clear();
    _progressBarFadeSequence.Kill();
    StopAllRoutines();
}

// The bar

void CleanerGaugeUI::InitProgressBar() {
    // A tube run uses the red sprites even if RedCleanerActive is false.
    const bool isRed = InGameItemManager::it().RedCleanerActive() || EveryoneTubeManager::it().IsPlaying();
    const auto sprite = [](const char* name) { return InGameResourceManager::it().GetSprite(name, "UI"); };
    _cleanerBgImage->sprite = sprite(isRed ? "bg_red_cleaner" : "bg_cleaner");
    _progressBar->sprite = sprite(isRed ? "blocks_scavenger_gauge2_2" : "blocks_scavenger_gauge1_2");
    _progressBarBg->sprite = sprite(isRed ? "blocks_scavenger_gauge2_1" : "blocks_scavenger_gauge1_1");
    _gaugeBarHead->Init(sprite(isRed ? "blocks_scavenger_cursor2" : "blocks_scavenger_cursor1"));
    CreateProgressBarFadeSequence();
}

void CleanerGaugeUI::CreateProgressBarFadeSequence() {
    _progressBarFadeSequence.Kill();
    // A fade that was stopped midway leaves the bar partly transparent, so the full alpha is
    // restored before the new one starts from it.
    _progressBar->color.a = 1;
    _progressBarFadeSequence = Tween::Fade(*_progressBar, 0.5f, TIME_TO_FADE_PROGRESS).Loops(-1, true);
}

void CleanerGaugeUI::UpdateProgressUI(float amount) {
    PlayChargingEffect();
    // Amounts add up here and not in the bar, so a charge that arrives during a fill loses
    // nothing: the new tween starts where the bar stands and runs to the new total.
    _gaugeUIData = Raised(_gaugeUIData, amount);
    _fillTween.Kill();
    _fillTween = Tween::Fill(*_progressBar, _gaugeUIData, TIME_TO_FILL_GAUGE)
                     .OnUpdate([this](float) { UpdateBarHead(_progressBar->fill); })
                     .OnComplete([this] {
                         if (IsFull()) CreateCleaner();
                     });
}

void CleanerGaugeUI::CutGauge() { ShowValueAtOnce(_gaugeUIData - TOTAL_VALUE); }

void CleanerGaugeUI::ShowValueAtOnce(float value) {
    // A running fill would overwrite the value set here on its next update.
    _fillTween.Kill();
    _progressBar->fill = _gaugeUIData = value;
    UpdateBarHead(value);
}

void CleanerGaugeUI::UpdateBarHead(float fill) {
    constexpr float ROUNDING = 0.0001f;  // what a cut leaves of a full gauge
    // The head shows between 0.0851 and 0.9149. Subtracting 0.83 from 0.915 can leave slightly
    // more than 0.085 in floats, and the margin keeps the head hidden then. A value above the
    // maximum, such as 0.97, hides it too.
    if (fill > MIN_VALUE + ROUNDING && fill < MAX_VALUE - ROUNDING) _gaugeBarHead->UpdatePosition(fill);
    else _gaugeBarHead->gameObject->SetActive(false);
}

void CleanerGaugeUI::PlayChargingEffect() {
    // Charges that arrive within 1.1 s of the effect's start raise the bar but don't restart the
    // effect.
    if (_chargingEffectPlaying) return;
    _chargingEffectPlaying = true;
    _chargingEffect->Play(InGameItemManager::it().RedCleanerActive() ? "FX1_ScavenserGaugeFX1_1"
                                                                     : "FX1_ScavenserGaugeFX1_0");
    DelayedCall::Instance().Call(CHARGING_EFFECT_TIME, WhileThere(*this, [this] { _chargingEffectPlaying = false; }));
}

// A new cleaner

void CleanerGaugeUI::CreateCleaner() {
    // _isStableChecking covers the wait for the board, IsCreatingCleaner the time from spending
    // the gauge to the landing. A gauge that is full again during a creation isn't lost, because
    // EndCreation looks at the value once more.
    if (!CleanerEnergyManager::it().IsCreatingCleaner() && !_isStableChecking) StartRoutine(Co_CreateCleaner());
}

Routine CleanerGaugeUI::Co_CreateCleaner() {
    _isStableChecking = true;
    _cleanerCreator->PlayLoopAnimation();
    SoundManager::Instance().PlaySFX("RobotVacuum_Full");
    const EveryoneTubeManager& tube = EveryoneTubeManager::it();
    // The wait comes before the first check, so even on a calm board a full gauge shows for at
    // least 0.2 s before it is spent.
    do co_await Seconds(STABLE_CHECK_INTERVAL);
    while ((tube.IsPlaying() && tube.IsMovingNextLevel()) ||
           BlockStableJudgeManager::it().CheckStable(false) != EBlockStableJudgeResult::STABLE);
    // Nothing is awaited between this and CreateCleaner, which sets its own flag, so no second
    // creation can slip in between.
    _isStableChecking = false;
    CleanerEnergyManager::it().CreateCleaner();
}

void CleanerGaugeUI::DisplayCreateNewCleanerAnimation(int cell, std::function<void()> onCreated) {
    _cleanerCreator->Create(cell, std::move(onCreated));
}

void CleanerGaugeUI::DisplayChangeToRedCleanerAnimation() { _cleanerCreator->PlayChangeAnimation(); }

void CleanerGaugeUI::OnClicked() {
    if (InGameItemManager::it().ActiveItem() <= 0 && !InGameController::Instance().Flow()->IsLastpang())
        InGameTutoManager::it().ShowCleanerImageTutorial();
}
