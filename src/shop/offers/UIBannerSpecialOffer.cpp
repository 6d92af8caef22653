#include "shop/offers/UIBannerSpecialOffer.h"

#include "data/TimeLeft.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "shop/offers/PopupSpecialOffer.h"
#include "shop/offers/SpecialOfferManager.h"
#include "ui/input/TouchUtil.h"
#include "ui/popup/PopupManager.h"

COMPONENT(UIBannerSpecialOffer);

void UIBannerSpecialOffer::Describe(Fields& field) {
    UIBannerBase::Describe(field);
    FIELDS(field, spine, TXT_RemainTime);
}

void UIBannerSpecialOffer::StartBanner() {
    if (!SpecialOfferManager::it().Init()) return;
    _endTime = SpecialOfferManager::it().EndTime();
    spine->Play("idle1", true);
    UpdateBannerInfo();
}

void UIBannerSpecialOffer::UpdateBannerInfo() {
    if (!gameObject->IsActive() || _endTime == DateTime()) return;
    const TimeSpan left = _endTime - SpecialOfferManager::it().ServerTimeLocalOrGmt();
    remainTime = int(left.TotalSeconds());
    TXT_RemainTime->SetText(TimeLeft::OnBanner(left));
}

// An order that went through late may have used the offer up since the banner came.
void UIBannerSpecialOffer::OnClickButton() {
    if (!PopupManager::Instance().hasNoPopup() || TouchUtil::IsTouching()) return;
    SpecialOfferManager& offers = SpecialOfferManager::it();
    if (offers.Init() && offers.HasRunningOffer())
        PopupManager::Instance().Show<PopupSpecialOffer>({{PopupSpecialOffer::OFFER, offers.RunningOfferData()}});
    else Leave();
}

void UIBannerSpecialOffer::Leave() {
    _endTime = {};
    remainTime = -1;
}
