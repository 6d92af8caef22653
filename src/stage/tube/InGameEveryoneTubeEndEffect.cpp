/*
 * Flies a card to the middle of the screen, counts the likes of the run up on it and then waits
 * for a touch. Display starts one routine for the card, which starts a second for the count.
 * Button and back key both end in OnTouched, which does nothing until the card has become
 * touchable.
 */
#include "stage/tube/InGameEveryoneTubeEndEffect.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/GameConfig.h"
#include "engine/Input.h"
#include "engine/Time.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "sound/SoundManager.h"
#include "ui/popup/PopupManager.h"

using ProjectExtensions::Locale;

COMPONENT(InGameEveryoneTubeEndEffect);

void InGameEveryoneTubeEndEffect::Describe(Fields& field) {
    QORBehaviour::Describe(field);
    FIELDS(field, _txtRank, _txtPoint, TXT_touchInput, _btnTouch, _spineCharacter);
}

void InGameEveryoneTubeEndEffect::Display(bool isNewRecord, int likes, std::function<void()> onTouched) {
    // A count still running from an earlier display would go on writing into _txtPoint.
    StopAllRoutines();
    _isTouchable = false;
    _onTouched = std::move(onTouched);
    StartRoutine(Co_Display(isNewRecord, likes));
}

// It flies to the middle of the screen from the race for likes.
Routine InGameEveryoneTubeEndEffect::Co_Display(bool isNewRecord, int likes) {
    constexpr Vector2 MIDDLE{GameConfig::RESOLUTION_WIDTH / 2.0f, GameConfig::RESOLUTION_HEIGHT / 2.0f};
    SoundManager::Instance().PlaySFX("EveryoneTube_end");
    RectTransform& card = *GetComponent<RectTransform>();
    // The subtraction makes the starting place relative to the middle of the screen, which is {}
    // for the card.
    card.SetAnchoredPosition(Vector2{925, 491.5f} - MIDDLE);
    transform->SetLocalScale(0.2f);
    Tween::MoveAnchored(card, {}, 0.5);
    Tween::Scale(*transform, {1, 1, 1}, 0.5);

    _txtRank->SetText(Locale(isNewRecord ? "TUBE_END_POPUP_TITLE_NEW_RECORD" : "TUBE_END_POPUP_TITLE_DEFAULT"));
    _txtPoint->SetText("");
    TXT_touchInput->SetText("");
    StartRoutine(Co_UpdatePoint(likes));
    co_await Seconds(0.4);
    _spineCharacter->Play("in");
    co_await Seconds(1.5);
    // This is 1.9 seconds in. The count has ended by then, as it takes 0.3 and at most about 1
    // second.
    _isTouchable = true;
    TXT_touchInput->SetText(Locale("TEXT_ALL_CLREAR_TOUCH"));
    co_await Seconds(0.9);
    _spineCharacter->Play("idle1", true);
}

// A few likes are counted faster.
Routine InGameEveryoneTubeEndEffect::Co_UpdatePoint(int likes) {
    co_await Seconds(0.3);
    // One like runs at speed 1.8 and takes about 0.56 seconds; five or more run at 1 and take a
    // second.
    const double speed = 2 - std::min(1.0, likes * 0.2);
    for (double part = 0; part < 1;) {
        part = std::min(1.0, part + Time::delta * speed);
        // Rounded up: 7 likes show 4 at half way. The last step is clamped to 1 and so shows
        // exactly 7.
        _txtPoint->SetText(Text::From(int(std::ceil(likes * part))));
        if (part < 1) co_await NextFrame();
    }
    Tween::PunchScale(*_txtPoint->transform, {0.2f, 0.2f, 0.2f}, 0.25);
}

void InGameEveryoneTubeEndEffect::OnButtonEvent(Button& button) {
    if (_btnTouch == &button) OnTouched();
}

void InGameEveryoneTubeEndEffect::Update() {
    if (Input::KeyPressed(EKey::BACK) && PopupManager::Instance().hasNoPopup()) OnTouched();
}

void InGameEveryoneTubeEndEffect::OnTouched() {
    if (!_isTouchable) return;
    Tween::Scale(*transform, {}, 0.5);
    // The callback is taken out before it is called, so a second touch finds none, and one set
    // during the call is kept.
    if (const auto onTouched = std::exchange(_onTouched, {})) onTouched();
}
