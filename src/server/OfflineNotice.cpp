#include "server/OfflineNotice.h"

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
    void TryServer() const;
};

void Notice::Show() const {
    using enum PopupNetworkUnavailable::EParam;
    Parameters shown;
    if (!text.empty()) shown.Set(S_DESCRIPTION, text);
    else if (!again) shown.Set(S_DESCRIPTION, ProjectExtensions::Locale("NETWORK_IS_NEEDED"));
    const auto onAnswered = [*this](const Parameters& answer) {
        if (again && answer.Get<bool>(B_IS_RETRY)) TryServer();
        else if (onLeft) onLeft();
    };
    PopupManager& popups = PopupManager::Instance();
    const bool isLastOneClosing = bool(popups.GetPopup<PopupNetworkUnavailable>());
    if (isLastOneClosing) popups.Reserve<PopupNetworkUnavailable>(shown, onAnswered);
    else popups.Show<PopupNetworkUnavailable>(shown, onAnswered);
}

void Notice::TryServer() const {
    if (!ServerReach::isSilent) return again();
    ServerRequestManager::Instance().TryServer(
        SimpleLoading::ShowUntil([*this](bool isThere) { isThere ? again() : Show(); }));
}

}  // namespace

void OfflineNotice::Tell(std::function<void()> again, const std::string& text, std::function<void()> onLeft) {
    const Notice notice{std::move(again), std::move(onLeft), text};
    if (notice.again && ServerReach::isSilent && !ServerRequestManager::Instance().HasTriedLately()) notice.TryServer();
    else notice.Show();
}
