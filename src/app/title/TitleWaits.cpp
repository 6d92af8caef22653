#include "app/title/TitleWaits.h"

#include <memory>

#include "core/routines/WaitForSignal.h"
#include "server/OfflineNotice.h"
#include "server/PopupNetworkUnavailable.h"
#include "ui/popup/SimplePopup.h"

namespace TitleWaits {

Routine Co_Alert(std::string text, bool isLoadingLayer, std::string title) {
    WaitForSignal closed;
    SimplePopup::Alert(text, closed, title, isLoadingLayer);
    co_await closed.Wait();
}

// Whoever can still answer holds a share of the question.
Routine Co_NetworkUnavailable(bool hasCross) {
    const auto question = std::make_shared<bool>();
    OfflineNotice::Ask({{PopupNetworkUnavailable::EParam::B_EXIT_BTN_ENABLED, hasCross}}, [question](bool) {});
    co_await Until([&question] { return question.use_count() == 1; });
}

Until Forever() {
    return Until([] { return false; });
}

}  // namespace TitleWaits
