#include "data/statics/offers/SpecialOfferHvn.h"

#include "core/QORCommon.h"
#include "data/statics/RowFilter.h"
#include "data/statics/Statics.h"
#include "data/statics/TableReader.h"

static const bool readsSpecialOfferHvn = TableReader::Add("special_offer_hvn", &StaticTables::special_offer_hvn);

namespace ServerStatics {

void SpecialOfferHvn::Describe(Fields& field) {
    field("id", id);
    field("permanent_sub_id", permanent_sub_id);
    field("payment_id", payment_id);
    field("market", market);
    field("min_version", min_version);
    field("max_version", max_version);
    field("start_at", start_at);
    field("end_at", end_at);
    field("level_1", level_1);
    field("level_1_sub", level_1_sub);
    field("level_2", level_2);
    field("level_2_sub", level_2_sub);
    field("order", order);
    field("special_icon_type", special_icon_type);
    field("title", title);
    field("button_text", button_text);
    field("special_img", special_img);
}

void SpecialShopHvn::Describe(Fields& field) {
    field("id", id);
    field("payment_id", payment_id);
    field("market", market);
    field("ver", ver);
    field("chk", chk);
    field("condition_value", condition_value);
    field("started", started);
    field("ended", ended);
    field("offer_type", offer_type);
    field("item_name", item_name);
    field("level_1", level_1);
    field("level_2", level_2);
    field("order", order);
    field("limit_show_time", limit_show_time);
    field("payment_count", payment_count);
    field("shop_img", shop_img);
}

bool SpecialOfferHvn::CheckEnabled() const {
    return RowFilter::IsForVersion(min_version, max_version) && RowFilter::Holds(market, QORCommon::currentMarketId());
}

SpecialOfferHvn::List SpecialOfferHvn::ToList() {
    return RowFilter::Where(Statics::Instance().special_offer_hvn, [](const auto&) { return true; });
}

SpecialOfferHvn::List SpecialOfferHvn::GetOfferBySubId(int subeventId) {
    return RowFilter::Where(Statics::Instance().special_offer_hvn,
                            [&](const auto& offer) { return offer.permanent_sub_id == subeventId; });
}

}  // namespace ServerStatics
