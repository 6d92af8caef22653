/*
 * Finds the last id of the item group that begins at a given key.
 */
#include "data/PTEnums.h"

#include "data/ItemExtension.h"

int PTEnums::EItemTypeUtil::GetGroupEndId(int groupKey) {
    if (groupKey == INGAME_NORMAL_ITEM_START) return INGAME_NORMAL_ITEM_END;
    if (groupKey == INGAME_SPECIAL_BLOCK_START) return INGAME_SPECIAL_BLOCK_END;
    if (groupKey == INGAME_PLUS_TURN_START) return INGAME_PLUS_TURN_END;
    // Only a group's first id counts as its key, and never one of 0 or below. Any other number is
    // returned as it is, a group of one.
    const bool isTimed = groupKey > 0 && ItemExtension::GetTimedGroupKey(groupKey) == groupKey;
    return isTimed ? groupKey + ItemExtension::RESERVED_INFINITY_ITEMS_GROUP_COUNT - 1 : groupKey;
}
