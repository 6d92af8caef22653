#include "device/push/PopupPushOnOff.h"

#include "data/model/ServerModel.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"

COMPONENT(PopupPushOnOff);

void PopupPushOnOff::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_confirm, TXT_title, TXT_date, TXT_desc, OBJ_on, OBJ_off);
}

void PopupPushOnOff::PrevOpen() {
    using ProjectExtensions::Locale;
    QorPopup::PrevOpen();
    const bool isDisabled = GetParam<bool>("isDisabled");
    const DateTime today = ServerModel::Instance().localServerTime();
    TXT_title->SetText(Locale(isDisabled ? "POPUP_PUSH_TITLE_DISAGREE" : "POPUP_PUSH_TITLE_AGREE"));
    TXT_date->SetText(Locale("YEAR_MONTH_DATE_FORM", today.Year(), today.Month(), today.Day()));
    TXT_desc->SetText(Locale(isDisabled ? "DESC_PUSH_UNSUBSCRIBE" : "DESC_PUSH_SUBSCRIBE"));
    OBJ_on->SetActive(!isDisabled);
    OBJ_off->SetActive(isDisabled);
}

void PopupPushOnOff::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_confirm == &button) Close();
}
