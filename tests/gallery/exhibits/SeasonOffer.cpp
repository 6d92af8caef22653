/*
 * Shows the season offer unbought, with one product bought, for a player who already has its
 * prize, and as a banner on the map. SellSeasonOffer sets up the round for all of them; the
 * openers then arrange purchases and flags before anything is shown, as the popup is to find them
 * in the model.
 */
#include "shop/offers/SeasonOffer.h"

#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/shop/PaymentStatsTotal.h"
#include "data/statics/Statics.h"
#include "gallery/Exhibit.h"
#include "gallery/Schedule.h"
#include "shop/offers/PopupSeasonOffer.h"

namespace {

void SellSeasonOffer() {
    constexpr int ROUND = 2027;
    // The rows of the round are read before its event opens, so that the offer has its contents by
    // the time it runs.
    Schedule::ReadRows("season_offer", ROUND);
    Schedule::Open(EventHelper::SeasonOffer::EVENT_ID, ROUND);
}

void ShowSeasonOffer(std::initializer_list<const char*> bought) {
    SellSeasonOffer();
    ServerModel& model = ServerModel::Instance();
    auto& purchases = model.payment_stats_total_set;
    // Purchases stay in the model from one exhibit to the next. Without this, the 531 of the
    // bought exhibit would still count in without_prize, which passes an empty list.
    for (const char* product : {"531", "532"}) purchases.Remove(product);
    for (const char* product : bought)
        purchases.Set(product, std::make_shared<ServerDatas::PaymentStatsTotal>(
                                   ServerDatas::PaymentStatsTotal{product, "1", model.serverTime().ToText()}));
    // The popup is shown from the callback, once the offer reports itself ready. The lambda
    // captures nothing and fetches the model again, so it doesn't depend on this function's
    // locals.
    EventHelper::SeasonOffer::It().ReadyForPopupOpen([](bool) {
        ServerModel::Instance().offer_reward_set.Clear();  // else nothing but the gift can be touched
        Visitor::Show<PopupSeasonOffer>();
    });
}

void ShowToWhoeverHasItsPrize() {
    const std::string flag = "SEASON_OFFER_STRUCTURES";
    // Set before the offer is shown. The flag holds a list in which each name is followed by a
    // comma, hence the one at the end.
    UserFlagExtension::Set(ServerModel::Instance().user_flag_set, flag, "AREA_SUMMER01_CAROUSEL,");
    ShowSeasonOffer({});
}

void ShowSeasonOfferBanner() {
    SellSeasonOffer();
    ServerModel::Instance().payment_stats_total_set.Clear();
    Visitor::HangBanners({ServerStatics::EWorldBannerId::BANNER_ID_SEASON_OFFER});
    Statics::Instance().permanent_event.Clear();  // for the next exhibits
    // Runs after the schedule has been cleared, so that the offer is checked without its event.
    EventHelper::SeasonOffer::It().PreCheck(false);
}

const bool hasSeasonOffer =
    Exhibit::Add(ERoom::MAP, {
                                 Exhibit::Popup<PopupSeasonOffer>([] { ShowSeasonOffer({}); }),
                                 Exhibit::Popup<PopupSeasonOffer>("bought", [] { ShowSeasonOffer({"531"}); }),
                                 Exhibit::Popup<PopupSeasonOffer>("without_prize", ShowToWhoeverHasItsPrize),
                                 Exhibit::View("WorldMap_season_offer", ShowSeasonOfferBanner),
                             });

}  // namespace
