/*
 * Collects name, phone and address in two steps, writing and checking. OnInputFieldEnd copies the
 * input into the members, Confirm decides whether they suffice, and SetUserInfo switches the popup
 * between the steps. Only the final confirmation stores an answer under USER_INFO.
 */
#include "events/prizes/PopupGetUserAddress.h"

#include "engine/interface/Button.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Json.h"
#include "events/prizes/PopupWinEvent.h"
#include "locale/ProjectExtensions.h"
#include "ui/popup/FinalButton.h"
#include "ui/popup/PopupAttribute.h"
#include "ui/popup/SimplePopup.h"

POPUP(PopupGetUserAddress, "Event");

void PopupGetUserAddress::PrevOpen() {
    QorPopup::PrevOpen();
    SetUserInfo(false);
    // The final button gets its action here, which is why OnButtonEvent has no branch for it.
    FinalButton::Declare(*BTN_confirm_final, [this] { Confirm(true); });
}

void PopupGetUserAddress::OnInputFieldEnd(InputField& inputField) {
    // Confirm and GetUserInfo read these members and not the fields, so text counts once its field
    // has reported the end of input.
    if (&inputField == IF_name.Get()) _name = inputField.GetText();
    else if (&inputField == IF_phone.Get()) _phone = inputField.GetText();
    else if (&inputField == IF_address.Get()) _address = inputField.GetText();
}

void PopupGetUserAddress::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (&button == BTN_close.Get()) Close();
    else if (&button == BTN_retry.Get()) SetUserInfo(false);
    else if (&button == BTN_confirm.Get()) Confirm(false);
}

// The fields can also be emptied while they check them.
void PopupGetUserAddress::Confirm(bool isFinal) {
    // Tested at both presses. One empty value is enough to return to the writing step before the
    // alert appears.
    if (_name.empty() || _phone.empty() || _address.empty()) {
        SetUserInfo(false);
        SimplePopup::Alert(ProjectExtensions::Locale("POPUP_GET_ADDRESS_WARNING_NODATA"));
    } else if (isFinal) {
        // Has to be set before closing, since PopupWinEvent looks for USER_INFO in the answer and
        // does nothing without it.
        SetParam(PopupWinEvent::USER_INFO, GetUserInfo());
        Close();
    } else {
        SetUserInfo(true);
    }
}

void PopupGetUserAddress::SetUserInfo(bool isFinal) {
    TXT_subTitle->SetText(
        ProjectExtensions::Locale(isFinal ? "POPUP_GET_ADDRESS_SUB_TITLE_2" : "POPUP_GET_ADDRESS_SUB_TITLE_1"));
    BTN_confirm->gameObject->SetActive(!isFinal);
    BTN_confirm_final->gameObject->SetActive(isFinal);
    BTN_retry->gameObject->SetActive(isFinal);
    TurnPage();
}

Json PopupGetUserAddress::GetUserInfo() const {
    // The code that PopupWinEvent passed in goes back with the answer, so that the address stays
    // tied to its prize.
    const std::string gift = GetParam<std::string>(PopupWinEvent::GIFT_CODE);
    return Json::Object()
        .Set("userName", _name)
        .Set("phoneNum", _phone)
        .Set("address", _address)
        .Set("gift_code", gift);
}

void PopupGetUserAddress::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close, BTN_confirm, BTN_confirm_final, BTN_retry, IF_name, IF_phone, IF_address, TXT_subTitle);
}
