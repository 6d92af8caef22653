/*
 * Cuts, compares, parses and formats UTF-8 texts, while lengths and positions are counted in
 * UTF-16 units. Methods that take or give a position convert through ToUnits, which rests on
 * TakeCharacter; trimming, splitting and letter case work on the bytes themselves. Real numbers
 * become text through DecimalNumber, which holds decimal digits and rounds them there.
 * FormatValues takes a format apart and lets Value::ToText write each value in its style. A text
 * that can't be parsed gives no value, while a wrong format throws.
 */
#include "engine/Text.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <stdexcept>

static constexpr std::string_view WHITE_SPACE = " \t\n\r\v\f";

// --- Characters and units

static constexpr char32_t UNREADABLE = 0xFFFD;

// TakeCharacter lets these halves through when they are written as three bytes, so a text cut
// between two halves can be put together again. Only Repair replaces them.
static bool IsHalfOfPair(char32_t character) { return character >= 0xD800 && character < 0xE000; }

// Takes one character off the front; a byte that begins none gives UNREADABLE and is taken alone.
static char32_t TakeCharacter(std::string_view& text) {
    const auto first = static_cast<unsigned char>(text[0]);
    if (first < 0x80) {
        text.remove_prefix(1);
        return first;
    }
    constexpr char32_t SMALLEST[] = {0, 0, 0x80, 0x800, 0x10000};
    // Bytes from 0x80 to 0xBF only continue a character and those from 0xF8 up begin none. Both
    // get size 0, which taken can't match as it starts at 1.
    const std::size_t size = first < 0xC0 ? 0 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : first < 0xF8 ? 4 : 0;
    // Keeps the bits behind the length mark: 0xC3 has size 2, so 0x7F >> 2 is 0x1F and 3 remains.
    // With 0xA9 next, 3 << 6 | 0x29 gives 0xE9.
    char32_t character = first & (0x7F >> size);
    std::size_t taken = 1;
    for (; taken < size && taken < text.size() && (text[taken] & 0xC0) == 0x80; ++taken)
        character = character << 6 | (text[taken] & 0x3F);
    const bool isWhole = taken == size && character >= SMALLEST[size] && character <= 0x10FFFF;
    // A broken sequence costs one byte only, so a good character right behind it is still read and
    // not swallowed.
    text.remove_prefix(isWhole ? size : 1);
    return isWhole ? character : UNREADABLE;
}

static void AppendCharacter(std::string& text, char32_t character) {
    if (character < 0x80) {
        text += static_cast<char>(character);
    } else if (character < 0x800) {
        text += static_cast<char>(0xC0 | character >> 6);
        text += static_cast<char>(0x80 | (character & 0x3F));
    } else if (character < 0x10000) {
        text += static_cast<char>(0xE0 | character >> 12);
        text += static_cast<char>(0x80 | (character >> 6 & 0x3F));
        text += static_cast<char>(0x80 | (character & 0x3F));
    } else {
        text += static_cast<char>(0xF0 | character >> 18);
        text += static_cast<char>(0x80 | (character >> 12 & 0x3F));
        text += static_cast<char>(0x80 | (character >> 6 & 0x3F));
        text += static_cast<char>(0x80 | (character & 0x3F));
    }
}

int Text::Length(std::string_view text) {
    int units = 0;
    while (!text.empty()) units += TakeCharacter(text) > 0xFFFF ? 2 : 1;
    return units;
}

std::u16string Text::ToUnits(std::string_view text) {
    std::u16string units;
    units.reserve(text.size());
    while (!text.empty()) {
        const char32_t character = TakeCharacter(text);
        if (character > 0xFFFF) {
            // 0xD7C0 is 0xD800 less 0x10000 >> 10, which takes off the offset in the same step.
            // 0x1F600 >> 10 is 0x7D and gives 0xD83D; its low ten bits, 0x200, give 0xDE00.
            units += static_cast<char16_t>(0xD7C0 + (character >> 10));
            units += static_cast<char16_t>(0xDC00 + (character & 0x3FF));
        } else {
            units += static_cast<char16_t>(character);
        }
    }
    return units;
}

std::string Text::FromUnits(std::u16string_view units) {
    std::string text;
    text.reserve(units.size());
    for (std::size_t i = 0; i < units.size(); ++i) {
        char32_t character = units[i];
        const bool isPair = character >= 0xD800 && character < 0xDC00 && i + 1 < units.size() && units[i + 1] >= 0xDC00 &&
                            units[i + 1] < 0xE000;
        if (isPair) character = 0x10000 + ((character - 0xD800) << 10) + (units[++i] - 0xDC00);
        AppendCharacter(text, character);
    }
    return text;
}

std::u32string Text::ToCharacters(std::string_view text) {
    std::u32string characters;
    characters.reserve(text.size());
    while (!text.empty()) characters += TakeCharacter(text);
    return characters;
}

std::string Text::FromCharacters(std::u32string_view characters) {
    std::string text;
    for (const char32_t character : characters) AppendCharacter(text, character);
    return text;
}

// The result is valid UTF-8 whatever the bytes are. A half of a pair is read as one character of
// three bytes, so it leaves one U+FFFD, while stray bytes leave one each.
std::string Text::Repair(std::string_view bytes) {
    std::string text;
    text.reserve(bytes.size());
    while (!bytes.empty()) {
        const char32_t character = TakeCharacter(bytes);
        AppendCharacter(text, IsHalfOfPair(character) ? UNREADABLE : character);
    }
    return text;
}

// Start and length are brought into range instead of failing: a negative start is 0, one past the
// end gives an empty text, and substr shortens a length that is too long. A cut through a pair
// leaves its half in the result.
std::string Text::Cut(std::string_view text, int start, int length) {
    const std::u16string units = ToUnits(text);
    const std::size_t begin = std::min<std::size_t>(std::max(start, 0), units.size());
    return FromUnits(std::u16string_view(units).substr(begin, static_cast<std::size_t>(std::max(length, 0))));
}

int Text::IndexOf(std::string_view text, std::string_view part, int start) {
    const std::size_t found = ToUnits(text).find(ToUnits(part), static_cast<std::size_t>(std::max(start, 0)));
    return found == std::u16string::npos ? -1 : static_cast<int>(found);
}

int Text::LastIndexOf(std::string_view text, std::string_view part) {
    const std::size_t found = ToUnits(text).rfind(ToUnits(part));
    return found == std::u16string::npos ? -1 : static_cast<int>(found);
}

char16_t Text::UnitAt(std::string_view text, int index) {
    const std::u16string units = ToUnits(text);
    return index >= 0 && static_cast<std::size_t>(index) < units.size() ? units[index] : u'\0';
}

std::int32_t Text::Hash(std::string_view text) {
    std::uint32_t hash = 0;
    for (const char16_t unit : ToUnits(text)) hash = hash * 31 + unit;
    return static_cast<std::int32_t>(hash);
}

// --- Parts

std::string_view Text::TrimStart(std::string_view text) {
    text.remove_prefix(std::min(text.find_first_not_of(WHITE_SPACE), text.size()));
    return text;
}

// When there is nothing but white space, npos + 1 wraps to 0 and the result is empty. It is a view
// into the caller's text, which must outlive it.
std::string_view Text::TrimEnd(std::string_view text) { return text.substr(0, text.find_last_not_of(WHITE_SPACE) + 1); }

std::string_view Text::Trim(std::string_view text) { return TrimStart(TrimEnd(text)); }

std::string_view Text::Trim(std::string_view text, std::string_view characters) {
    text.remove_prefix(std::min(text.find_first_not_of(characters), text.size()));
    return text.substr(0, text.find_last_not_of(characters) + 1);
}

// Gives one part more than there are delimiters, so the result is never empty: "a,,b" gives "a",
// "" and "b". An empty delimiter would be found at the front forever, so it leaves the text whole.
std::vector<std::string> Text::Split(std::string_view text, std::string_view delimiter) {
    std::vector<std::string> parts;
    std::size_t end;
    while (!delimiter.empty() && (end = text.find(delimiter)) != std::string_view::npos) {
        parts.emplace_back(text.substr(0, end));
        text.remove_prefix(end + delimiter.size());
    }
    parts.emplace_back(text);
    return parts;
}

std::vector<std::string> Text::Split(std::string_view text, char delimiter) {
    return Split(text, std::string_view(&delimiter, 1));
}

std::string Text::Join(std::span<const std::string> parts, std::string_view delimiter) {
    std::string text;
    for (const std::string& part : parts) {
        if (&part != parts.data()) text += delimiter;
        text += part;
    }
    return text;
}

// What is put in is not searched again, and an empty part changes nothing. Matches are taken from
// the left: "aaa" with "aa" replaced by "b" gives "ba".
std::string Text::Replace(std::string_view text, std::string_view part, std::string_view by) {
    return Join(Split(text, part), by);
}

bool Text::Contains(std::string_view text, std::string_view part) { return text.find(part) != std::string_view::npos; }

// Only ASCII letters change. The bytes of longer UTF-8 characters lie outside these ranges, so
// changing case byte by byte can't break them.
static char Lower(char letter) { return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter + 32) : letter; }
static char Upper(char letter) { return letter >= 'a' && letter <= 'z' ? static_cast<char>(letter - 32) : letter; }

std::string Text::ToLower(std::string_view text) {
    std::string lower(text);
    std::transform(lower.begin(), lower.end(), lower.begin(), Lower);
    return lower;
}

std::string Text::ToUpper(std::string_view text) {
    std::string upper(text);
    std::transform(upper.begin(), upper.end(), upper.begin(), Upper);
    return upper;
}

bool Text::EqualsIgnoringCase(std::string_view a, std::string_view b) {
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), [](char x, char y) { return Lower(x) == Lower(y); });
}

// --- Numbers from texts

template <class Number> static std::optional<Number> Parse(std::string_view text) {
    text = Text::Trim(text);
    // std::from_chars takes no plus sign, so it is removed here. "+-5" becomes empty and fails;
    // otherwise it would pass as -5.
    if (text.starts_with('+')) text = text.substr(1).starts_with('-') ? "" : text.substr(1);
    Number value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return value;
}

template <class Number> static std::optional<Number> ParseReal(std::string_view text) {
    if (text.find_first_not_of("0123456789+-.eE, \t\n\r\v\f") != std::string_view::npos) return std::nullopt;    // "inf"
    if (text.find(',') == std::string_view::npos) return Parse<Number>(text);
    const std::string_view whole = Text::Trim(text.substr(0, text.find_first_of(".eE")));
    const auto firstDigit = whole.find_first_of("0123456789");
    // Commas may only stand between the first digit and the point: "1,234.5" gives 1234.5, while
    // ",5" and "1.2,3" are refused. What isn't found is npos, the greatest value, so a text
    // without point or exponent passes the first test and one without a digit before the comma
    // fails the second.
    if (text.rfind(',') > text.find_first_of(".eE") || firstDigit > whole.find(',')) return std::nullopt;
    return Parse<Number>(Text::Replace(text, ",", ""));
}

std::optional<int> Text::ParseInt(std::string_view text) { return Parse<int>(text); }
std::optional<std::int64_t> Text::ParseLong(std::string_view text) { return Parse<std::int64_t>(text); }
std::optional<float> Text::ParseFloat(std::string_view text) { return ParseReal<float>(text); }
std::optional<double> Text::ParseDouble(std::string_view text) { return ParseReal<double>(text); }

std::optional<bool> Text::ParseBool(std::string_view text) {
    text = Trim(text);
    if (EqualsIgnoringCase(text, "true")) return true;
    if (EqualsIgnoringCase(text, "false")) return false;
    return std::nullopt;
}

// --- Texts from numbers

namespace {

// A number as people see it: decimal digits, so that 0.285 rounds to 0.29.
struct DecimalNumber {
    // The value is 0.digits times ten to the power of point: 1200 is "12" with point 4, and 0.05
    // is "5" with point -1. Zero has no digits.
    bool isNegative = false;
    std::string digits;      // without zeros at the end
    int point = 0;           // how many of them stand before the decimal point; may lie outside

    explicit DecimalNumber(std::uint64_t value) : digits(std::to_string(value)), point(static_cast<int>(digits.size())) {
        TrimZeros();
    }
    // Has precision digits written and takes them apart. A double of 0.285 lies slightly below
    // that, but with 15 digits it is written 2.85000000000000e-01, so digits is "285" and point is
    // 0.
    template <class Real> DecimalNumber(Real value, int precision) : isNegative(value < 0) {
        char text[64];
        const auto end = std::to_chars(text, text + sizeof text, std::abs(value), std::chars_format::scientific, precision - 1).ptr;
        const std::string_view written(text, end);
        const auto exponent = written.find('e');
        digits = written.substr(0, 1);
        if (precision > 1) digits += written.substr(2, exponent - 2);
        std::from_chars(text + exponent + (written[exponent + 1] == '+' ? 2 : 1), end, point);
        ++point;
        TrimZeros();
    }

    // Constructors and Round end here, so zero has one form and no sign: -0.001 rounded to two
    // decimals shows as 0.00.
    void TrimZeros() {
        digits.erase(digits.find_last_not_of('0') + 1);
        if (digits.empty()) {
            point = 0;
            isNegative = false;
        }
    }

    // Halves go away from zero.
    void Round(int decimals) {
        const int kept = point + decimals;
        if (kept >= static_cast<int>(digits.size())) return;
        const bool up = kept >= 0 && digits[kept] >= '5';
        digits.resize(std::max(kept, 0));
        if (up) {
            // The carry turns nines into zeros, which would fall off anyway: 1.996 to two decimals
            // keeps "199", shrinks to "1" and becomes "2".
            const auto last = digits.find_last_not_of('9');
            digits.resize(last == std::string::npos ? 0 : last + 1);
            if (digits.empty()) {
                // No digit is left to count up, so the number grows by a place: 9.99 to one
                // decimal becomes "1" with point 2, which is 10, and 0.005 to two becomes 0.01.
                digits = "1";
                ++point;
            } else {
                ++digits.back();
            }
        }
        TrimZeros();
    }

    // Puts back the zeros that TrimZeros took: "12" with point 4 gives "1200". Below one it is
    // empty, and Fixed adds zeros if asked to.
    std::string Whole() const {
        if (point <= 0) return "";
        std::string text = digits.substr(0, point);
        return text.append(point - text.size(), '0');
    }
    std::string Fraction() const {
        if (point >= static_cast<int>(digits.size())) return "";
        return std::string(std::max(-point, 0), '0') + digits.substr(std::max(point, 0));
    }

    std::string Fixed(int leastWhole, int leastDecimals, bool grouped) const {
        std::string whole = Whole(), fraction = Fraction();
        if (static_cast<int>(whole.size()) < leastWhole) whole.insert(0, leastWhole - whole.size(), '0');
        if (static_cast<int>(fraction.size()) < leastDecimals) fraction.resize(leastDecimals, '0');
        // Goes from the right, so a new comma doesn't shift the places still to come: 1234567 gets
        // one at 4, then one at 1.
        if (grouped)
            for (int i = static_cast<int>(whole.size()) - 3; i > 0; i -= 3) whole.insert(i, ",");
        return (isNegative ? "-" : "") + whole + (fraction.empty() ? "" : "." + fraction);
    }

    std::string General(int precision) const {
        if (digits.empty()) return "0";
        const int exponent = point - 1;
        // Plain digits are kept from 0.0001 up to as many whole digits as precision allows. With
        // precision 7, 1234567 stays as it is and 10000000 becomes 1E+07.
        if (exponent > -5 && exponent < precision) return Fixed(1, 0, false);
        std::string text = isNegative ? "-" : "";
        text += digits.substr(0, 1);
        if (digits.size() > 1) text += "." + digits.substr(1);
        text += exponent < 0 ? "E-" : "E+";
        return text + (std::abs(exponent) < 10 ? "0" : "") + std::to_string(std::abs(exponent));
    }
};

constexpr int FLOAT_DIGITS = 7;
constexpr int DOUBLE_DIGITS = 15;

template <class Real> std::string FromReal(Real value, int precision) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value < 0 ? "-Infinity" : "Infinity";
    return DecimalNumber(value, precision).General(precision);
}

// Adds digits until the text reads back as the same value. As doubles, 0.1 + 0.2 gives "0.3" with
// 15 and 16 digits and needs 17, which is enough for any double. NaN equals nothing, so it runs
// through to the last line.
template <class Real> std::string FromRealExactly(Real value, int precision) {
    for (; precision < 17; ++precision) {
        const std::string text = FromReal(value, precision);
        if (Parse<Real>(text) == value) return text;
    }
    return FromReal(value, precision);
}

}  // namespace

std::string Text::From(int value) { return std::to_string(value); }
std::string Text::From(unsigned value) { return std::to_string(value); }
std::string Text::From(std::int64_t value) { return std::to_string(value); }
std::string Text::From(std::uint64_t value) { return std::to_string(value); }
std::string Text::From(float value) { return FromReal(value, FLOAT_DIGITS); }
std::string Text::From(double value) { return FromReal(value, DOUBLE_DIGITS); }
std::string Text::From(bool value) { return value ? "True" : "False"; }
std::string Text::FromExactly(float value) { return FromRealExactly(value, FLOAT_DIGITS); }
std::string Text::FromExactly(double value) { return FromRealExactly(value, DOUBLE_DIGITS); }

// --- Formats

static std::runtime_error FormatError(std::string_view format) {
    return std::runtime_error("Wrong format text: " + std::string(format));
}

// 0 is a digit that is always there, # one that is only there when it counts; everything else stays as it is.
static std::string FormatByPattern(DecimalNumber number, std::string_view pattern) {
    constexpr std::string_view PLACES = "0#,.";
    const auto begin = std::min(pattern.find_first_of(PLACES), pattern.size());
    const auto end = pattern.find_last_of(PLACES) + 1;
    if (begin >= end) return std::string(pattern);
    const std::string_view places = pattern.substr(begin, end - begin);
    const auto point = std::min(places.find('.'), places.size());
    const std::string_view whole = places.substr(0, point), decimals = places.substr(point);
    // From the first 0 on, a # asks for a digit as well: "#,##0" asks for one, so 1234 gives
    // "1,234", and "0###" asks for four, so 7 gives "0007".
    const auto firstZero = std::min(whole.find('0'), whole.size());
    const int leastWhole = static_cast<int>(std::count(whole.begin() + firstZero, whole.end(), '0') +
                                            std::count(whole.begin() + firstZero, whole.end(), '#'));
    const int leastDecimals = static_cast<int>(std::count(decimals.begin(), decimals.begin() + (decimals.rfind('0') + 1), '0'));
    // The number is a copy, so the caller's stays unrounded. "0.0#" asks for one decimal and
    // allows two: 2 gives "2.0" and 1.256 gives "1.26".
    number.Round(static_cast<int>(std::count(decimals.begin(), decimals.end(), '0') + std::count(decimals.begin(), decimals.end(), '#')));
    return std::string(pattern.substr(0, begin)) + number.Fixed(leastWhole, leastDecimals, Text::Contains(whole, ",")) +
           std::string(pattern.substr(end));
}

Text::Value::Value(bool value) : _text(From(value)) {}

std::string Text::Value::ToText(std::string_view format) const {
    if (_kind == EKind::TEXT || (!_text.empty() && format.empty())) return _text;
    if (_kind == EKind::DATE) return format.empty() ? DateTime(_whole).ToText() : DateTime(_whole).ToText(format);

    const bool isReal = _kind == EKind::FLOAT || _kind == EKind::DOUBLE;
    if (isReal && !std::isfinite(_real)) return From(_real);
    const bool isNegative = !isReal && _kind != EKind::UNSIGNED && _whole < 0;
    // A float gets its own seven digits, as 0.1f would show as 0.100000001490116 with fifteen. The
    // minus is taken off in unsigned numbers, because the least 64-bit number has no positive
    // partner.
    DecimalNumber number = _kind == EKind::FLOAT    ? DecimalNumber(static_cast<float>(_real), FLOAT_DIGITS)
                           : _kind == EKind::DOUBLE ? DecimalNumber(_real, DOUBLE_DIGITS)
                                                    : DecimalNumber(isNegative ? -static_cast<std::uint64_t>(_whole) : _whole);
    if (!isReal) number.isNegative = isNegative;

    const char kind = format.empty() ? 'g' : Lower(format[0]);
    const std::string_view digits = format.substr(format.empty() ? 0 : 1);
    // A letter with nothing but digits behind it names a style, such as "F2"; everything else is a
    // pattern, such as "0.00".
    const bool isPattern = kind < 'a' || kind > 'z' || digits.find_first_not_of("0123456789") != std::string_view::npos;
    if (isPattern) return FormatByPattern(number, format);

    const int given = ParseInt(digits).value_or(-1);
    switch (kind) {
    case 'g':
        if (!isReal) return number.Fixed(1, 0, false);
        // Round counts decimals, so the point is subtracted to keep given digits: 1234.5 with "G2"
        // rounds at -2 decimals to 1200, which General writes as 1.2E+03.
        if (given > 0) number.Round(given - number.point);
        return number.General(given > 0 ? given : _kind == EKind::FLOAT ? FLOAT_DIGITS : DOUBLE_DIGITS);
    case 'f':
    case 'n': {
        const int decimals = given < 0 ? 2 : given;
        number.Round(decimals);
        return number.Fixed(1, decimals, kind == 'n');
    }
    case 'd':
        if (isReal) break;
        return number.Fixed(std::max(given, 1), 0, false);
    case 'x': {
        if (isReal) break;
        char text[16];
        // An int is cut to its own 32 bits, so -1 gives eight f and not sixteen, the most that
        // text has room for.
        const std::uint64_t bits = _kind == EKind::INT ? static_cast<std::uint32_t>(_whole) : static_cast<std::uint64_t>(_whole);
        std::string hexadecimal(text, std::to_chars(text, text + sizeof text, bits, 16).ptr);
        if (format[0] == 'X') hexadecimal = ToUpper(hexadecimal);
        if (static_cast<int>(hexadecimal.size()) < given) hexadecimal.insert(0, given - hexadecimal.size(), '0');
        return hexadecimal;
    }
    }
    throw FormatError(format);
}

std::string Text::FormatValues(std::string_view format, std::span<const Value> values) {
    std::string text;
    for (std::size_t at = 0; at < format.size(); ++at) {
        const char letter = format[at];
        if (letter != '{' && letter != '}') {
            text += letter;
            continue;
        }
        // Doubled braces must be tried before a place is read: "{{0}}" gives "{0}".
        if (at + 1 < format.size() && format[at + 1] == letter) {
            text += letter;
            ++at;
            continue;
        }
        const auto end = format.find('}', at);
        if (letter == '}' || end == std::string_view::npos) throw FormatError(format);

        std::string_view place = format.substr(at + 1, end - at - 1), style;
        // The colon is looked for first, so that a comma in the style isn't taken for a width:
        // "{0:#,##0}" has the style "#,##0".
        if (const auto colon = place.find(':'); colon != std::string_view::npos) {
            style = place.substr(colon + 1);
            place = place.substr(0, colon);
        }
        const auto comma = std::min(place.find(','), place.size());
        const auto index = ParseInt(place.substr(0, comma));
        const auto width = comma < place.size() ? ParseInt(place.substr(comma + 1)) : 0;
        if (!index || !width || *index < 0 || static_cast<std::size_t>(*index) >= values.size()) throw FormatError(format);

        const std::string value = values[*index].ToText(style);
        // Counts units, not bytes, and a longer value is not cut. With 42, "{0,5}" puts three
        // spaces before it and "{0,-5}" three behind it.
        const int missing = std::max(0, std::abs(*width) - Length(value));
        if (*width > 0) text.append(missing, ' ');
        text += value;
        if (*width < 0) text.append(missing, ' ');
        at = end;
    }
    return text;
}
