#include <gtest/gtest.h>

#include "core/ExtensionMethod.h"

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

TEST(Texts, PartsOfOneText) {
    using namespace ExtensionMethod;
    EXPECT_EQ(GetSplitedValue<int>("5:1:True", 0, ':'), 5);
    EXPECT_EQ(GetSplitedValue<bool>("5:1:True", 2, ':'), true);
    EXPECT_EQ(GetSplitedValue<std::string>("a::b", 1, ':'), "");
    EXPECT_EQ(GetSplitedValue<bool>("5:1", 2, ':'), false);
    EXPECT_EQ(GetSplitedValue<int>("none", 0, ':'), 0);
    EXPECT_THROW(GetSplitedValue<int>("a:b", 0, ':'), std::runtime_error);
}

TEST(Texts, TakeOtherForms) {
    using namespace ExtensionMethod;
    for (auto [name, converted] : {std::pair("user_flag_data", "UserFlagData"), std::pair("_a", "_A"),
                                   std::pair("a__b", "AB"), std::pair("", "")})
        EXPECT_EQ(ConvertClassString(name), converted);

    EXPECT_EQ(Escape("a b/é~"), "a%20b%2F%C3%A9~");
    EXPECT_EQ(Unescape("a%20b%2f%C3%A9~"), "a b/é~");
    EXPECT_EQ(Unescape("100%, 5%zz%4"), "100%, 5%zz%4");
    EXPECT_EQ(UTF8("café\n😀"), "caf\\u00e9\\u000a\\ud83d\\ude00");

    for (auto [system, version] : {std::pair("Android OS 10", "10"), std::pair("iOS 12.1.4 (build 7)", "12.1.4"),
                                   std::pair("Linux", ""), std::pair("", "")})
        EXPECT_EQ(ParseOSVersion(system), version);

    EXPECT_EQ(Obfuscate("abc", 1), "bcd");
    EXPECT_EQ(Obfuscate(Obfuscate("이름 😀", 300), -300), "이름 😀");
    EXPECT_EQ(Obfuscate("\uFFFF", 1), "\x01");
    EXPECT_EQ(Obfuscate("none", 1), "");
}

}  // namespace
