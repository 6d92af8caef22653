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
    const auto onAnswered = [*this](const Parameters& answer) {
        if (again && answer.Get<bool>(B_IS_RETRY)) MainThread::Post([*this] { TryAgain(); });
        else if (onLeft) onLeft();
    };
    PopupManager::Instance().Show<PopupNetworkUnavailable>(shown, onAnswered);
}

void Notice::TryAgain() const { ServerReach::isSilent ? Show() : again(); }

}  // namespace

void OfflineNotice::Tell(std::function<void()> again, const std::string& text, std::function<void()> onLeft) {
    const Notice notice{std::move(again), std::move(onLeft), text};
    ServerRequestManager& transport = ServerRequestManager::Instance();
    if (!notice.again || !ServerReach::isSilent || transport.HasTriedLately()) return notice.Show();
    transport.TryServer(SimpleLoading::ShowUntil([notice](bool) { notice.TryAgain(); }));
}
