#include "server/OfflineNotice.h"

#include "engine/MainThread.h"
#include "locale/ProjectExtensions.h"
#include "server/PopupNetworkUnavailable.h"
#include "server/ServerReach.h"
#include "server/ServerRequestManager.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"

namespace {

struct Notice {
    std::function<void()> again, onLeft;
    std::string text;

    void Show() const;
    void TryAgain() const;
};

void Notice::Show() const {
    using enum PopupNetworkUnavailable::EParam;
    Parameters shown;
    if (!text.empty()) shown.Set(S_DESCRIPTION, text);
    else if (!again) shown.Set(S_DESCRIPTION, ProjectExtensions::Locale("NETWORK_IS_NEEDED"));
    // In the next frame the popup has left the list, where some look before they open theirs.
    OfflineNotice::Ask(shown, [*this](bool isRetry) {
        if (again && isRetry) MainThread::Post([*this] { TryAgain(); });
        else if (onLeft) onLeft();
    });
}

void Notice::TryAgain() const { ServerReach::isSilent ? Show() : again(); }

}  // namespace

void OfflineNotice::Tell(std::function<void()> again, const std::string& text, std::function<void()> onLeft) {
    const Notice notice{std::move(again), std::move(onLeft), text};
    ServerRequestManager& transport = ServerRequestManager::Instance();
    if (!notice.again || !ServerReach::isSilent || transport.HasTriedLately()) return notice.Show();
    transport.TryServer(SimpleLoading::ShowUntil([notice](bool) { notice.TryAgain(); }));
}

void OfflineNotice::Ask(const Parameters& shown, std::function<void(bool isRetry)> onAnswered) {
    const auto onClosed = [onAnswered = std::move(onAnswered)](const Parameters& answer) {
        const bool isRetry = answer.Get<bool>(PopupNetworkUnavailable::EParam::B_IS_RETRY);
        if (!isRetry || !ServerReach::isSilent) return onAnswered(isRetry);
        ServerRequestManager::Instance().TryServer(
            SimpleLoading::ShowUntil([onAnswered](bool) { onAnswered(true); }, 0));
    };
    PopupManager& popups = PopupManager::Instance();
    const auto open = popups.GetPopup<PopupNetworkUnavailable>();
    if (!open) popups.Show<PopupNetworkUnavailable>(shown, onClosed);
    else if (open->IsOpened() && !open->IsClosed()) open->AddClosedCallback(onClosed);
    else popups.Reserve<PopupNetworkUnavailable>(shown, onClosed);  // that one comes or goes just now
}
