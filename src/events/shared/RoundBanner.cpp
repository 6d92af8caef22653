#include "events/shared/RoundBanner.h"

#include "core/platform/NetworkHelper.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/interface/Label.h"
#include "events/EventBase.h"
#include "events/shared/RoundRequest.h"
#include "locale/ProjectExtensions.h"
#include "ui/popup/PopupManager.h"

using ProjectExtensions::Locale;

void RoundBanner::StartBanner() {
    ShowBalloon({});
    e = Event().RoundToShow(false);
    if (!e) return;
    StartIdling();
    UpdateBannerInfo();
}

// While it invites to collect, there is a second left.
void RoundBanner::UpdateBannerInfo() {
    if (!e || !gameObject->IsActive()) return;
    const TimeSpan left = e->GetLeftTime();
    if (left >= TimeSpan()) {
        ShowTimeLeft(left);
        return ShowBalloon(Comment());
    }
    ShowBalloon({});
    const bool mayCollect = left + TimeSpan::FromHours(Event().RewardTime()) >= TimeSpan();
    const std::string invitation = mayCollect ? CallToCollect() : "";
    remainTime = invitation.empty() ? -1 : 1;
    if (!invitation.empty()) TXT_RemainTime->SetText(Locale(invitation));
}

void RoundBanner::ShowBalloon(const std::string& textKey) { Say(textKey.empty() ? "" : Locale(textKey)); }

void RoundBanner::OnClickButton() {
    if (!MayOpenPopup() || remainTime < 0) return;
    if (NeedsNetwork() && !NetworkHelper::IsOnline())
        return RoundRequest::TellOffline(WhileThere(*this, [this] { OnClickButton(); }));
    PopupManager::Instance().StartRoutine(Co_Visit(e->subevent_id));
}
