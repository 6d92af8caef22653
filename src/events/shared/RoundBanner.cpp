#include "events/shared/RoundBanner.h"

#include "core/NetworkHelper.h"
#include "data/TimeLeft.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/values/Fields.h"
#include "engine/values/Random.h"
#include "events/EventBase.h"
#include "events/shared/RoundRequest.h"
#include "locale/ProjectExtensions.h"
#include "ui/input/TouchUtil.h"
#include "ui/popup/PopupManager.h"

using ProjectExtensions::Locale;

void RoundBanner::Describe(Fields& field) {
    UIBannerBase::Describe(field);
    FIELDS(field, spine, TXT_RemainTime, TXT_balloon, OBJ_balloon);
}

void RoundBanner::StartBanner() {
    ShowBalloon({});
    const auto rounds = Event().Get(false, false);
    if (rounds.empty()) return;
    e = std::make_shared<ServerStatics::PermanentEvent>(*rounds.front());
    spine->OnComplete(*this, [this](const std::string&) { spine->Play(NextIdle()); });
    spine->Play("idle1");
    UpdateBannerInfo();
}

std::string RoundBanner::NextIdle() { return Random::Int(0, 100) > 20 ? "idle1" : "idle2"; }

void RoundBanner::UpdateBannerInfo() {
    if (!e || !gameObject->IsActive()) return;
    const TimeSpan left = e->GetLeftTime();
    if (left >= TimeSpan()) {
        remainTime = int(left.TotalSeconds());
        TXT_RemainTime->SetText(TimeLeft::OnBanner(left));
        return ShowBalloon(Comment());
    }
    ShowBalloon({});
    const bool mayCollect = left + TimeSpan::FromHours(Event().RewardTime()) >= TimeSpan();
    const std::string invitation = mayCollect ? CallToCollect() : "";
    remainTime = invitation.empty() ? -1 : 1;
    if (!invitation.empty()) TXT_RemainTime->SetText(Locale(invitation));
}

void RoundBanner::ShowBalloon(const std::string& textKey) {
    OBJ_balloon->SetActive(!textKey.empty());
    if (!textKey.empty()) TXT_balloon->SetText(Locale(textKey));
}

void RoundBanner::OnClickButton() {
    PopupManager& popups = PopupManager::Instance();
    if (!popups.hasNoPopup() || TouchUtil::IsTouching() || remainTime < 0) return;
    if (NeedsNetwork() && !NetworkHelper::IsOnline()) return RoundRequest::TellOffline();
    popups.StartRoutine(Co_Visit(e->subevent_id));
}
