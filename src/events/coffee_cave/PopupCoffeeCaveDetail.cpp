#include "events/coffee_cave/PopupCoffeeCaveDetail.h"

#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "events/coffee_cave/CoffeeCave.h"
#include "locale/ProjectExtensions.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupAttribute.h"

using EventHelper::CoffeeCave;
using ProjectExtensions::Locale;

POPUP(PopupCoffeeCaveDetail, "Event/CoffeeCave", PopupAttribute::NO_BARS);

void PopupCoffeeCaveDetail::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, TXT_title, TXT_content_1, TXT_content_2, TXT_content_3, TXT_content_4, TXT_content_5, TXT_content_6,
           TXT_show_profile, IMG_show_profile, BTN_show_profile, BTN_close);
}

void PopupCoffeeCaveDetail::PrevOpen() {
    QorPopup::PrevOpen();
    TXT_title->SetText(Locale("POPUP_COFFEE_INFO_TITLE"));
    int number = 0;
    for (const auto& tip : {TXT_content_1, TXT_content_2, TXT_content_3, TXT_content_4, TXT_content_5, TXT_content_6})
        tip->SetText(Locale("POPUP_COFFEE_INFO_CONTENT_" + Text::From(++number)));
    TXT_show_profile->SetText(Locale("POPUP_EVERYONETUBE_DETAIL_PROFILE"));
    _myName.Show(IMG_show_profile);
}

void PopupCoffeeCaveDetail::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (SimpleLoading::IsShowing()) return;
    if (BTN_show_profile == &button) _myName.Change(CoffeeCave::It(), CoffeeCave::It().GetRaceID());
    if (BTN_close == &button) Close();
}
