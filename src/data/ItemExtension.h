#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/values/OrderedMap.h"

namespace ServerDatas {
struct Item;
}

// Items that do the same for different times or prices make a group. Its key is the first of their ids.
namespace ItemExtension {

enum EGROUP_KEY : int {
    NONE = -1,
    PAYMENT_ITEM = 3001,
    HIDDEN_SEARCH_WENDEL = 4001,
    CONTINUE = 10001,
    INFINITY_TACO = 11001,
    INFINITY_WAFFLE = 12001,
    INFINITY_HAMBURGER = 13001,
    INFINITY_BUTTERFLY = 14001,
    INFINITY_HEART = 20001,
    TAMSIN_SUPPORT = 30001,
    INFINITY_PASSIVE_ITEM_START = 30011,
    INFINITY_ZUDAVU = 30011,
    INFINITY_SKUNK = 30021,
    INFINITY_CLEANER = 30031,
    INFINITY_FERROW = 30041,
    INFINITY_PASSIVE_ITEM_END = 30050,
    INFINITY_SEASONAL_DECO_ITEM = 50001,
};

inline constexpr int PASSIVE_ITEM_COUNT = 4;                    // boosters that are chosen before a stage
inline constexpr int RESERVED_INFINITY_ITEMS_GROUP_COUNT = 10;  // ids in a group of timed items
inline constexpr EGROUP_KEY infinityInGameBlockItems[] = {INFINITY_TACO, INFINITY_WAFFLE, INFINITY_HAMBURGER,
                                                          INFINITY_BUTTERFLY};

using Items = OrderedMap<std::string, std::shared_ptr<ServerDatas::Item>>;  // ServerModel::item_set
std::vector<std::shared_ptr<ServerDatas::Item>> GetArray(const Items& items, int groupKey);

EGROUP_KEY GetTimedGroupKey(int itemId);  // NONE for an item that is counted

// The group that makes a booster endless. The keys of special blocks and of double points stand for themselves.
EGROUP_KEY ConvertItemIdToItemGroupKey(int itemId);

// A setting like "3001:700,3002:800". The first pair for an id counts; what is no pair is skipped.
std::map<int, int> ParseNumbersById(std::string_view text);

}  // namespace ItemExtension
