/*
 * Checks rewards written as type, id and count: how their text is read, what name, icon, value and
 * counter they show, and how item ids fall into groups. The fixture reads the item table from its
 * file for each test, so the expected names and values depend on the rows in it.
 */
#include "data/ItemIdsData.h"

#include "data/ItemExtension.h"
#include "data/PTEnums.h"
#include "data/Tables.h"
#include "data/statics/Item.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Files.h"

class Rewards : public Tables {
protected:
    Rewards() { Table("item", Files::ReadContent("tables/item.json").value()); }
};

TEST_F(Rewards, AreReadWhateverTheText) {
    // A fourth part is dropped. With fewer than three the whole reward is zero, so "1:0" loses its
    // 1 too, while a part that is no number becomes 0 by itself and leaves the 7 of "a:b:7" alone.
    for (const auto& [text, read] : {std::pair("3:3001:2", "3:3001:2"),
                                     {"3:3001:2:9", "3:3001:2"},
                                     {"1:0", "0:0:0"},
                                     {"a:b:7", "0:0:7"},
                                     {"", "0:0:0"}})
        EXPECT_EQ(ItemIdsData(text).ToString(), read);
    EXPECT_EQ(ItemIdsData::ParseItemIDs("1:0:100,5:0:1"), (std::vector<ItemIdsData>{{1, 0, 100}, {5, 0, 1}}));
}

TEST_F(Rewards, AreShown) {
    UseTexts("en");
    using enum CanvasDepthChanger::E_CANVAS_ID;
    struct Case {
        const char *text, *shown, *icon;
        int value;
        CanvasDepthChanger::E_CANVAS_ID counter;
    };
    // The value is the count for coins and hearts, but the minutes for items with a time limit:
    // 120 for item 20002, though its count is 1. The coins change their icon between 199 and 200.
    for (const Case& c : {Case{"1:0:199", "Coins x199", "ch_cash_1", 199, Cash},
                          {"1:0:200", "Coins x200", "ch_cash_2", 200, Cash},
                          {"5:0:2", "Hearts x2", "ch_heart", 2, Heart},
                          {"8:0:3", "Stars x3", "ch_star", 0, GameStart},
                          {"3:3021:2", "Play-On Ticket x2", "ch_3021", 0, GameStart},
                          {"3:20002:1", "Endless Hearts 120 min", "ch_20001", 120, Heart},
                          {"3:20005:1", " x1", "ch_20001", 0, Heart},
                          {"3:50001:1", "Double Shells and Pumpkins 30 min", "", 30, GameStart},
                          {"4:3001:1", " x1", "", 0, GameStart}}) {
        SCOPED_TRACE(c.text);
        const ItemIdsData reward(c.text);
        const Ref<Sprite> icon = reward.GetSpriteImage(false);
        // Name and count are joined with a blank, so a reward without a name shows as " x1".
        EXPECT_EQ(reward.name() + " " + reward.GetCountName(), c.shown);
        EXPECT_EQ(icon ? icon->name : "", c.icon);
        EXPECT_EQ(reward.GetValue(), c.value);
        EXPECT_EQ(reward.GetRewardPositionKey(), c.counter);
    }
}

TEST_F(Rewards, EveryItemOfTheGameHasItsIconsAndFitsItsGroup) {
    ASSERT_FALSE(statics.item.IsEmpty());
    for (const auto& [id, row] : statics.item) {
        const ItemIdsData item(ItemIdsData::ITEM, id, 1);
        // This stands before the skip below, so the seasonal item is held to it as well.
        EXPECT_EQ(item.IsItemHavingTimeLimit(), row->value > 0) << id;
        if (item.IsInfinitySeasonalDecoItem()) continue;  // the season brings that one
        EXPECT_TRUE(item.GetSpriteImage(true) && item.GetSpriteImage(false)) << id;
    }
}

TEST_F(Rewards, GroupsEndWhereTheyShould) {
    // An id inside a group gives the group's first id, otherwise -1: 11010 still belongs to 11001,
    // and 11011 is just past the end.
    for (const auto& [id, key] : {std::pair(11010, 11001), {11011, -1}, {30050, 30041}, {50011, -1}, {3001, -1}})
        EXPECT_EQ(ItemIdsData::GetGroupId(id), key) << id;
    // A short id such as 3004 is turned into the group key 30041, while 12001 is its own key.
    for (const auto& [id, key] : {std::pair(3004, 30041), {3005, -1}, {12001, 12001}, {12002, -1}, {20001, -1}})
        EXPECT_EQ(ItemExtension::ConvertItemIdToItemGroupKey(id), key) << id;
    // Only a group's first id leads to its end: 30021 gives 30030, but 30022 gives itself.
    for (const auto& [key, end] : {std::pair(4001, 4005), {30021, 30030}, {30022, 30022}, {-1, -1}})
        EXPECT_EQ(PTEnums::EItemTypeUtil::GetGroupEndId(key), end) << key;
}
