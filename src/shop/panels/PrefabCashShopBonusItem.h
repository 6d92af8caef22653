#pragma once

#include "core/QORBehaviour.h"

class Font;
class Image;
class Label;
struct ItemIdsData;

// One of the things that a product gives besides coins, with its count or its time. A panel has room for four.
class PrefabCashShopBonusItem : public QORBehaviour {
public:
    struct RewardEventPoint {  // what a season's event collects
        int EventId = -1, Count = -1;
    };

    // It takes its place as number `index` of `rewardsCount`.
    void SetData(const ItemIdsData& item, int index, int rewardsCount, bool isSmallPanel);
    void SetData(RewardEventPoint points, int index, int rewardsCount, bool isSmallPanel);

    static std::string GetItemHavingTimeLimitString(int itemId, int count);  // "2h", "90m"

    void Describe(Fields& field) override;

private:
    static constexpr float TIME_FONT_SIZE = 20;

    void SetPosition(int index, int rewardsCount, bool isSmallPanel);

    Ref<Image> _itemImage;
    Ref<Label> _txtCount;
};
