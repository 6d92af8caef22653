#include "app/title/TitleWaits.h"

#include "core/routines/WaitForSignal.h"
#include "server/PopupNetworkUnavailable.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"

namespace TitleWaits {

Routine Co_Alert(std::string text, bool isLoadingLayer, std::string title) {
    WaitForSignal closed;
    SimplePopup::Alert(
        text, [closed]() mutable { closed.Signal(); }, title, isLoadingLayer);
    co_await closed.Wait();
}

// A second popup of this kind is refused without a callback, so this looks at whichever is there.
Routine Co_NetworkUnavailable(bool hasCross) {
    PopupManager::Instance().Show<PopupNetworkUnavailable>(
        {{PopupNetworkUnavailable::EParam::B_EXIT_BTN_ENABLED, hasCross}});
    co_await Until([] { return !PopupManager::Instance().GetPopup<PopupNetworkUnavailable>(); });
}

Until Forever() {
    return Until([] { return false; });
}

}  // namespace TitleWaits
