#include "events/coffee_cave/PopupCoffeeCaveDetail.h"

#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/objects/ComponentClasses.h"
#include "events/coffee_cave/CoffeeCave.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupAttribute.h"

using EventHelper::CoffeeCave;

POPUP(PopupCoffeeCaveDetail, "Event/CoffeeCave", PopupAttribute::NO_BARS);

void PopupCoffeeCaveDetail::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, IMG_show_profile, BTN_show_profile, BTN_close);
}

void PopupCoffeeCaveDetail::PrevOpen() {
    QorPopup::PrevOpen();
    _myName.Show(IMG_show_profile);
}

void PopupCoffeeCaveDetail::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (SimpleLoading::IsShowing()) return;
    if (BTN_show_profile == &button) _myName.Change(CoffeeCave::It(), CoffeeCave::It().GetRaceID());
    if (BTN_close == &button) Close();
}
