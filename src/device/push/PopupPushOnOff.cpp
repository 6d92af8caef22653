#include "device/push/PopupPushOnOff.h"

#include "data/model/ServerModel.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"

[[maybe_unused]] static const bool isPopupPushOnOffKnown = ComponentClasses::Add<PopupPushOnOff>("PopupPushOnOff");

void PopupPushOnOff::Describe(Fields& field) {
    QorPopup::Describe(field);
    field("BTN_confirm", BTN_confirm);
    field("TXT_title", TXT_title);
    field("TXT_date", TXT_date);
    field("TXT_desc", TXT_desc);
    field("TXT_company", TXT_company);
    field("TXT_confirm", TXT_confirm);
    field("OBJ_on", OBJ_on);
    field("OBJ_off", OBJ_off);
}

void PopupPushOnOff::PrevOpen() {
    using ProjectExtensions::Locale;
    QorPopup::PrevOpen();
    const bool isDisabled = GetParam<bool>("isDisabled");
    const DateTime today = ServerModel::Instance().localServerTime();
    TXT_title->SetText(Locale(isDisabled ? "POPUP_PUSH_TITLE_DISAGREE" : "POPUP_PUSH_TITLE_AGREE"));
    TXT_date->SetText(Locale("YEAR_MONTH_DATE_FORM", today.Year(), today.Month(), today.Day()));
    TXT_desc->SetText(Locale(isDisabled ? "DESC_PUSH_UNSUBSCRIBE" : "DESC_PUSH_SUBSCRIBE"));
    TXT_company->SetText(Locale("DESC_COPYRIGHT_CUSTOMER_INFO"));
    TXT_confirm->SetText(Locale("BT_CONFIRM"));
    OBJ_on->SetActive(!isDisabled);
    OBJ_off->SetActive(isDisabled);
}

void PopupPushOnOff::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_confirm == &button) Close();
}
