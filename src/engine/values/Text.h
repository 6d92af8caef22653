#pragma once

#include <cstdint>
#include <initializer_list>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/values/DateTime.h"
#include "engine/values/EnumNames.h"

// Texts are UTF-8. Where a length, a cut or a hash has to agree with the server, a peer or a stored file, it counts
// UTF-16 units: Hangul is one unit, most emoji are two. Nothing here depends on the device's language.
namespace Text {

// Counted in UTF-16 units; places outside the text are moved to its ends.
int Length(std::string_view text);
std::string Cut(std::string_view text, int start, int length = INT32_MAX);
int IndexOf(std::string_view text, std::string_view part, int start = 0);  // -1 when it isn't there
int LastIndexOf(std::string_view text, std::string_view part);
char16_t UnitAt(std::string_view text, int index);  // 0 outside
std::int32_t Hash(std::string_view text);           // 31 × h + unit, as stored names use it

// Halves of a pair that stand alone survive the way there and back.
std::u16string ToUnits(std::string_view text);
std::string FromUnits(std::u16string_view units);
std::u32string ToCharacters(std::string_view text);
std::string FromCharacters(std::u32string_view characters);

// Bytes from outside as readable text: what isn't UTF-8 becomes U+FFFD.
std::string Repair(std::string_view bytes);

std::string_view Trim(std::string_view text);  // white space at both ends
std::string_view TrimStart(std::string_view text);
std::string_view TrimEnd(std::string_view text);
std::string_view Trim(std::string_view text, std::string_view characters);          // any of these instead
std::vector<std::string> Split(std::string_view text, std::string_view delimiter);  // keeps empty parts
std::vector<std::string> Split(std::string_view text, char delimiter);
std::string Join(std::span<const std::string> parts, std::string_view delimiter);
std::string Replace(std::string_view text, std::string_view part, std::string_view by);
bool Contains(std::string_view text, std::string_view part);

// Letter case of A to Z.
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
bool EqualsIgnoringCase(std::string_view a, std::string_view b);

// None when the text isn't such a number, or too large. Blanks around it and a sign are fine; real numbers may have
// an exponent and commas between their digits ("1,500" is 1500). Flags are "true" and "false" in any case.
std::optional<int> ParseInt(std::string_view text);
std::optional<std::int64_t> ParseLong(std::string_view text);
std::optional<float> ParseFloat(std::string_view text);
std::optional<double> ParseDouble(std::string_view text);
std::optional<bool> ParseBool(std::string_view text);

std::string From(int value);
std::string From(unsigned value);
std::string From(std::int64_t value);
std::string From(std::uint64_t value);
std::string From(float value);         // up to 7 digits
std::string From(double value);        // up to 15 digits
std::string From(bool value);          // "True", "False"
std::string FromExactly(float value);  // with all the digits that count
std::string FromExactly(double value);

// One value for Format, of any kind that has a text.
class Value {
public:
    Value(bool value);
    Value(int value) : _kind(EKind::INT), _whole(value) {}
    Value(unsigned value) : _kind(EKind::LONG), _whole(value) {}
    Value(std::int64_t value) : _kind(EKind::LONG), _whole(value) {}
    Value(std::uint64_t value) : _kind(EKind::UNSIGNED), _whole(static_cast<std::int64_t>(value)) {}
    Value(float value) : _kind(EKind::FLOAT), _real(value) {}
    Value(double value) : _kind(EKind::DOUBLE), _real(value) {}
    Value(char value) : _text(1, value) {}
    Value(const char* text) : _text(text ? text : "") {}
    Value(std::string text) : _text(std::move(text)) {}
    Value(std::string_view text) : _text(text) {}
    Value(const std::optional<std::string>& text) : _text(text.value_or("")) {}
    Value(DateTime date) : _kind(EKind::DATE), _whole(date.Ticks()) {}
    Value(const void*) = delete;  // would be read as a flag
    template <class E>
        requires std::is_enum_v<E>  // its name, or its number without one
    Value(E value) : Value(static_cast<int>(value)) {
        if constexpr (NamedEnum<E>) _text = NameOf(value);
    }

    std::string ToText(std::string_view format = {}) const;

private:
    enum class EKind : std::uint8_t { TEXT, INT, LONG, UNSIGNED, FLOAT, DOUBLE, DATE };

    EKind _kind = EKind::TEXT;
    union {
        std::int64_t _whole = 0;
        double _real;
    };
    std::string _text;
};

// Fills the places of a text: {0} is the first value, {0,5} at least five wide (-5: filled up at the right),
// {0:00} {0:0.#} {0:N0} {0:F1} {0:X8} {0:D4} and {0:yyyy-MM-dd} say how it is written, {{ is a brace.
// Throws std::runtime_error when the text is malformed or names a value that isn't given.
std::string FormatValues(std::string_view format, std::span<const Value> values);

inline std::string Format(std::string_view format) { return FormatValues(format, {}); }
template <class... Values> std::string Format(std::string_view format, const Values&... values) {
    const Value all[] = {Value(values)...};
    return FormatValues(format, all);
}

}  // namespace Text
