/*
 * Checks random picks by what must hold for any outcome: their range, their number and that
 * nothing is taken twice.
 */
#include "core/lists/RandomUtil.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

using Numbers = std::vector<int>;

TEST(RandomChoices, TakeEachOnce) {
    // The upper bound is excluded, so 2 to 6 has four numbers, and asking for 9 of them gives just
    // those four.
    for (Numbers list :
         {RandomUtil::GetIntList(2, 6), RandomUtil::GetRandomSelect(2, 6, 4), RandomUtil::GetRandomSelect(2, 6, 9)}) {
        std::ranges::sort(list);
        EXPECT_EQ(list, (Numbers{2, 3, 4, 5}));
    }
    EXPECT_TRUE(RandomUtil::GetIntList(3, 3).empty());
    EXPECT_EQ(RandomUtil::GetRandomSelect(0, 100, 3).size(), 3u);

    Numbers list = {1, 2, 3};
    const int taken = RandomUtil::RemoveOneItemByRandom(list);
    EXPECT_EQ(list.size(), 2u);
    EXPECT_EQ(std::ranges::count(list, taken), 0);
}

TEST(RandomChoices, AvoidTheExcludedWhileTheyCan) {
    // One try could be right by luck, so it is repeated.
    for (int i = 0; i < 20; ++i) EXPECT_EQ(RandomUtil::GetItemByRandom({5, 6}, {5}), 6);
    // With all items excluded, one of them is returned anyway.
    EXPECT_GE(RandomUtil::GetItemByRandom({5, 6}, {5, 6}), 5);
}

}  // namespace
