/*
 * Checks the text helpers, number rounding and enum lookup. Texts are UTF-8, but positions and
 * lengths count UTF-16 units, which the first test pins down. The larger tests are tables of input
 * and expected result, so a new case is one more row. Reading gives an empty optional on bad
 * input, while a wrong format string throws.
 */
#include "engine/values/Text.h"

#include <gmock/gmock.h>

#include <cmath>
#include <limits>

#include "engine/values/Numbers.h"

using testing::ElementsAre;

namespace {

// Starts at 3 so that a lookup that counts members from 0 would give wrong names.
enum class EFruit { APPLE = 3, FIG };
constexpr EnumNames NamesOf(EFruit) { return MembersBetween<EFruit::APPLE, EFruit::FIG>(); }

}  // namespace

TEST(Text, CountsInUtf16Units) {
    const std::string text = "가a😀é";
    // The emoji takes two units and the other characters one each, which makes five.
    EXPECT_EQ(Text::Length(text), 5);
    EXPECT_EQ(Text::Cut(text, 1, 3), "a😀");
    EXPECT_EQ(Text::Cut(text, 4), "é");
    EXPECT_EQ(Text::Cut(text, 9, 2), "");
    EXPECT_EQ(Text::IndexOf(text, "é"), 4);
    EXPECT_EQ(Text::IndexOf(text, "x"), -1);
    EXPECT_EQ(Text::UnitAt(text, 2), 0xD83D);
    EXPECT_EQ(Text::Hash("https://a.b/c"), -383515270);

    // Half a pair is no character, but it must survive until its other half comes back.
    const std::string halves = Text::Cut(text, 0, 3) + Text::Cut(text, 3, 2);
    // The first cut ends after unit 2, in the middle of the emoji, and the second starts with its
    // other half. Going through units joins the halves into one character again.
    EXPECT_EQ(Text::FromUnits(Text::ToUnits(halves)), text);
}

TEST(Text, RepairsWhatIsNotUtf8) {
    // Each byte that fits nowhere becomes its own U+FFFD, as with the cut-off "\xEA\xB0". Half a
    // surrogate pair in three bytes is the exception and becomes a single one. The literal before
    // "b" is split because the hex escape would swallow that letter.
    struct {
        std::string bytes, text;
    } cases[] = {{"plain 가😀", "plain 가😀"},
                 {"a\xFF"
                  "b",
                  "a\uFFFDb"},
                 {"\xEA\xB0", "\uFFFD\uFFFD"},
                 {"\xC0\x80", "\uFFFD\uFFFD"},
                 {"\xF4\x90\x80\x80", "\uFFFD\uFFFD\uFFFD\uFFFD"},
                 {"\xED\xA0\x80", "\uFFFD"},
                 {"\xEF\xBF\xBD", "\uFFFD"}};
    for (const auto& [bytes, text] : cases) EXPECT_EQ(Text::Repair(bytes), text);
}

TEST(Text, TakesTextsApart) {
    EXPECT_THAT(Text::Split("a::b:", ':'), ElementsAre("a", "", "b", ""));
    EXPECT_THAT(Text::Split("", ","), ElementsAre(""));
    EXPECT_EQ(Text::Join(Text::Split("1, 2, 3", ", "), "x"), "1x2x3");
    // Matches are taken from the left and do not overlap: the first two letters become "b" and the
    // third remains.
    EXPECT_EQ(Text::Replace("aaa", "aa", "b"), "ba");
    EXPECT_EQ(Text::Trim(" \t\n "), "");
    EXPECT_EQ(Text::Trim("\"say \"hi\"\"", "\""), "say \"hi");
    EXPECT_TRUE(Text::EqualsIgnoringCase("Prefabs/InGame가", "prefabs/ingame가"));
    EXPECT_FALSE(Text::EqualsIgnoringCase("a", "ab"));
}

TEST(Text, ReadsNumbers) {
    // A whole number must fit 32 bits and have no point, exponent or comma. A real number may have
    // commas before the point but not after it, and one too large for a double is refused instead
    // of becoming infinite.
    struct {
        std::string_view text;
        std::optional<int> whole;
        std::optional<double> real;
    } cases[] = {
        {" 42 ", 42, 42},
        {"+5", 5, 5},
        {"-2147483648", INT32_MIN, -0x1p31},
        {"2147483648", {}, 0x1p31},
        {"4.2", {}, 4.2},
        {".5", {}, 0.5},
        {"1e3", {}, 1000},
        {"1,234,567.5", {}, 1234567.5},
        {"", {}, {}},
        {"+-5", {}, {}},
        {"- 5", {}, {}},
        {"0x10", {}, {}},
        {"inf", {}, {}},
        {"nan", {}, {}},
        {"1 2", {}, {}},
        {"1.5,0", {}, {}},
        {",5", {}, {}},
        {"1e999", {}, {}},
        {"5a", {}, {}},
        {"5.", {}, 5},
    };
    for (const auto& [text, whole, real] : cases) {
        EXPECT_EQ(Text::ParseInt(text), whole) << text;
        EXPECT_EQ(Text::ParseDouble(text), real) << text;
    }
    EXPECT_EQ(Text::ParseBool(" TRUE "), true);
    EXPECT_EQ(Text::ParseBool("1"), std::nullopt);
}

TEST(Text, WritesNumbers) {
    // From rounds to 15 digits for a double and 7 for a float, which hides the error in 0.1 + 0.2,
    // while FromExactly shows it. 16777217 has no exact float, so the literal itself is already
    // 16777216.
    const std::pair<std::string, std::string> cases[] = {
        {Text::From(1500000000000.0), "1500000000000"},
        {Text::From(0.1 + 0.2), "0.3"},
        {Text::From(1e15), "1E+15"},
        {Text::From(0.0001), "0.0001"},
        {Text::From(1.25e-5), "1.25E-05"},
        {Text::From(-0.0), "0"},
        {Text::From(1.0f / 3), "0.3333333"},
        {Text::From(12345678.0f), "1.234568E+07"},
        {Text::FromExactly(0.1 + 0.2), "0.30000000000000004"},
        {Text::FromExactly(16777217.0f), "16777216"},
        {Text::From(std::int64_t(INT64_MIN)), "-9223372036854775808"},
        {Text::From(true), "True"},
    };
    for (const auto& [written, expected] : cases) EXPECT_EQ(written, expected);
}

TEST(Text, FillsFormats) {
    // Number formats round halves away from zero: 2.25 gives 2.3 and -999.5 gives -1,000. A result
    // that rounds to zero loses its minus sign. The pattern #,### prints nothing for 0, while
    // #,##0 prints the digit. A percent sign inside the braces multiplies by 100, so 0.125 becomes
    // 12.5%, but outside it is plain text. Widths only pad and never cut, as "long" in a width of
    // 2 shows.
    const std::pair<std::string, std::string> cases[] = {
        {Text::Format("{0}/{1}, {0}", 3, "a"), "3/a, 3"},
        {Text::Format("{{{0}}} {1}{2}", true, std::optional<std::string>(), std::string_view()), "{True} "},
        {Text::Format("[{0,5}|{0,-5}|{1,2}]", "가a", "long"), "[   가a|가a   |long]"},
        {Text::Format("{0:00}:{1:00} {2:0000}", 5, 123, -7), "05:123 -0007"},
        {Text::Format("{0:N0} {1:N0} {2:#,###} {2:#,##0}", 1234567, -999.5, 0), "1,234,567 -1,000  0"},
        {Text::Format("{0:F1} {1:f2} {2:F0} {3:F2}", 2.25, 0.285, 0.5, -0.001), "2.3 0.29 1 0.00"},
        {Text::Format("{0:0.0} {1:0.#} {2:0.#} {3:0.}", 16.66f, 2.0, 2.55, 59.97), "16.7 2 2.6 60"},
        {Text::Format("{0:X8} {1:x} {2:X}", 255, -1, std::int64_t(-1)), "000000FF ffffffff FFFFFFFFFFFFFFFF"},
        {Text::Format("{0:D4} {0:d2} {1} {1:N0}", 7, std::uint64_t(UINT64_MAX)),
         "0007 07 18446744073709551615 18,446,744,073,709,551,615"},
        {Text::Format("{0:0}% {1:0.0}x {2:0.#%} {3:level}", 9.999, 99.96, 0.125, 5), "10% 100.0x 12.5% level"},
        {Text::Format("{0} {0:D} {1}", EFruit::FIG, static_cast<EFruit>(9)), "FIG 4 9"},
        {Text::Format("{0} {0:MM-dd HH:mm}", DateTime(2019, 5, 1, 4)), "2019-05-01 04:00:00 05-01 04:00"},
        {Text::Format("{0:G3} {1}", 1234.5, std::numeric_limits<double>::quiet_NaN()), "1.23E+03 NaN"},
    };
    for (const auto& [written, expected] : cases) EXPECT_EQ(written, expected);
}

TEST(Text, RefusesWrongFormats) {
    // There is one argument, so {1} is out of range. Huge widths and precisions are refused rather
    // than filled with characters.
    for (const char* format : {"{1}", "{", "}", "{0", "{}", "{a}", "{-1}", "{0,x}", "{0:Q2}", "{0:X", "{0,999999999}",
                               "{0:N999999999}", "{0:X99999999999}"})
        EXPECT_THROW(Text::Format(format, 1), std::runtime_error) << format;
}

TEST(Numbers, RoundAndCut) {
    // Halves go to the even neighbour here, unlike in the text formats. 0.49999999999999994 would
    // become 1 if 0.5 were simply added before cutting.
    const std::pair<double, int> rounded[] = {
        {2.5, 2}, {3.5, 4}, {-2.5, -2}, {-0.5, 0}, {0.49999999999999994, 0}, {1e20, INT32_MAX}};
    for (const auto& [value, expected] : rounded) EXPECT_EQ(Numbers::RoundToInt(value), expected) << value;
    EXPECT_EQ(Numbers::Round(0.125, 2), 0.12);

    // Cutting goes towards zero. Values beyond the range stop at its ends, and NaN becomes 0.
    const std::pair<double, int> cut[] = {{2.9, 2}, {-2.9, -2}, {-1e20, INT32_MIN}, {NAN, 0}, {INFINITY, INT32_MAX}};
    for (const auto& [value, expected] : cut) EXPECT_EQ(Numbers::ToInt(value), expected) << value;
    EXPECT_EQ(Numbers::ToLong(1e300), INT64_MAX);
}

TEST(EnumNames, FindMembers) {
    EXPECT_EQ(NameOf(EFruit::FIG), "FIG");
    EXPECT_EQ(NameOf(static_cast<EFruit>(9)), "");
    EXPECT_EQ(FindEnum<EFruit>("FIG"), EFruit::FIG);
    EXPECT_EQ(FindEnum<EFruit>(" fig"), std::nullopt);
    EXPECT_EQ(FindEnumLoosely<EFruit>(" fig\n"), EFruit::FIG);
    // The loose search forgives case and blanks but takes names only, although 4 is the value of
    // FIG.
    EXPECT_EQ(FindEnumLoosely<EFruit>("4"), std::nullopt);
}
