#include "events/quillon/PopupQuillon.h"

#include "data/TimeLeft.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "events/quillon/Quillon.h"
#include "locale/ProjectExtensions.h"
#include "sound/SoundManager.h"
#include "ui/popup/PopupAttribute.h"

POPUP(PopupQuillon, "Event/Quillon", PopupAttribute::NO_BARS);

using ProjectExtensions::Locale;

void PopupQuillon::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close, BTN_start, TXT_start, TXT_time, RT_content, leftSpine, rightSpine);
}

void PopupQuillon::PrevOpen() {
    QorPopup::PrevOpen();
    e = EventHelper::Quillon::It().RoundToShow();
    if (!e) return;
    StartRoutine(Co_Timer());
    for (const auto& figure : {leftSpine, rightSpine}) figure->Play("idle1", true);
    if (!GetParam<bool>(HIDE_START_BUTTON)) return;
    BTN_start->gameObject->SetActive(false);
    RT_content->SetAnchoredPosition({RT_content->AnchoredPosition().x, CONTENT_ALONE});
}

void PopupQuillon::PostOpen() {
    QorPopup::PostOpen();
    IntroAnimation();
    SoundManager::Instance().PlaySFX(MUSIC);
}

// Quillon shows his notes; the lamp fills, and throws a bomb; he is delighted.
void PopupQuillon::IntroAnimation() {
    leftSpine->Play("start", false, [this](const std::string&) {
        leftSpine->Play("idle1", true);
        rightSpine->Play("start", false, [this](const std::string&) {
            rightSpine->Play("shot", false, [this](const std::string&) {
                rightSpine->Play("idle2", true);
                leftSpine->Play("start2", false, [this](const std::string&) { leftSpine->Play("idle2", true); });
            });
        });
    });
}

// The time that is left

// On the last day in hours and minutes, and in the last hour as a clock.
static std::string TimeText(TimeSpan left) {
    if (left.Days() >= 1 || left.Hours() < 1) return TimeLeft::Of(left);
    return Text::From(left.Hours()) + Locale("TIME_HOUR2") + " " + Text::From(left.Minutes()) + Locale("TIME_MIN");
}

Routine PopupQuillon::Co_Timer() {
    ChangePhase(E_PHASE::playing);
    for (TimeSpan left = e->GetLeftTime(); left.TotalSeconds() >= 1;) {
        left = e->GetLeftTime();
        TXT_time->SetText(Text::Replace(Locale("EVENT_POPUP_END_DATE_SHORT"), "[remain_time]", TimeText(left)));
        co_await Seconds(1);
    }
    ChangePhase(E_PHASE::end);
}

void PopupQuillon::ChangePhase(E_PHASE phase) {
    TXT_start->SetText(Locale(phase == E_PHASE::playing ? "POPUP_QUILLON_START" : "EVENT_DONE"));
    if (phase == E_PHASE::end) TXT_time->SetText(Locale("EVENT_POPUP_END_DATE_3"));
}

// Buttons

void PopupQuillon::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_close == &button) Close();
    else if (BTN_start == &button && !IsAnimating()) _nextStage.GoAtOnce(*this);
}

void PopupQuillon::PostClose() {
    QorPopup::PostClose();
    _nextStage.OnPopupClosed();
    SoundManager::Instance().StopSFX(MUSIC);
}
