#include "server/PopupNetworkUnavailable.h"

#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"

COMPONENT(PopupNetworkUnavailable);

void PopupNetworkUnavailable::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_Confirm, BTN_close, TXT_desc);
}

void PopupNetworkUnavailable::PrevOpen() {
    using ProjectExtensions::Locale;
    QorPopup::PrevOpen();
    SetViewCamera(nullptr);  // whoever holds the loading layer may wait for the answer
    TXT_desc->SetText(Param().Get<std::string>(EParam::S_DESCRIPTION, Locale("POPUP_NETWORK_UNAVAILABLE_DESC")));
    BTN_close->gameObject->SetActive(Param().Get<bool>(EParam::B_EXIT_BTN_ENABLED, true));
}

void PopupNetworkUnavailable::OnButtonEvent(Button& button) {
    if (BTN_Confirm == &button) OnRetry(true);
    else if (BTN_close == &button) OnRetry(false);
}

void PopupNetworkUnavailable::OnRetry(bool isRetry) {
    if (HasParam(EParam::B_IS_RETRY)) return;
    SetParam(EParam::B_IS_RETRY, isRetry);
    Exit();
}
