/*
 * Turns texts into goods: "3:7:2,1:0:50" becomes two entries, of kind 3 and kind 1.
 */
#include "stage/items/ItemIdsData.h"

#include "engine/values/Text.h"

ItemIdsData::ItemIdsData(std::string_view text) {
    const auto parts = Text::Split(text, ':');
    // With fewer than three parts nothing is read, so "3:7" gives a null entry.
    if (parts.size() < 3) return;
    item_type = Text::ParseInt(parts[0]).value_or(0);
    item_subId = Text::ParseInt(parts[1]).value_or(0);
    item_count = Text::ParseInt(parts[2]).value_or(0);
}

std::vector<ItemIdsData> ItemIdsData::ParseItemIDs(std::string_view itemIds) {
    std::vector<ItemIdsData> items;
    for (const auto& item : Text::Split(itemIds, ',')) items.emplace_back(item);
    return items;
}
