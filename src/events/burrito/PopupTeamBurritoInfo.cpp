#include "events/burrito/PopupTeamBurritoInfo.h"

#include "engine/interface/Button.h"
#include "engine/objects/ComponentClasses.h"
#include "ui/popup/PopupAttribute.h"

POPUP(PopupTeamBurritoInfo, "Event/TeamBurrito", PopupAttribute::NO_BARS);

void PopupTeamBurritoInfo::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close);
}

void PopupTeamBurritoInfo::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_close == &button) Close();
}
