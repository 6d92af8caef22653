/*
 * Shows the advert popup in two states, and the popup of the pretend advert, as exhibits of the
 * map. Invite and Thank open the same PopupAdvertise and differ only in the callback handed to
 * Show, which fills the popup for one fixed placement with the row that Reward looks up.
 * PretendToPlay goes through PretendAdverts instead of the popup manager.
 */
#include "data/model/records/shop/AdUserInfo.h"
#include "device/adverts/PopupAdvertise.h"
#include "gallery/Exhibit.h"
#include "tools/PopupPretendAdvert.h"
#include "tools/PretendAdverts.h"

namespace {

constexpr auto PLACEMENT = ADsWrapper::AdsType::HeartLack;

ADsWrapper::Row Reward() { return ServerDatas::AdUserInfo::GetAdsByPlacement(int(PLACEMENT)); }

void Invite() {
    // The callback receives the base class; the static_cast holds because Show was asked for
    // exactly PopupAdvertise.
    PopupManager::Instance().Show<PopupAdvertise>(nullptr, {}, [](QorPopup& popup) {
        static_cast<PopupAdvertise&>(popup).ShowDescriptionPopup(PLACEMENT, Reward());
    });
}

void Thank() {
    PopupManager::Instance().Show<PopupAdvertise>(nullptr, {}, [](QorPopup& popup) {
        static_cast<PopupAdvertise&>(popup).ShowRewardPopup(PLACEMENT, Reward(), false);
    });
}

void PretendToPlay() {
    // The event callback is empty, since only the popup matters here and not how the advert ends.
    PretendAdverts(std::nullopt).Play({}, [](Adverts::EEvent) {});
}

const bool hasAdverts = Exhibit::Add(ERoom::MAP, {
                                                     Exhibit::Popup<PopupAdvertise>(Invite).After(2),
                                                     Exhibit::Popup<PopupAdvertise>("reward", Thank).After(2),
                                                     Exhibit::Popup<PopupPretendAdvert>(PretendToPlay),
                                                 });

}  // namespace
