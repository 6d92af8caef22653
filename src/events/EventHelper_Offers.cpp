#include "core/platform/NetworkHelper.h"
#include "data/Invitations.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "shop/offers/BriefOfferManager.h"
#include "shop/offers/GrowthPackage.h"
#include "shop/offers/PopupBriefSpecialOffer.h"
#include "shop/offers/PopupGrowthPackage.h"
#include "shop/offers/PopupSpecialOffer.h"
#include "shop/offers/SpecialOfferManager.h"
#include "storage/Stored.h"
#include "world/entry/ArrivalPopups.h"

// The paid offer that opens by itself on the world map

namespace EventHelper {

std::optional<ActiveOfferInfo> GetActiveOfferInfo() {
    using namespace PermanentEventExtension;
    if (BriefOfferManager& brief = BriefOfferManager::it(); brief.Init() && brief.HasRunningOffer())
        return ActiveOfferInfo{BRIEF_SPECIAL_OFFER, brief.EndTime().Date().Plain()};
    if (const auto rounds = GrowthPackage::It().Running(); !rounds.empty() && !GrowthPackage::It().IsJoin(*rounds[0]))
        return ActiveOfferInfo{GROWTH_PACKAGE, rounds[0]->end_date.Date().Plain()};
    if (SpecialOfferManager& special = SpecialOfferManager::it(); special.Init() && special.HasRunningOffer())
        return ActiveOfferInfo{SPECIAL_OFFER, special.EndTime().Date().Plain()};
    return std::nullopt;
}

Routine CheckOfferFlow(std::function<bool()> skipConditionFunc) {
    static constexpr PlayerValue<std::string> LAST_SHOWN{"OFFER_POPUP_HISTROY", EOnce::THE_DEVICES};
    if (skipConditionFunc() || !NetworkHelper::IsOnline()) co_return;  // the store couldn't be reached
    const auto offer = GetActiveOfferInfo();
    if (!offer) co_return;
    const std::string key = Text::Format("{0}|{1}", offer->eventId, offer->endDate.ToText());
    if (key == LAST_SHOWN.Get() || !Invitations::Take(Invitations::OFFER)) co_return;
    LAST_SHOWN.Set(key);

    if (offer->eventId == PermanentEventExtension::SPECIAL_OFFER) {
        const Parameters shown{{PopupSpecialOffer::OFFER, SpecialOfferManager::it().RunningOfferData()}};
        co_await ArrivalPopups::Co_Show<PopupSpecialOffer>(shown);
    } else if (offer->eventId == PermanentEventExtension::BRIEF_SPECIAL_OFFER) {
        const Parameters shown{{PopupBriefSpecialOffer::OFFER, BriefOfferManager::it().RunningOfferData()}};
        co_await ArrivalPopups::Co_Show<PopupBriefSpecialOffer>(shown);
    } else {
        co_await ArrivalPopups::Co_Show<PopupGrowthPackage>();
    }
}

}  // namespace EventHelper
