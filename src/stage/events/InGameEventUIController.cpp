/*
 * Builds and moves what live events show beside the board. Init decides between the gauge and the
 * extra display, so at most one of them remains after it. The gauge starts out of sight, and
 * Co_ShowUI and Co_HideUI slide it between two mirrored positions. Arriving energies are passed on
 * to it, while the extra display only plays animations on request. Both may be missing, and the
 * methods test for that themselves.
 */
#include "stage/events/InGameEventUIController.h"

#include "assets/loaders/BundleAsset.h"
#include "core/GameConfig.h"
#include "data/PermanentEventExtension.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/templates/Template.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/obstacles/cleaner/CleanerGaugeUI.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/display/InGameUI.h"
#include "stage/events/EventBlockGaugeUI.h"
#include "stage/events/EventGauge.h"
#include "stage/events/InGameEventManager.h"
#include "stage/tutorials/InGameTutoManager.h"
#include "ui/Fading.h"

void InGameEventUIController::Init(Transform& canvas) {
    if (GameConfig::INGAME_MAP_EDITOR) return;
    const InGameEventManager& events = InGameEventManager::it();
    // A gauge event in the first stage goes without its gauge, which leaves the place free for an
    // extra display.
    const bool hasGauge = events.IsEventGaugeBlockRunning() && !MissionManager::it().IsFirstInGameStage();
    // The extra display is built anew by each Init, whereas the gauge is kept while stages need
    // one.
    if (_extraUI) GameObject::Destroy(_extraUI);
    _extraUI = nullptr;
    _extraUISkeleton = nullptr;
    if (hasGauge) return InitEventBlockGaugeUI(canvas);

    if (_eventBlockGaugeUI) GameObject::Destroy(_eventBlockGaugeUI->gameObject);
    _eventBlockGaugeUI = nullptr;
    if (events.HasExtraUI()) InitExtraEventUI(canvas);
}

void InGameEventUIController::Clear() {
    // The object itself stays; the next Init decides whether it is used again or destroyed.
    if (_eventBlockGaugeUI) _eventBlockGaugeUI->Clear();
}

// The gauge

// It lies just above the gauge of the cleaner.
void InGameEventUIController::InitEventBlockGaugeUI(Transform& canvas) {
    // The template is loaded only when there is no gauge yet; a kept one is just initialised again
    // and put back at its start.
    if (!_eventBlockGaugeUI) {
        const char* path = InGameEventManager::it().Gauge()->templatePath;
        _eventBlockGaugeUI = Template::LoadFor<EventBlockGaugeUI>(path)->Instantiate<EventBlockGaugeUI>(&canvas);
        const Ref<CleanerGaugeUI> cleaner = LayerManager::it().InGameUI()->CleanerGaugeUI();
        const bool hasCleaner = cleaner && cleaner->gameObject->IsActive();
        // With an active cleaner gauge at sibling index 4, this one gets 5; without one it gets 1.
        _eventBlockGaugeUI->transform->SetSiblingIndex(hasCleaner ? cleaner->transform->SiblingIndex() + 1 : 1);
    }
    _eventBlockGaugeUI->Init();
    // This is x = 80, the hidden place, so the gauge waits there until it is moved to -80.
    _eventBlockGaugeUI->GetComponent<RectTransform>()->SetAnchoredPosition({-RIGHT_UI_POS_X, GAUGE_POS_Y});
}

void InGameEventUIController::MoveGauge(float x, float seconds) {
    if (_eventBlockGaugeUI)
        Tween::MoveAnchored(*_eventBlockGaugeUI->GetComponent<RectTransform>(), {x, GAUGE_POS_Y}, seconds);
}

void InGameEventUIController::MoveEventBlockGaugeToScene(float seconds) { MoveGauge(RIGHT_UI_POS_X, seconds); }

Routine InGameEventUIController::Co_ShowUI() {
    if (!_eventBlockGaugeUI) co_return;
    // In this case the effect layer brings the gauge in, so the usual slide must not run as well.
    if (InGameTutoManager::it().TutoPreloaded())
        co_return LayerManager::it().EffectLayer()->SetDoubleBombGaugeComingMotionAfterTutorial();
    co_await Seconds(SECONDS_BEFORE_SLIDE);
    // The slide isn't awaited: the routine ends after 0.15 seconds, with the 0.5 seconds of motion
    // still ahead.
    MoveEventBlockGaugeToScene(SLIDE_TIME);
}

Routine InGameEventUIController::Co_HideUI() {
    if (!_eventBlockGaugeUI) co_return;
    co_await Seconds(SECONDS_BEFORE_SLIDE);
    MoveGauge(-RIGHT_UI_POS_X, SLIDE_TIME);
}

bool InGameEventUIController::IsStable() const {
    // A missing or inactive gauge counts as stable, or it would hold up whoever waits for this.
    return !_eventBlockGaugeUI || !_eventBlockGaugeUI->gameObject->IsActive() || !_eventBlockGaugeUI->IsCreating();
}

Vector3 InGameEventUIController::GetEventBlockGaugePos() const {
    // Without a gauge this is a default vector that looks like any other position, so ask
    // IsEventBlockGaugeActive first.
    return _eventBlockGaugeUI ? _eventBlockGaugeUI->transform->Position() : Vector3();
}

void InGameEventUIController::UpdateEventBlockGauge(int count) {
    // An energy may start before the lastpang and land during it, so the test at its start isn't
    // enough; such a late one is dropped.
    if (_eventBlockGaugeUI && !GameConfig::INGAME_MAP_EDITOR && !InGameController::Instance().Flow()->IsLastpang())
        _eventBlockGaugeUI->UpdateProgressUI(count);
}

// The burrito

void InGameEventUIController::InitExtraEventUI(Transform& canvas) {
    if (InGameEventManager::it().GetExtraUIEventID() != PermanentEventExtension::TEAM_BURRITO) return;
    const auto plan = BundleAsset<Template>("team_burrito", "InGameBurritoUI_Prefab");
    _extraUI = plan ? plan->Instantiate(&canvas) : nullptr;
    _extraUISkeleton = _extraUI ? _extraUI->GetComponentInChildren<Skeleton>() : nullptr;
    // Without a skeleton the object stays as instantiated: DisplayExtraSkeletonUI then does
    // nothing, but HideExtraUI still fades it.
    if (!_extraUISkeleton) return;
    const auto place = _extraUISkeleton->GetComponent<RectTransform>();
    place->SetAnchors({1, 0});
    place->SetAnchoredPosition({-70, 270});  // above the hammer, and beside the widest board
    _extraUISkeleton->transform->SetLocalScale(1);
    _extraUISkeleton->Play("idle_1", true);
}

void InGameEventUIController::DisplayExtraSkeletonUI(const std::string& animation, const std::string& next) {
    if (!_extraUISkeleton) return;
    _extraUISkeleton->Play(animation, next.empty());
    if (!next.empty()) _extraUISkeleton->Queue(next, true);
}

void InGameEventUIController::HideExtraUI(float seconds) {
    if (_extraUI) Fading::Hide(*_extraUI, seconds);
}
