#include "shop/offers/UIBannerBriefSpecialOffer.h"

#include "assets/loaders/BundleAsset.h"
#include "data/TimeLeft.h"
#include "data/statics/offers/BriefSpecialOffer.h"
#include "data/statics/shop/Payment.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "shop/offers/BriefOfferLook.h"
#include "shop/offers/BriefOfferManager.h"
#include "shop/offers/PopupBriefSpecialOffer.h"
#include "shop/panels/CashShopPanelBase.h"
#include "ui/input/TouchUtil.h"
#include "ui/popup/PopupManager.h"

COMPONENT(UIBannerBriefSpecialOffer);

void UIBannerBriefSpecialOffer::Describe(Fields& field) {
    UIBannerBase::Describe(field);
    FIELDS(field, spine, TXT_RemainTime, TXT_balloon, OBJ_balloon);
}

void UIBannerBriefSpecialOffer::StartBanner() {
    const BriefOfferManager& offers = BriefOfferManager::it();
    if (!BriefOfferManager::it().Init()) return;
    _endTime = offers.EndTime();
    SetFigure();
    const auto payment = ServerStatics::Payment::GetPaymentById(offers.RunningOfferData()->payment_id_aos);
    OBJ_balloon->SetActive(true);
    TXT_balloon->SetText(Text::Format(ProjectExtensions::Locale("BRIEF_OFFER_BANNER_TEXT"), payment->bonus_percent));
    UpdateBannerInfo();
}

void UIBannerBriefSpecialOffer::SetFigure() {
    std::string skin = "normal";
    for (const auto& entry : BriefOfferLook::Read(BriefOfferManager::it().GetBannerIconInfo())) {
        if (entry.key == "skin") skin = entry.Word(0);
        if (entry.key != "file") continue;
        const auto figure = BundleAsset<SkeletonData>(BriefOfferLook::BUNDLE, entry.Word(0) + "_SkeletonData");
        if (figure) spine->SetData(figure);
    }
    spine->SetSkin(skin);
    spine->Reinitialize();
    CashShopPanelBase::Alternate(*spine, {"idle1", 3}, {"idle2", 1});
}

void UIBannerBriefSpecialOffer::UpdateBannerInfo() {
    if (!gameObject->IsActive() || _endTime == DateTime()) return;
    const TimeSpan left = _endTime - BriefOfferManager::it().ServerTimeLocalOrGmt();
    remainTime = int(left.TotalSeconds());
    TXT_RemainTime->SetText(TimeLeft::OnBanner(left));
}

// An order that went through late may have used the offer up since the banner came.
void UIBannerBriefSpecialOffer::OnClickButton() {
    if (!PopupManager::Instance().hasNoPopup() || TouchUtil::IsTouching()) return;
    BriefOfferManager& offers = BriefOfferManager::it();
    if (offers.Init() && offers.HasRunningOffer())
        PopupManager::Instance().Show<PopupBriefSpecialOffer>(
            {{PopupBriefSpecialOffer::OFFER, offers.RunningOfferData()}});
    else Leave();
}

void UIBannerBriefSpecialOffer::Leave() {
    _endTime = {};
    remainTime = -1;
}
