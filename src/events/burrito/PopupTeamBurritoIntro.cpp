#include "events/burrito/PopupTeamBurritoIntro.h"

#include "data/TimeManager.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"
#include "stage/popups/PopupInGameStart.h"
#include "world/WorldMapManager.h"
#include "world/hud/WorldMapUI.h"
#include "world/script/MissionScriptEventManager.h"

COMPONENT(PopupTeamBurritoIntro);

using ProjectExtensions::Locale;

void PopupTeamBurritoIntro::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close, BTN_confirm, TXT_title, TXT_content, TXT_confirm, TXT_remainTime);
}

void PopupTeamBurritoIntro::PrevOpen() {
    QorPopup::PrevOpen();
    TXT_title->SetText(Locale("POPUP_TEAM_BURRITO_INTRO_TITLE"));
    TXT_content->SetText(Locale("POPUP_TEAM_BURRITO_INTRO_CONTENT"));
    TXT_confirm->SetText(Locale("POPUP_TEAM_BURRITO_INTRO_CONFIRM"));
    if (const auto event = GetParam<Event>(EVENT)) StartRoutine(Co_RemainTime(event));
}

Routine PopupTeamBurritoIntro::Co_RemainTime(Event event) {
    for (TimeSpan left = event->GetLeftTime(); left >= TimeSpan(); left = event->GetLeftTime()) {
        TXT_remainTime->SetText(TimeManager::GetRemainTimeString(left));
        co_await Seconds(1);
    }
    _isEventRunning = false;
    for (const auto& label : {TXT_remainTime, TXT_confirm}) label->SetText(Locale("EVENT_DONE"));
}

void PopupTeamBurritoIntro::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (IsAnimating()) return;
    if (BTN_confirm != &button || !_isEventRunning) return Close();
    const auto remember = [self = Ref(this)](bool isHighLevel) {
        if (self) self->_isHighLevel = isHighLevel;
    };
    const auto leave = [self = Ref(this)] {
        if (self) self->Close();
    };
    PopupInGameStart::GoStage(remember, leave, leave, false);
}

void PopupTeamBurritoIntro::OnAndroidBackbutton() {
    if (!IsAnimating()) Close();
}

void PopupTeamBurritoIntro::PostClose() {
    const auto map = WorldMapManager::Instance();
    if (_isHighLevel && map && map->worldMapUI() && !MissionScriptEventManager::Instance().playingEvent())
        map->worldMapUI()->OnHighLevel();
}
