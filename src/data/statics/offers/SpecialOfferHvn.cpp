/*
 * Loads the special offers and selects rows from them. CheckEnabled decides by version and market
 * whether a row suits this client; the row has no country lists to test. ToList and
 * GetOfferBySubId both pass the table through RowFilter::Where and differ only in their predicate.
 */
#include "data/statics/offers/SpecialOfferHvn.h"

#include "core/platform/QORCommon.h"
#include "data/statics/RowFilter.h"
#include "data/statics/Statics.h"
#include "data/statics/TableReader.h"

static const bool readsSpecialOfferHvn = TableReader::Add("special_offer_hvn", &StaticTables::special_offer_hvn);

namespace ServerStatics {

void SpecialOfferHvn::Describe(Fields& field) {
    FIELDS(field, id, permanent_sub_id, payment_id, market, min_version, max_version, start_at, end_at, level_1,
           level_1_sub, level_2, level_2_sub, order, special_icon_type, title, button_text, special_img);
}

void SpecialShopHvn::Describe(Fields& field) {
    FIELDS(field, id, payment_id, market, ver, chk, condition_value, started, ended, offer_type, item_name, level_1,
           level_2, order, limit_show_time, payment_count, shop_img);
}

bool SpecialOfferHvn::CheckEnabled() const {
    return RowFilter::IsForVersion(min_version, max_version) && RowFilter::Holds(market, QORCommon::currentMarketId());
}

SpecialOfferHvn::List SpecialOfferHvn::ToList() {
    // This predicate turns no row away, so any narrowing is left to Where.
    return RowFilter::Where(Statics::Instance().special_offer_hvn, [](const auto&) { return true; });
}

SpecialOfferHvn::List SpecialOfferHvn::GetOfferBySubId(int subeventId) {
    return RowFilter::Where(Statics::Instance().special_offer_hvn,
                            [&](const auto& offer) { return offer.permanent_sub_id == subeventId; });
}

}  // namespace ServerStatics
