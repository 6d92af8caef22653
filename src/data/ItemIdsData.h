#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/Object.h"
#include "ui/CanvasDepthChanger.h"

class Sprite;

// An amount of something that the player can own. Texts write it "kind:item:count", several with commas between:
// "1:0:100,3:3001:2" is a hundred coins and two of the first booster.
struct ItemIdsData {
    enum EItemType { CASH = 1, COIN = 2, ITEM = 3, HEART = 5, STAR = 8 };

    int item_type = 0;
    int item_subId = 0;  // a PTEnums::EItemType when the kind is ITEM
    int item_count = 0;

    ItemIdsData() = default;
    ItemIdsData(int kind, int itemId, int count) : item_type(kind), item_subId(itemId), item_count(count) {}
    explicit ItemIdsData(std::string_view text);  // what can't be read is 0

    static std::vector<ItemIdsData> ParseItemIDs(std::string_view itemIds);  // "" gives one that is null
    std::string GetItemIdsString() const;
    std::string ToString() const { return GetItemIdsString(); }

    bool IsNull() const { return *this == ItemIdsData(); }
    bool operator==(const ItemIdsData&) const = default;

    bool IsItemHavingTimeLimit() const;
    bool HasHeartInfiniteItem() const;
    bool IsInfinityInGameBlockItem() const;
    bool IsInfinitySeasonalDecoItem() const;
    int GetValue() const;                        // of coins and hearts their count, of an item its minutes; else 0
    static int GetGroupId(int itemId);           // the key of a timed item's group, or -1
    static float GetMultiplesValue(int itemId);  // by which it multiplies a season's points

    // In the player's language; "" for what the tables don't know.
    std::string name() const;
    std::string GetDescription() const;
    std::string GetCountName(std::string_view countKey = "ITEM_COUNT_NAME",
                             std::string_view timeKey = "ITEM_TIME_NAME") const;  // "x2" or "30 min"

    // Its icon from content/art/CommonReward.svg: the plain one, or the festive one. A group has one for all.
    Ref<Sprite> GetSpriteImage(bool isDefaultIcon) const;
    static Ref<Sprite> GetSprite_SpecialReward(std::string_view imageId);
    static Ref<Sprite> GetEventWorldDecoImage();  // of what the present season collects, or null

    CanvasDepthChanger::E_CANVAS_ID GetRewardPositionKey() const;  // the counter to which it flies
};

// So many of what a season's event collects.
struct SeasonalItemIdCnt {
    int id = -1;  // the event's id
    int cnt = -1;

    bool IsNull() const { return id == -1 && cnt == -1; }
};
