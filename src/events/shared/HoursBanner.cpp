#include "events/shared/HoursBanner.h"

#include <cmath>

#include "data/TimeLeft.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/values/Fields.h"
#include "engine/values/Random.h"
#include "ui/input/TouchUtil.h"
#include "ui/popup/PopupManager.h"

void HoursBanner::Describe(Fields& field) {
    UIBannerBase::Describe(field);
    FIELDS(field, spine, TXT_RemainTime);
}

void HoursBanner::StartBanner() {
    spine->OnComplete(*this, [this](const std::string&) { spine->Play(Random::Int(0, 100) > 20 ? "idle1" : "idle2"); });
    spine->Play("idle1");
    const auto runs = PermanentEventExtension::GetEnableListForUI(Statics::Instance().permanent_event, Event());
    if (runs.empty()) return;
    _run = runs.front();
    _endTime = _run->ui_out();
    UpdateBannerInfo();
}

void HoursBanner::UpdateBannerInfo() {
    if (!_run || !gameObject->IsActive()) return;
    const TimeSpan left = _endTime - _run->serverTimeLocalOrGmt();
    remainTime = int(std::floor(left.TotalSeconds()));
    if (remainTime >= 0) TXT_RemainTime->SetText(TimeLeft::OnBanner(left));
}

void HoursBanner::OnClickButton() {
    PopupManager& popups = PopupManager::Instance();
    if (popups.hasNoPopup() && !TouchUtil::IsTouching()) popups.Show(Popup(), nullptr, {});
}
