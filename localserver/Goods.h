#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Local {

// So much of something that a player can own.
struct Goods {
    static constexpr int CASH = 1, ITEM = 3, HEART = 5, STAR = 8;  // values of `type`

    int type = 0;
    int item = 0;  // the item's id, for ITEM
    std::int64_t count = 0;

    bool IsKnown() const { return type == CASH || type == ITEM || type == HEART || type == STAR; }

    // As tables write rewards and prices: "1:0:50,3:3001:2". Throws for anything else but an empty text or "null".
    static std::vector<Goods> Parse(std::string_view list);
    static std::string Beyond(std::string_view paid, std::string_view due);  // what is missing, as such a list
};

}  // namespace Local
