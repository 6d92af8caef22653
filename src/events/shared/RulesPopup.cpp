/*
 * Shows an event's rules and sends each press to one of three ends: the page, the tick or closing.
 */
#include "events/shared/RulesPopup.h"

#include "app/PopupWebView.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/values/Fields.h"
#include "events/EventBase.h"
#include "ui/SimpleLoading.h"

void RulesPopup::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, IMG_check, BTN_check_agree, BTN_see_detail);
}

void RulesPopup::PrevOpen() {
    QorPopup::PrevOpen();
    if (BTN_see_detail) BTN_see_detail->gameObject->SetActive(!PageAddress().empty());
    _myName.Show(IMG_check);
}

void RulesPopup::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    // While a loading layer shows, a press does nothing more here, so the tick can't be changed
    // twice during one request.
    if (SimpleLoading::IsShowing()) return;
    if (BTN_see_detail == &button) return PopupWebView::OpenPopup(PageAddress(), false, {});
    if (BTN_check_agree != &button) return Close();
    const auto rounds = Event().RunningOrInRewardTime();
    // Without a running or rewarding round, the tick changes for round 0.
    _myName.Change(Event(), rounds.empty() ? 0 : rounds.front()->subevent_id);
}
