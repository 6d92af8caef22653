/*
 * Registers the table "market_price" and reads single prices out of the JSON text of a row.
 */
#include "data/statics/shop/MarketPrice.h"

#include "core/ExtensionMethod.h"
#include "data/statics/TableReader.h"

static const bool readsMarketPrice = TableReader::Add("market_price", &StaticTables::market_price);

namespace ServerStatics {

void MarketPrice::Describe(Fields& field) { FIELDS(field, market_item_id, price_set); }

float MarketPrice::GetMarketPrice(std::string_view currency) const {
    // The text is parsed anew at each call. With {"TWD": 150, "HKD": 38.5}, "HKD" gives 38.5 and
    // "USD" gives -1.
    const Json price = Json::Parse(price_set)[currency];
    return price ? price.AsFloat() : -1;
}

const char* MarketPrice::Nonsense() const {
    // An empty price_set is allowed.
    return ExtensionMethod::IsNullOrEmpty(price_set) || Json::Parse(price_set).IsObject() ? nullptr : "price_set";
}

}  // namespace ServerStatics
