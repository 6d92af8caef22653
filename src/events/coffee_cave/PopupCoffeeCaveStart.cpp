#include "events/coffee_cave/PopupCoffeeCaveStart.h"

#include "data/TimeLeft.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "events/coffee_cave/CoffeeCave.h"
#include "events/coffee_cave/PopupCoffeeCave.h"
#include "locale/ProjectExtensions.h"
#include "ui/popup/PopupAttribute.h"
#include "ui/popup/PopupManager.h"

using EventHelper::CoffeeCave;
using ProjectExtensions::Locale;

POPUP(PopupCoffeeCaveStart, "Event/CoffeeCave", PopupAttribute::NO_BARS);

void PopupCoffeeCaveStart::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, TXT_enter, TXT_remainTime, BTN_enter, BTN_close);
}

void PopupCoffeeCaveStart::PrevOpen() {
    QorPopup::PrevOpen();
    _eventData = CoffeeCave::It().RoundToShow(false);
    if (!_eventData) return ChangePhase(E_PHASE::END);
    StartRoutine(Co_Timer());
}

Routine PopupCoffeeCaveStart::Co_Timer() {
    const TimeSpan toClaim = TimeSpan::FromHours(CoffeeCave::It().RewardTime());
    ChangePhase(E_PHASE::PLAYING);
    co_await TimeLeft::Co_CountDown(TXT_remainTime, "POPUP_HERO_REMAIN_TIME_1",
                                    [this] { return _eventData->GetLeftTime(); });
    ChangePhase(E_PHASE::REWARD);
    co_await TimeLeft::Co_CountDown(TXT_remainTime, "POPUP_COFFEE_REWARD_TIME",
                                    [this, toClaim] { return _eventData->GetLeftTime() + toClaim; });
    ChangePhase(E_PHASE::END);
}

void PopupCoffeeCaveStart::ChangePhase(E_PHASE phase) {
    _phase = phase;
    TXT_enter->SetText(Locale(phase == E_PHASE::PLAYING ? "POPUP_COFFEE_ENTER" : "BT_CLOSE"));
    if (phase == E_PHASE::END) TXT_remainTime->SetText(Locale("EVENT_DONE"));
}

void PopupCoffeeCaveStart::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_enter != &button && BTN_close != &button) return;
    if (BTN_enter == &button && _phase == E_PHASE::PLAYING) PopupManager::Instance().Show<PopupCoffeeCave>();
    Close();
}
