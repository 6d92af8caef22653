#include "stage/display/clear/InGameClearStar.h"

#include "core/listeners/ObserverManager.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Image.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "events/high_level/InGameClearRankingEvent.h"
#include "locale/ProjectExtensions.h"
#include "puzzle/blocks/effects/AnimationObject.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/goals/MissionManager.h"
#include "sound/SoundManager.h"
#include "stage/InGameStarter.h"
#include "stage/display/InGameTopUI.h"
#include "stage/display/InGameUI.h"
#include "stage/display/clear/RewardFlight.h"

COMPONENT(InGameClearStar);

void InGameClearStar::Describe(Fields& field) {
    FIELDS(field, _rewardAnimator, _flyingRewardObject, _trailObject, _arrivalParticleObject, _rankingEvent);
    field("BTN_skip", _skipButton);
}

void InGameClearStar::Init(Transform& layer) {
    transform->SetParent(&layer, Transform::EKeep::LOCAL);
    _flyingRewardObject->gameObject->SetActive(false);
    _skipButton->gameObject->SetActive(!MissionManager::it().IsFirstInGameStage());  // that one has no bonus phase
    const auto canvas = AddComponent<Canvas>();
    canvas->overridesSorting = true;
    canvas->SetSortingLayer("UI");
    canvas->sortingOrder = 1;
    gameObject->SetActive(false);
}

void InGameClearStar::DisplayLevelClearText() {
    gameObject->SetActive(true);
    _rewardAnimator->Play("UI_InGameClear_text_1");
    Tween::Fade(*_skipButton->GetComponent<CanvasGroup>(), 1, SKIP_FADE_TIME);
    SoundManager::Instance().PlaySFX("Result_Clear");
}

void InGameClearStar::OnButtonEvent(Button& button) {
    if (_skipButton == &button) OnSkipButtonClicked();
    else if (_onTouched) _onTouched();
}

void InGameClearStar::OnSkipButtonClicked() {
    HideSkipButton();
    ObserverManager::it().Dispatch(EObserverEventKey::INGAME_SKIP_LASTPANG, {});
}

void InGameClearStar::HideSkipButton() {
    if (!_skipButton->gameObject->IsActiveSelf()) return;
    const auto look = _skipButton->GetComponent<CanvasGroup>();
    Tween::Kill(*look);
    Tween::Fade(*look, 0, SKIP_FADE_TIME).OnComplete([this] { _skipButton->gameObject->SetActive(false); });
}

Routine InGameClearStar::Co_Appear(float delay, std::function<void()> onTouched) {
    co_await Seconds(delay);
    SoundManager::Instance().PlaySFX("Result_Star_Appear");
    _onTouched = std::move(onTouched);
    if (!InGameStarter::IsHighLevel()) {
        _rewardAnimator->Play(_leavesAtOnce ? "UI_InGameClear_pass_1" : "UI_InGameClear_create_1");
        co_return;
    }
    _rewardAnimator->Play("UI_InGameClear_create_2");
    co_await Seconds(0.5);
    _rankingEvent->Show();
}

Routine InGameClearStar::Co_Disappear() {
    if (InGameStarter::IsHighLevel()) {
        co_await Seconds(1);
        _rankingEvent->CloseBubble();
    } else if (_onTouched) {
        _rewardAnimator->Play("UI_InGameClear_remove_1");
    } else {
        _leavesAtOnce = true;  // after a skipped bonus phase it is closed in the moment in which it appears
    }
}

Routine InGameClearStar::Co_FlyStar() {
    _rewardAnimator->gameObject->SetActive(false);
    _flyingRewardObject->gameObject->SetActive(true);
    const Vector2 bar = LayerManager::it().InGameUI()->TopUI()->GetStarIconPos();
    co_await RewardFlight::Co_Fly(_flyingRewardObject, bar, _trailObject, _arrivalParticleObject);
    co_await Seconds(0.1);
}
