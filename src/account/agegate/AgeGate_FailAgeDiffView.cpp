/*
 * Shows the message and hands both the OK button and the back key to OnBackButton, which calls the
 * callback from SetView. The view doesn't hide itself; that is left to the callback.
 */
#include "account/agegate/AgeGate_FailAgeDiffView.h"

#include "account/agegate/AgeGateManager.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(AgeGate_FailAgeDiffView);

void AgeGate_FailAgeDiffView::Describe(Fields& field) {
    FIELDS(field, FADV_TXT_Message, FADV_TXT_OkCaption, FADV_BTN_Ok);
}

void AgeGate_FailAgeDiffView::Awake() {
    FADV_BTN_Ok->onClick = [this] { OnBackButton(); };
    FADV_TXT_Message->SetText(AgeGateManager::Instance().GetLocale("POPUP_FAIL_AGEDIFF_MESSAGE"));
    FADV_TXT_OkCaption->SetText(AgeGateManager::Instance().GetLocale("POPUP_FAIL_AGEDIFF_BTN_OK"));
}

bool AgeGate_FailAgeDiffView::OnBackButton() {
    if (_onClosedCallback) _onClosedCallback();
    // The key counts as used even without a callback, so it doesn't act on anything else.
    return true;
}
