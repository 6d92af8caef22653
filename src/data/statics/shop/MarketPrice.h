#pragma once

#include <string>
#include <string_view>

class Fields;

namespace ServerStatics {

// What a product costs in each currency, for the market that has no store to ask.
struct MarketPrice {
    std::string market_item_id;
    std::string price_set;  // {"TWD": 150, "HKD": 38.5}

    float GetMarketPrice(std::string_view currency) const;  // -1 when it has none
    const char* Nonsense() const;

    const std::string& GetKey() const { return market_item_id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
