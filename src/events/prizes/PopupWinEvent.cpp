/*
 * Presents a prize and leads to the address popup once the player has agreed. SetAgree keeps
 * isAgree and the widgets in step, and AskForAddress passes the address on as this popup's own
 * answer.
 */
#include "events/prizes/PopupWinEvent.h"

#include "assets/UrlImage.h"
#include "core/ExtensionMethod.h"
#include "data/statics/events/EventGifts.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Json.h"
#include "events/prizes/PopupGetUserAddress.h"
#include "ui/popup/PopupAttribute.h"
#include "ui/popup/PopupManager.h"

POPUP(PopupWinEvent, "Event");

void PopupWinEvent::PrevOpen() {
    QorPopup::PrevOpen();
    SetAgree(false);
    const auto gift = ServerStatics::EventGifts::GetByCode(GetParam<std::string>(GIFT_CODE));
    // An unknown code leaves name and picture as they were, but agreeing and entering an address
    // still work.
    if (!gift) return;
    TXT_rewardName->SetText(gift->name);
    if (!ExtensionMethod::IsNullOrEmpty(gift->extra_info))
        ExtensionMethod::SetUrlImage(IMG_reward, gift->extra_info, false, 0, false);
}

void PopupWinEvent::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (&button == BTN_close.Get()) Close();
    else if (&button == BTN_check_agree.Get()) SetAgree(!isAgree);
    else if (&button == BTN_confirm.Get()) AskForAddress();
}

void PopupWinEvent::SetAgree(bool agrees) {
    isAgree = agrees;
    // The button and its disabled counterpart take turns, which keeps AskForAddress out of reach
    // until the player agrees.
    BTN_confirm->gameObject->SetActive(agrees);
    OBJ_confirm_disable->SetActive(!agrees);
    IMG_check->SetEnabled(agrees);
}

void PopupWinEvent::AskForAddress() {
    const auto passOn = WhileThere(*this, [this](const Parameters& answer) {
        // Without USER_INFO the address was not finally confirmed. This popup then stays open, and
        // the player can try again.
        if (!answer.Has(USER_INFO)) return;
        SetParam(USER_INFO, answer.Get<Json>(USER_INFO).Write());
        CloseWithoutClosingAnimation();
    });
    PopupManager::Instance().Show<PopupGetUserAddress>({{GIFT_CODE, GetParam<std::string>(GIFT_CODE)}}, passOn);
}

void PopupWinEvent::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close, BTN_check_agree, BTN_confirm, OBJ_confirm_disable, IMG_reward, IMG_check, TXT_rewardName);
}
