#include <gtest/gtest.h>

#include "core/ExtensionMethod.h"
#include "core/StringHelper.h"

namespace {

TEST(Texts, MissingAndMalformedValuesReadAsNothing) {
    using namespace ExtensionMethod;
    for (const char* text : {"", "null", "NULL", "nOnE"}) EXPECT_TRUE(IsNullOrEmpty(text)) << text;
    for (const char* text : {" null", "none ", "nil", "0"}) EXPECT_FALSE(IsNullOrEmpty(text)) << text;

    EXPECT_EQ(IntValue(" 42 "), 42);
    for (const char* text : {"", "none", "4.2", "12abc", "9999999999"}) EXPECT_EQ(IntValue(text), 0) << text;
    EXPECT_EQ(LongValue("9999999999"), 9999999999);
    EXPECT_EQ(FloatValue("1,500.5"), 1500.5f);
    EXPECT_TRUE(BoolValue(" TRUE "));
    EXPECT_FALSE(BoolValue("1"));

    EXPECT_EQ(ConvertToVector2(" 3 , 4 "), (Vector2{3, 4}));
    EXPECT_EQ(ConvertToVector2("1.5,abc"), (Vector2{1.5f, 0}));
    EXPECT_EQ(ConvertToVector2("3,4,5"), Vector2{});
    EXPECT_EQ(ConvertToVector3("3,4,5"), Vector3(3, 4, 5));
}

TEST(Texts, TablesNameAllMarketsInTwoSpellings) {
    using namespace ExtensionMethod;
    EXPECT_TRUE(CheckMarket({"ALL"}, "google"));
    EXPECT_TRUE(CheckCountry({"KR", "all"}, "US"));
    EXPECT_FALSE(CheckMarket({"All"}, "google"));
    EXPECT_FALSE(CheckCountry({"KR"}, "kr"));
    EXPECT_FALSE(CheckCountry({}, "KR"));
}

TEST(Texts, NamesFitOnTheirLine) {
    using namespace ExtensionMethod;
    EXPECT_EQ(Short("ABCDEFG"), "ABCDEFG");
    EXPECT_EQ(Short("ABCDEFGH"), "ABCDE...");
    EXPECT_EQ(Short("가나다라마바사아"), "가나다라마...");
    EXPECT_EQ(RemoveEmoji("a\tb\u200D😀c❤가\uE000"), "abc❤가");
}

TEST(Texts, ListsOfNumbers) {
    using Numbers = std::vector<int>;
    EXPECT_EQ(StringHelper::StringToList("1,2,3,", ','), (Numbers{1, 2, 3}));
    EXPECT_EQ(StringHelper::StringToList(" 4x -5", 'x'), (Numbers{4, -5}));
    EXPECT_EQ(StringHelper::StringToList("", ','), Numbers{});
    EXPECT_FALSE(StringHelper::StringToList("1,,3", ','));
    EXPECT_EQ(StringHelper::ListToString({1, 2, 3}, "x"), "1x2x3");
    EXPECT_EQ(StringHelper::ListToString({}, "x"), "");
    EXPECT_EQ(StringHelper::TrimQuotation("\"a\"b\""), "a\"b");
    EXPECT_EQ(StringHelper::TrimQuotation("\""), "");
}

}
