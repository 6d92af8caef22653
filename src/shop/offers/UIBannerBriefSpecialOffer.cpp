#include "shop/offers/UIBannerBriefSpecialOffer.h"

#include "assets/loaders/BundleAsset.h"
#include "data/statics/offers/BriefSpecialOffer.h"
#include "data/statics/shop/Payment.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "shop/offers/BriefOfferLook.h"
#include "shop/offers/BriefOfferManager.h"
#include "shop/offers/PopupBriefSpecialOffer.h"
#include "shop/panels/CashShopPanelBase.h"
#include "ui/popup/PopupManager.h"

COMPONENT(UIBannerBriefSpecialOffer);

ScheduledOffer& UIBannerBriefSpecialOffer::Offer() const { return BriefOfferManager::it(); }

void UIBannerBriefSpecialOffer::ShowOffer() {
    SetFigure();
    const auto& offer = BriefOfferManager::it().RunningOfferData();
    const auto payment = ServerStatics::Payment::GetPaymentById(offer->payment_id_aos);
    Say(Text::Format(ProjectExtensions::Locale("BRIEF_OFFER_BANNER_TEXT"), payment->bonus_percent));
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

void UIBannerBriefSpecialOffer::OpenPopup() {
    PopupManager::Instance().Show<PopupBriefSpecialOffer>(
        {{PopupBriefSpecialOffer::OFFER, BriefOfferManager::it().RunningOfferData()}});
}
