#include "events/coffee_cave/PopupCoffeeCaveNoReward.h"

#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "ui/popup/PopupAttribute.h"

using ProjectExtensions::Locale;

POPUP(PopupCoffeeCaveNoReward, "Event/CoffeeCave", PopupAttribute::NO_BARS);

void PopupCoffeeCaveNoReward::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, TXT_result);
}

void PopupCoffeeCaveNoReward::PrevOpen() {
    QorPopup::PrevOpen();
    TXT_result->SetText(Text::Replace(Locale("COMMON_RANK"), "[rank]", Text::From(GetParam<int>("rank"))));
}

void PopupCoffeeCaveNoReward::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    Close();
}
