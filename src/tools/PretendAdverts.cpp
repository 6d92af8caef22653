#include "tools/PretendAdverts.h"

#include "tools/PopupPretendAdvert.h"
#include "ui/popup/PopupManager.h"

void PretendAdverts::Play(Adverts::EKind, Adverts::Listener report) {
    using enum Adverts::EEvent;
    if (!_outcome)
        return PopupManager::Instance().Show<PopupPretendAdvert>(nullptr, {}, [report](QorPopup& popup) {
            popup.SetViewCamera(nullptr);  // over everything, as a real one is
            static_cast<PopupPretendAdvert&>(popup).report = report;
        });

    if (_outcome == EOutcome::NEVER_OPENS) return;
    report(OPENED);
    if (_outcome == EOutcome::WATCHED) report(REWARDED);
    report(CLOSED);
}
