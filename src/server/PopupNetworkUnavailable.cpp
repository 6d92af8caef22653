#include "server/PopupNetworkUnavailable.h"

#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"
#include "server/ServerReach.h"
#include "server/ServerRequestManager.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"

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

// OK looks for a silent server first, so that whoever tries again knows whether it is there. When the transport asks, a
// call is waiting, which it tries itself; nothing else would go out.
void PopupNetworkUnavailable::OnRetry(bool isRetry) {
    if (HasParam(EParam::B_IS_RETRY)) return;
    const auto leave = WhileThere(*this, [this, isRetry](bool) {
        if (IsClosed()) return;
        SetParam(EParam::B_IS_RETRY, isRetry);
        Exit();
    });
    if (!isRetry || !ServerReach::isSilent || HasParam("is_call_waiting")) return leave(true);
    SetViewCamera(PopupManager::DrawingCamera());  // below the loading layer
    ServerRequestManager::Instance().TryServer(SimpleLoading::ShowUntil(leave, 0));
}
