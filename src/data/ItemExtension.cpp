/*
 * Maps item ids to their groups by ranges of numbers, and picks a group's items out of the
 * player's set. Two of the lookups differ: GetTimedGroupKey accepts each id within a group, while
 * ConvertItemIdToItemGroupKey starts from a booster's own id or from a key itself.
 */
#include "data/ItemExtension.h"

#include <algorithm>

#include "core/ExtensionMethod.h"
#include "data/PTEnums.h"
#include "data/model/records/Item.h"
#include "engine/values/Text.h"

namespace ItemExtension {

std::vector<std::shared_ptr<ServerDatas::Item>> GetArray(const Items& items, int groupKey) {
    const int first = PTEnums::EItemTypeUtil::GetGroupStartId(groupKey);
    const int last = PTEnums::EItemTypeUtil::GetGroupEndId(groupKey);
    std::vector<std::shared_ptr<ServerDatas::Item>> group;
    // Both ends of the range belong to the group; empty entries are passed over.
    for (const auto& [key, item] : items)
        if (item && item->item_id >= first && item->item_id <= last) group.push_back(item);
    return group;
}

EGROUP_KEY GetTimedGroupKey(int itemId) {
    // Each key covers ten ids, itself included: 30025 lies from 30021 up to 30030 and gives
    // INFINITY_SKUNK. A new timed group has to be listed here to be recognised.
    for (const EGROUP_KEY key :
         {INFINITY_HEART, TAMSIN_SUPPORT, INFINITY_ZUDAVU, INFINITY_SKUNK, INFINITY_CLEANER, INFINITY_FERROW,
          INFINITY_TACO, INFINITY_WAFFLE, INFINITY_HAMBURGER, INFINITY_BUTTERFLY, INFINITY_SEASONAL_DECO_ITEM})
        if (itemId >= key && itemId < key + RESERVED_INFINITY_ITEMS_GROUP_COUNT) return key;
    return NONE;
}

EGROUP_KEY ConvertItemIdToItemGroupKey(int itemId) {
    if (itemId >= PTEnums::INGAME_NORMAL_ITEM_START && itemId <= PTEnums::INGAME_NORMAL_ITEM_END) {
        // Boosters and their timed groups must stand in the same order: the third booster has
        // index 2, and 30011 + 2 * 10 = 30031, INFINITY_CLEANER.
        const int booster = itemId - PTEnums::INGAME_NORMAL_ITEM_START;
        return EGROUP_KEY(INFINITY_PASSIVE_ITEM_START + booster * RESERVED_INFINITY_ITEMS_GROUP_COUNT);
    }
    // Only the key itself matches here, not the other ids of its group.
    const bool isKey = itemId == INFINITY_SEASONAL_DECO_ITEM || std::ranges::count(infinityInGameBlockItems, itemId);
    return isKey ? EGROUP_KEY(itemId) : NONE;
}

std::map<int, int> ParseNumbersById(std::string_view text) {
    std::map<int, int> numbers;
    for (const std::string& pair : Text::Split(text, ','))
        if (const auto parts = Text::Split(pair, ':'); parts.size() == 2)
            numbers.emplace(ExtensionMethod::IntValue(parts[0]), ExtensionMethod::IntValue(parts[1]));
    return numbers;
}

}  // namespace ItemExtension
