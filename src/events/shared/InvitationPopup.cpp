#include "events/shared/InvitationPopup.h"

#include "data/TimeLeft.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "locale/ProjectExtensions.h"

using ProjectExtensions::Locale;

void InvitationPopup::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close, BTN_confirm, TXT_title, TXT_content, TXT_confirm, TXT_remainTime);
}

void InvitationPopup::PrevOpen() {
    QorPopup::PrevOpen();
    TXT_title->SetText(Locale(Texts() + "_TITLE"));
    TXT_content->SetText(Locale(Texts() + "_CONTENT"));
    TXT_confirm->SetText(Locale(Texts() + "_CONFIRM"));
    StartRoutine(Co_Timer());
}

Routine InvitationPopup::Co_Timer() {
    const auto event = GetParam<ServerStatics::PermanentEvent>(EVENT);
    co_await TimeLeft::Co_CountDown(TXT_remainTime, "EVENT_POPUP_END_DATE_1", [&event] { return event.GetLeftTime(); });
    _isRunning = false;
    TXT_remainTime->SetText(Locale("EVENT_DONE"));
    TXT_confirm->SetText(Locale("BT_CLOSE"));
}

void InvitationPopup::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (IsAnimating()) return;
    if (BTN_confirm == &button && _isRunning) Accept();
    else Close();
}
