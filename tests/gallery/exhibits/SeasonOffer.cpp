#include "shop/offers/SeasonOffer.h"

#include "data/model/ServerModel.h"
#include "data/model/records/shop/PaymentStatsTotal.h"
#include "data/statics/Statics.h"
#include "data/statics/TableReader.h"
#include "engine/files/Files.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"
#include "gallery/Exhibit.h"
#include "gallery/Schedule.h"
#include "shop/offers/PopupSeasonOffer.h"

namespace {

// A round of the game's own steps, which began yesterday. The server has them only near their season.
void SellSeasonOffer() {
    constexpr int ROUND = 2027;
    const std::string steps = Files::ReadContent("tables/season_offer.json").value_or("");
    TableReader::Read(Statics::Instance(), "season_offer",
                      Json::Parse(Text::Replace(steps, "{round}", Text::From(ROUND))));
    Schedule::Open(EventHelper::SeasonOffer::EVENT_ID, ROUND);
}

void ShowSeasonOffer(std::initializer_list<const char*> bought) {
    SellSeasonOffer();
    auto& purchases = ServerModel::Instance().payment_stats_total_set;
    for (const char* product : {"531", "532"}) purchases.Remove(product);
    for (const char* product : bought)
        purchases.Set(product, std::make_shared<ServerDatas::PaymentStatsTotal>(
                                   ServerDatas::PaymentStatsTotal{product, "1", "2026-01-01 00:00:00"}));
    EventHelper::SeasonOffer::It().ReadyForPopupOpen([](bool) {
        ServerModel::Instance().offer_reward_set.Clear();  // else nothing but the gift can be touched
        Visitor::Show<PopupSeasonOffer>();
    });
}

void ShowSeasonOfferBanner() {
    SellSeasonOffer();
    ServerModel::Instance().payment_stats_total_set.Clear();
    Visitor::HangBanners({ServerStatics::EWorldBannerId::BANNER_ID_SEASON_OFFER});
    Statics::Instance().permanent_event.Clear();  // for the next exhibits
    EventHelper::SeasonOffer::It().PreCheck(false);
}

const bool hasSeasonOffer =
    Exhibit::Add(ERoom::MAP, {
                                 Exhibit::Popup<PopupSeasonOffer>([] { ShowSeasonOffer({}); }),
                                 Exhibit::Popup<PopupSeasonOffer>("bought", [] { ShowSeasonOffer({"531"}); }),
                                 Exhibit::View("WorldMap_season_offer", ShowSeasonOfferBanner),
                             });

}  // namespace
