/*
 * Checks a map that is walked in the order its keys were first added, whatever is overwritten,
 * removed or added later. Small maps, one with 50,000 entries and one changed during a loop must
 * all agree on order and lookup.
 */
#include "engine/values/OrderedMap.h"

#include <gtest/gtest.h>

#include <memory>

template <class Map> static std::string Order(const Map& map) {
    std::string text;
    for (const auto& [key, value] : map) text += key + "=" + std::to_string(value) + " ";
    return text;
}

TEST(OrderedMap, KeepsTheOrderOfItsKeys) {
    OrderedMap<std::string, int> map = {{"pear", 1}, {"apple", 2}, {"fig", 3}};
    map["apple"] = 5;
    map["plum"] = 4;
    EXPECT_FALSE(map.Add("fig", 9));
    EXPECT_EQ(Order(map), "pear=1 apple=5 fig=3 plum=4 ");

    EXPECT_TRUE(map.Remove("pear"));
    EXPECT_FALSE(map.Remove("pear"));
    // A key that was removed and set again counts as new and goes to the end.
    map.Set("pear", 6);
    EXPECT_EQ(Order(map), "apple=5 fig=3 plum=4 pear=6 ");
    EXPECT_EQ(map.First().key, "apple");
    EXPECT_EQ(map.Last().value, 6);
    EXPECT_EQ(map.Get("kiwi", 7), 7);
}

// Past a few entries an index takes part; it has to follow every change.
TEST(OrderedMap, FindsEachOfManyEntriesThroughAllChanges) {
    constexpr int COUNT = 50'000;
    OrderedMap<int, int> map;
    for (int i = 0; i < COUNT; ++i) map[i] = i;
    EXPECT_EQ(map.RemoveIf([](int key, int) { return key % 3 == 0; }), (COUNT + 2) / 3);
    // Multiples of 6 are multiples of 3 too, so all of these were just removed and now join at the
    // end with negative values.
    for (int i = 0; i < COUNT; i += 6) map[i] = -i;

    const OrderedMap<int, int> copy = map;
    int found = 0, last = -1;
    for (int i = 0; i < COUNT; ++i) found += copy.Has(i);
    EXPECT_EQ(found, copy.Count());
    EXPECT_EQ(found, COUNT - (COUNT + 2) / 3 + (COUNT + 5) / 6);
    for (const auto& [key, value] : copy) {
        // Key 0 is the first one added again, but -0 is 0, so the sign alone would miss it.
        if (value < 0 || key == 0) break;
        EXPECT_LT(last, key);
        last = key;
    }
    EXPECT_EQ(copy.Get(12), -12);
}

TEST(OrderedMap, EntriesStayInPlaceDuringALoop) {
    OrderedMap<std::string, std::unique_ptr<int>> map;
    map["first"] = std::make_unique<int>(1);
    const auto* first = map.Find("first");
    int visited = 0;
    for (auto entry = map.begin(); entry != map.end(); ++entry) {
        if (++visited == 1)
            for (int i = 0; i < 20; ++i) map[std::to_string(i)] = std::make_unique<int>(i);
        if (visited == 3) map.Remove("2");
    }
    // The first entry plus 20 new ones, less "2", which is removed before the loop reaches it.
    EXPECT_EQ(visited, 20);
    EXPECT_EQ(map.Find("first"), first);

    auto moved = std::move(map);
    EXPECT_EQ(moved.Find("first"), first);
    EXPECT_TRUE(map.IsEmpty());
    map["again"] = nullptr;
    EXPECT_EQ(map.Count(), 1);
}
