#include "events/burrito/PopupTeamBurritoInfo.h"

#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"
#include "ui/popup/PopupAttribute.h"

POPUP(PopupTeamBurritoInfo, "Event/TeamBurrito", PopupAttribute::NO_BARS);

void PopupTeamBurritoInfo::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, TXT_title, TXT_upper_tip1, TXT_lower_tip1, BTN_close);
}

void PopupTeamBurritoInfo::PrevOpen() {
    QorPopup::PrevOpen();
    TXT_title->SetText(ProjectExtensions::Locale("POPUP_TEAM_BURRITO_INFO_TITLE"));
    TXT_upper_tip1->SetText(ProjectExtensions::Locale("POPUP_TEAM_BURRITO_INFO_CONTENT_1"));
    TXT_lower_tip1->SetText(ProjectExtensions::Locale("POPUP_TEAM_BURRITO_INFO_CONTENT_2"));
}

void PopupTeamBurritoInfo::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_close == &button) Close();
}
