#include "events/shared/HoursBanner.h"

#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "ui/popup/PopupManager.h"

// One that began after the event's hours stays until somebody takes it away.
void HoursBanner::StartBanner() {
    StartIdling();
    remainTime = 0;
    const auto runs = PermanentEventExtension::GetEnableListForUI(Statics::Instance().permanent_event, Event());
    if (runs.empty()) return;
    _run = runs.front();
    _endTime = _run->ui_out();
    UpdateBannerInfo();
}

void HoursBanner::UpdateBannerInfo() {
    if (_run && gameObject->IsActive()) ShowTimeLeft(_endTime - _run->serverTimeLocalOrGmt());
}

void HoursBanner::OnClickButton() {
    if (MayOpenPopup()) PopupManager::Instance().Show(Popup(), nullptr, {});
}
