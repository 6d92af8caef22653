/*
 * Handles UTF-8 texts by taking them apart into characters and, where positions or hashes count,
 * into UTF-16 units that are built anew on each call. Number parsing trims the text and then
 * demands that the rest is used up, giving none on failure. Formatting runs from FormatValues,
 * which separates plain text from places, through FillPlace, which picks and pads a value, to
 * Value::ToText and FormatNumber, which choose the notation; a malformed format throws. The
 * functions keep no state between calls.
 */
#include "engine/values/Text.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <stdexcept>

#include "engine/values/DecimalNumber.h"

static constexpr std::string_view WHITE_SPACE = " \t\n\r\v\f";

// Characters and units

static constexpr char32_t UNREADABLE = 0xFFFD;

static bool IsHalfOfPair(char32_t character) { return character >= 0xD800 && character < 0xE000; }

// Takes one character off the front; a byte that begins none gives UNREADABLE and is taken alone.
static char32_t TakeCharacter(std::string_view& text) {
    const auto first = static_cast<unsigned char>(text[0]);
    if (first < 0x80) {
        text.remove_prefix(1);
        return first;
    }
    // The smallest character that needs a sequence of each size. It rejects overlong forms: C0 80
    // would decode to 0, which is less than 0x80.
    constexpr char32_t SMALLEST[] = {0, 0, 0x80, 0x800, 0x10000};
    // Size 0 marks a byte that can't begin a sequence. As taken starts at 1, it never counts as
    // whole.
    const std::size_t size = first < 0xC0 ? 0 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : first < 0xF8 ? 4 : 0;
    // The shift leaves the payload bits of the first byte: 0x1F, 0x0F or 0x07 for sizes 2, 3 and
    // 4. EA B0 80 starts as 0xA, becomes 0x2B0 and then 0xAC00.
    char32_t character = first & (0x7F >> size);
    std::size_t taken = 1;
    for (; taken < size && taken < text.size() && (text[taken] & 0xC0) == 0x80; ++taken)
        character = character << 6 | (text[taken] & 0x3F);
    // Halves of a pair written as three bytes pass here on purpose of the round trip through
    // units; Repair is the one that replaces them.
    const bool isWhole = taken == size && character >= SMALLEST[size] && character <= 0x10FFFF;
    // After a broken sequence just one byte goes, so a readable character right behind it isn't
    // swallowed.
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

// Counts as ToUnits does, without building the units; the two must agree, since callers use
// lengths as positions for Cut.
int Text::Length(std::string_view text) {
    int units = 0;
    while (!text.empty()) units += TakeCharacter(text) > 0xFFFF ? 2 : 1;
    return units;
}

std::u16string Text::ToUnits(std::string_view text) {
    std::u16string units;
    // Enough for any input: four bytes give at most two units, and shorter sequences or unreadable
    // bytes give one.
    units.reserve(text.size());
    while (!text.empty()) {
        const char32_t character = TakeCharacter(text);
        if (character > 0xFFFF) {
            // 0xD7C0 is 0xD800 less 0x40, which takes off the 0x10000 that pairs don't store.
            // U+1F600 gives 0xD7C0 + 0x7D = 0xD83D, and then 0xDC00 + 0x200 = 0xDE00.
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
        // 0 stands for the end of the text and can't complete a pair.
        const char32_t next = i + 1 < units.size() ? units[i + 1] : 0;
        const bool isPair = character >= 0xD800 && character < 0xDC00 && next >= 0xDC00 && next < 0xE000;
        // Undoes the split in ToUnits: D83D DE00 is 0x10000 + 0xF400 + 0x200 = 0x1F600. The
        // increment consumes the second half; a half without its partner is written as it is, in
        // three bytes.
        if (isPair) character = 0x10000 + ((character - 0xD800) << 10) + (units[++i] - 0xDC00u);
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

std::string Text::Repair(std::string_view bytes) {
    // Finds the first byte outside ASCII, so that the plain run before it is copied in one go and
    // decoding starts only there.
    const auto plainEnd = std::ranges::find_if(bytes, [](char byte) { return (byte & 0x80) != 0; });
    std::string text(bytes.begin(), plainEnd);  // all of a data file, which is large
    text.reserve(bytes.size());
    bytes.remove_prefix(text.size());
    while (!bytes.empty()) {
        const char32_t character = TakeCharacter(bytes);
        AppendCharacter(text, IsHalfOfPair(character) ? UNREADABLE : character);
    }
    return text;
}

std::string Text::Cut(std::string_view text, int start, int length) {
    const std::u16string units = ToUnits(text);
    // Without the upper bound substr would throw for a start behind the end. A negative start
    // becomes 0 and doesn't shorten the length: Cut("abc", -1, 2) is "ab".
    const std::size_t begin = std::min<std::size_t>(std::max(start, 0), units.size());
    // A cut through the middle of a pair leaves a lone half, which FromUnits keeps.
    return FromUnits(std::u16string_view(units).substr(begin, static_cast<std::size_t>(std::max(length, 0))));
}

int Text::IndexOf(std::string_view text, std::string_view part, int start) {
    // A start behind the end finds nothing and gives -1, even for an empty part.
    const std::size_t found = ToUnits(text).find(ToUnits(part), static_cast<std::size_t>(std::max(start, 0)));
    return found == std::u16string::npos ? -1 : static_cast<int>(found);
}

int Text::LastIndexOf(std::string_view text, std::string_view part) {
    const std::size_t found = ToUnits(text).rfind(ToUnits(part));
    return found == std::u16string::npos ? -1 : static_cast<int>(found);
}

char16_t Text::UnitAt(std::string_view text, int index) {
    // Converts the whole text for one unit; to walk through a text, call ToUnits once instead.
    const std::u16string units = ToUnits(text);
    return index >= 0 && static_cast<std::size_t>(index) < units.size() ? units[index] : u'\0';
}

std::int32_t Text::Hash(std::string_view text) {
    // Unsigned, because the product is meant to wrap around and signed overflow is undefined. "ab"
    // gives 97 * 31 + 98 = 3105.
    std::uint32_t hash = 0;
    for (const char16_t unit : ToUnits(text)) hash = hash * 31 + unit;
    return static_cast<std::int32_t>(hash);
}

// Parts

std::string_view Text::TrimStart(std::string_view text) {
    // When there is nothing but white space the search gives npos, and the size takes its place,
    // which empties the view.
    text.remove_prefix(std::min(text.find_first_not_of(WHITE_SPACE), text.size()));
    return text;
}

// For a text of white space alone npos + 1 wraps to 0, so the result is empty. The view still
// points into the caller's text, as with the other trims.
std::string_view Text::TrimEnd(std::string_view text) { return text.substr(0, text.find_last_not_of(WHITE_SPACE) + 1); }

std::string_view Text::Trim(std::string_view text) { return TrimStart(TrimEnd(text)); }

std::string_view Text::Trim(std::string_view text, std::string_view characters) {
    text.remove_prefix(std::min(text.find_first_not_of(characters), text.size()));
    return text.substr(0, text.find_last_not_of(characters) + 1);
}

std::vector<std::string> Text::Split(std::string_view text, std::string_view delimiter) {
    std::vector<std::string> parts;
    std::size_t end;
    // An empty delimiter would be found at 0 forever, so it leaves the text in one piece. "a,,b"
    // gives "a", "" and "b", and an empty text gives one empty part.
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
        // Compares addresses and not contents, so that an empty or repeated part still gets its
        // delimiter.
        if (&part != parts.data()) text += delimiter;
        text += part;
    }
    return text;
}

std::string Text::Replace(std::string_view text, std::string_view part, std::string_view by) {
    // What is put in isn't searched again, and an empty part leaves the text as it was.
    return Join(Split(text, part), by);
}

bool Text::Contains(std::string_view text, std::string_view part) { return text.find(part) != std::string_view::npos; }

// Letter case

static char Lower(char letter) { return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter + 32) : letter; }
// Bytes of longer UTF-8 sequences lie outside these letters, so changing case byte by byte can't
// damage them.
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
    // With both ends given, texts of different lengths compare as unequal.
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), [](char x, char y) { return Lower(x) == Lower(y); });
}

// Numbers from texts

template <class Number> static std::optional<Number> ParseNumber(std::string_view text) {
    text = Text::Trim(text);
    // from_chars takes a minus but no plus, so the plus is removed here. "+-5" would then pass as
    // -5, and is emptied to make it fail.
    if (text.starts_with('+')) text = text.substr(1).starts_with('-') ? "" : text.substr(1);
    Number value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // Stopping early counts as failure: "12a" and, for whole numbers, "1.5" give none, as do an
    // empty text and a number out of range.
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return value;
}

template <class Number> static std::optional<Number> ParseReal(std::string_view text) {
    // from_chars also reads words such as "inf" and "nan"; this filter lets through only what
    // digits, signs, points, exponents, commas and blanks can form.
    const bool hasOthers = text.find_first_not_of("0123456789+-.eE, \t\n\r\v\f") != std::string_view::npos;
    if (hasOthers) return std::nullopt;  // "inf"
    if (text.find(',') == std::string_view::npos) return ParseNumber<Number>(text);
    const std::string_view whole = Text::Trim(text.substr(0, text.find_first_of(".eE")));
    const auto firstDigit = whole.find_first_of("0123456789");
    // Commas must stand before the point or exponent and after the first digit: "1.5,0" and ",5"
    // are refused. Without a point npos is the largest position, so the first test passes. The
    // size of the groups isn't checked, so "1,50" is 150.
    if (text.rfind(',') > text.find_first_of(".eE") || firstDigit > whole.find(',')) return std::nullopt;
    return ParseNumber<Number>(Text::Replace(text, ",", ""));
}

std::optional<int> Text::ParseInt(std::string_view text) { return ParseNumber<int>(text); }
std::optional<std::int64_t> Text::ParseLong(std::string_view text) { return ParseNumber<std::int64_t>(text); }
std::optional<float> Text::ParseFloat(std::string_view text) { return ParseReal<float>(text); }
std::optional<double> Text::ParseDouble(std::string_view text) { return ParseReal<double>(text); }

std::optional<bool> Text::ParseBool(std::string_view text) {
    text = Trim(text);
    if (EqualsIgnoringCase(text, "true")) return true;
    if (EqualsIgnoringCase(text, "false")) return false;
    return std::nullopt;
}

// Texts from numbers

static constexpr int FLOAT_DIGITS = 7;
static constexpr int DOUBLE_DIGITS = 15;

template <class Real> static std::string FromReal(Real value, int precision) {
    // These have no digits, so they are named before a DecimalNumber is made.
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value < 0 ? "-Infinity" : "Infinity";
    return DecimalNumber(value, precision).General(precision);
}

// Adds a digit at a time until the text reads back as the same value; 17 digits are enough for any
// double. The float 16777216 needs 8, because 7 digits round it to 16777220. NaN never equals
// itself and runs to the limit with the same text.
template <class Real> static std::string FromRealExactly(Real value, int precision) {
    std::string text = FromReal(value, precision);
    while (precision < 17 && ParseNumber<Real>(text) != value) text = FromReal(value, ++precision);
    return text;
}

std::string Text::From(int value) { return std::to_string(value); }
std::string Text::From(unsigned value) { return std::to_string(value); }
std::string Text::From(std::int64_t value) { return std::to_string(value); }
std::string Text::From(std::uint64_t value) { return std::to_string(value); }
std::string Text::From(float value) { return FromReal(value, FLOAT_DIGITS); }
std::string Text::From(double value) { return FromReal(value, DOUBLE_DIGITS); }
std::string Text::From(bool value) { return value ? "True" : "False"; }
std::string Text::FromExactly(float value) { return FromRealExactly(value, FLOAT_DIGITS); }
std::string Text::FromExactly(double value) { return FromRealExactly(value, DOUBLE_DIGITS); }

// Formats

static constexpr int WHOLE_DIGITS = 20;

// Format texts are downloaded: a larger width or precision is a mistake, and would only eat memory.
static constexpr int WIDEST = 1000;

static std::runtime_error FormatError(std::string_view format) {
    return std::runtime_error("Wrong format text: " + std::string(format));
}

// The number after the letter of a format like N0.
static int DigitsOf(std::string_view format, int otherwise) {
    if (format.size() < 2) return otherwise;
    // No number and one that overflows both become -1, and are refused with the negative ones.
    const int digits = Text::ParseInt(format.substr(1)).value_or(-1);
    if (digits < 0 || digits > WIDEST) throw FormatError(format);
    return digits;
}

// digits is the default precision and also tells the kind of value: WHOLE_DIGITS means a whole
// number, which the d format depends on. FLOAT_DIGITS and DOUBLE_DIGITS must therefore differ from
// it.
static std::string FormatNumber(DecimalNumber number, std::string_view format, int digits) {
    if (format.empty()) return number.General(digits);
    const char kind = Lower(format[0]);
    // A letter with nothing but digits behind it, such as N0 or f, is a standard format; "0.00"
    // and "#,##0" are patterns.
    const bool isPattern =
        kind < 'a' || kind > 'z' || format.find_first_not_of("0123456789", 1) != std::string_view::npos;
    if (isPattern) return number.ByPattern(format);

    const int decimals = DigitsOf(format, 2);
    switch (kind) {
        case 'f':
        case 'n': number.Round(decimals); return number.Fixed(1, decimals, kind == 'n');
        case 'g':
            // G0 is raised to one digit, and a bare G keeps the default of the value's kind.
            digits = std::max(DigitsOf(format, digits), 1);
            number.RoundToDigits(digits);
            return number.General(digits);
        case 'd':
            // For a real number this falls out of the switch to the error below, as unknown
            // letters do.
            if (digits == WHOLE_DIGITS) return number.Fixed(DigitsOf(format, 1));
    }
    throw FormatError(format);
}

static std::string Hexadecimal(std::uint64_t bits, std::string_view format) {
    // 64 bits make at most 16 hexadecimal digits, and to_chars adds no terminator.
    char buffer[16];
    std::string text(buffer, std::to_chars(buffer, buffer + sizeof buffer, bits, 16).ptr);
    // The number in the format is a minimum: X8 writes 255 as 000000FF, and longer texts aren't
    // cut.
    text.insert(0, static_cast<std::size_t>(std::max(DigitsOf(format, 1) - static_cast<int>(text.size()), 0)), '0');
    return format[0] == 'X' ? Text::ToUpper(text) : text;
}

// Stored as text, so a format given for a flag has no effect.
Text::Value::Value(bool value) : _text(From(value)) {}

std::string Text::Value::ToText(std::string_view format) const {
    const bool isHexadecimal = format.starts_with('x') || format.starts_with('X');
    switch (_kind) {
        case EKind::TEXT: break;
        case EKind::DATE: return format.empty() ? DateTime(_whole).ToText() : DateTime(_whole).ToText(format);
        case EKind::INT:
            // With a format the member is written as its number instead, and so is one that has no
            // name.
            if (format.empty() && !_text.empty()) break;  // the name of an enumeration's member
            // Narrowed to 32 bits first, so that -1 is ffffffff and not sixteen digits long.
            if (isHexadecimal) return Hexadecimal(static_cast<std::uint32_t>(_whole), format);
            return FormatNumber(DecimalNumber(_whole), format, WHOLE_DIGITS);
        case EKind::LONG:
            if (isHexadecimal) return Hexadecimal(static_cast<std::uint64_t>(_whole), format);
            return FormatNumber(DecimalNumber(_whole), format, WHOLE_DIGITS);
        case EKind::UNSIGNED:
            if (isHexadecimal) return Hexadecimal(static_cast<std::uint64_t>(_whole), format);
            // The constructor keeps the bits in a signed field; casting back restores values above
            // the largest int64.
            return FormatNumber(DecimalNumber(static_cast<std::uint64_t>(_whole)), format, WHOLE_DIGITS);
        case EKind::FLOAT:
            // NaN and the infinities skip the format and are written by name.
            if (!std::isfinite(_real)) return From(_real);
            // The value was widened for storage; going back to float is exact and keeps the digits
            // of a float.
            return FormatNumber(DecimalNumber(static_cast<float>(_real)), format, FLOAT_DIGITS);
        case EKind::DOUBLE:
            if (!std::isfinite(_real)) return From(_real);
            return FormatNumber(DecimalNumber(_real), format, DOUBLE_DIGITS);
    }
    return _text;
}

// What stands between the braces: 0,-5:N0
static std::string FillPlace(std::string_view place, std::span<const Text::Value> values) {
    // The colon is looked for first, so that a comma in the format, as in 0:#,##0, isn't taken for
    // a width. 0,-5:N0 gives index 0, width -5 and format N0.
    const auto colon = std::min(place.find(':'), place.size());
    const std::string_view format = place.substr(std::min(colon + 1, place.size()));
    const std::string_view where = place.substr(0, colon);
    const auto comma = std::min(where.find(','), where.size());
    const int index = Text::ParseInt(where.substr(0, comma)).value_or(-1);
    // A width that can't be read becomes WIDEST + 1, which the check below refuses; without a
    // comma it is 0 and adds nothing.
    const int width = comma < where.size() ? Text::ParseInt(where.substr(comma + 1)).value_or(WIDEST + 1) : 0;
    if (index < 0 || static_cast<std::size_t>(index) >= values.size() || width < -WIDEST || width > WIDEST)
        throw FormatError(place);

    const std::string text = values[static_cast<std::size_t>(index)].ToText(format);
    // Width counts UTF-16 units: "ab" at width 5 gets three blanks, and a text that is already
    // wider stays whole.
    const std::string blanks(static_cast<std::size_t>(std::max(0, std::abs(width) - Text::Length(text))), ' ');
    return width < 0 ? text + blanks : blanks + text;
}

std::string Text::FormatValues(std::string_view format, std::span<const Value> values) {
    std::string text;
    // Only the format is scanned; filled-in values go straight to the result, so braces inside
    // them stay as they are.
    std::string_view left = format;
    while (!left.empty()) {
        const auto brace = std::min(left.find_first_of("{}"), left.size());
        text += left.substr(0, brace);
        left.remove_prefix(brace);
        if (left.empty()) break;
        // Must come before the search for a place, or "{{" would be read as the start of one.
        if (left.starts_with("{{") || left.starts_with("}}")) {
            text += left[0];
            left.remove_prefix(2);
            continue;
        }
        const auto end = left.find('}');
        // At 0 a closing brace stands alone; npos means that a place was opened and not closed.
        if (end == 0 || end == std::string_view::npos) throw FormatError(format);
        // In "{0}" end is 2, so one character is passed on. The place ends at the first closing
        // brace, so its format can't contain one.
        text += FillPlace(left.substr(1, end - 1), values);
        left.remove_prefix(end + 1);
    }
    return text;
}
