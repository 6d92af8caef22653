#pragma once

#include <string_view>
#include <vector>

// An amount of something that the player can own. Texts write it "kind:item:count", several with commas between.
struct ItemIdsData {
    enum EItemType { CASH = 1, COIN = 2, ITEM = 3, HEART = 5, STAR = 8 };

    int item_type = 0;
    int item_subId = 0;  // the item's id when the kind is ITEM
    int item_count = 0;

    ItemIdsData() = default;
    explicit ItemIdsData(std::string_view text);  // what can't be read is 0

    static std::vector<ItemIdsData> ParseItemIDs(std::string_view itemIds);

    bool IsNull() const { return *this == ItemIdsData(); }
    bool operator==(const ItemIdsData&) const = default;
};
