#include "shop/offers/UIBannerSpecialOffer.h"

#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "shop/offers/PopupSpecialOffer.h"
#include "shop/offers/SpecialOfferManager.h"
#include "ui/popup/PopupManager.h"

COMPONENT(UIBannerSpecialOffer);

ScheduledOffer& UIBannerSpecialOffer::Offer() const { return SpecialOfferManager::it(); }

void UIBannerSpecialOffer::ShowOffer() { spine->Play("idle1", true); }

void UIBannerSpecialOffer::OpenPopup() {
    PopupManager::Instance().Show<PopupSpecialOffer>(
        {{PopupSpecialOffer::OFFER, SpecialOfferManager::it().RunningOfferData()}});
}
