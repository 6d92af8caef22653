/*
 * Reads lists of numbers from separated text and writes lists and grids back to text, with the
 * edge cases of empty and incomplete input.
 */
#include <gtest/gtest.h>

#include "core/lists/ArrayUtil.h"
#include "core/lists/StringHelper.h"

namespace {

TEST(ListsAsTexts, OfNumbers) {
    using Numbers = std::vector<int>;
    // A separator at the end adds no element.
    EXPECT_EQ(StringHelper::StringToList("1,2,3,", ','), (Numbers{1, 2, 3}));
    EXPECT_EQ(StringHelper::StringToList(" 4x -5", 'x'), (Numbers{4, -5}));
    EXPECT_EQ(StringHelper::StringToList("", ','), Numbers{});
    // A gap between two separators makes the whole text unreadable, and the result is empty
    // instead of a shorter list.
    EXPECT_FALSE(StringHelper::StringToList("1,,3", ','));
    EXPECT_EQ(StringHelper::ListToString({1, 2, 3}, "x"), "1x2x3");
    EXPECT_EQ(StringHelper::ListToString({}, "x"), "");
    EXPECT_EQ(StringHelper::TrimQuotation("\"a\"b\""), "a\"b");
    EXPECT_EQ(StringHelper::TrimQuotation("\""), "");
}

TEST(ListsAsTexts, AGridOnOneLine) {
    EXPECT_EQ(ArrayUtil::ListToString(std::vector{1, 2}), "1, 2");
    // Two by two takes the first four of the six numbers.
    EXPECT_EQ(ArrayUtil::ArrayToString(std::vector{1, 2, 3, 4, 5, 6}, 2, 2), "1,2,3,4");
    using Column = std::vector<std::optional<int>>;
    // The inner vectors are columns, but the text goes row by row: 1,2 then 3,4 then null,6.
    EXPECT_EQ(ArrayUtil::TwoDArrayToString(std::vector{Column{1, 3, {}}, Column{2, 4, 6}}), "1,2,3,4,null,6");
    EXPECT_EQ(ArrayUtil::TwoDArrayToString(std::vector<Column>()), "");
}

}  // namespace
