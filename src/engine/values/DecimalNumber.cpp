/*
 * Keeps a number as a string of digits and the place of its decimal point, so that rounding and
 * printing work on decimal digits and not on binary fractions. 1200 is "12" with _point 4, and
 * 0.05 is "5" with _point -1. The constructors fill this form, Round shortens it, and Fixed,
 * General and ByPattern write it by way of Whole and Fraction, which put the missing zeros back.
 * Zero is an empty string with _point 0 and no sign.
 */
#include "engine/values/DecimalNumber.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdlib>

#include "engine/values/Text.h"

DecimalNumber::DecimalNumber(std::uint64_t value)
    : _digits(std::to_string(value)), _point(static_cast<int>(_digits.size())) {
    TrimZeros();
}

// Negated as unsigned, so that the smallest value, which has no positive twin, works too.
DecimalNumber::DecimalNumber(std::int64_t value)
    : DecimalNumber(value < 0 ? -static_cast<std::uint64_t>(value) : static_cast<std::uint64_t>(value)) {
    _isNegative = value < 0;
}

DecimalNumber::DecimalNumber(float value, int precision) { Read(value, precision); }
DecimalNumber::DecimalNumber(double value, int precision) { Read(value, precision); }

template <class Real> void DecimalNumber::Read(Real value, int precision) {
    char buffer[64];
    const auto scientific = std::chars_format::scientific;
    // The precision counts the digit before the point too, hence the 1 less. The float 0.285 comes
    // out as 2.850000e-01, which gives "285" and _point 0.
    const char* end = std::to_chars(buffer, buffer + sizeof buffer, std::abs(value), scientific, precision - 1).ptr;
    const std::string_view written(buffer, end);  // 2.85e-01
    const auto exponent = written.find('e');
    for (const char letter : written.substr(0, exponent))
        if (letter != '.') _digits += letter;
    _point = Text::ParseInt(written.substr(exponent + 1)).value_or(0) + 1;
    _isNegative = value < 0;
    TrimZeros();
}

void DecimalNumber::TrimZeros() {
    // With nothing but zeros the search gives npos, and 1 more is 0, so all is erased.
    _digits.erase(_digits.find_last_not_of('0') + 1);
    if (!_digits.empty()) return;
    _point = 0;
    _isNegative = false;
}

void DecimalNumber::Round(int decimals) {
    // The number of digits that stay: 0.285 to 2 decimals keeps 2. Below 0, even the first digit
    // is too small to round up.
    const int kept = _point + decimals;
    if (kept >= static_cast<int>(_digits.size())) return;
    const bool isUp = kept >= 0 && _digits[kept] >= '5';
    _digits.resize(std::max(kept, 0));
    if (isUp) {
        _digits.erase(_digits.find_last_not_of('9') + 1);  // 1.299 to 1.30
        if (_digits.empty()) {
            // 0.07 to 1 decimal gets here too, with no digit kept: it becomes "1" with _point 0,
            // which is 0.1.
            _digits = "0";
            ++_point;  // 9.99 to 10.0
        }
        ++_digits.back();
    }
    TrimZeros();
}

std::string DecimalNumber::Whole() const {
    std::string whole = _digits.substr(0, std::max(_point, 0));
    whole.resize(std::max(_point, 0), '0');
    return whole;
}

std::string DecimalNumber::Fraction() const {
    if (_point >= static_cast<int>(_digits.size())) return "";
    return std::string(std::max(-_point, 0), '0') + _digits.substr(std::max(_point, 0));
}

std::string DecimalNumber::Fixed(int leastWhole, int leastDecimals, bool grouped) const {
    std::string whole = Whole(), fraction = Fraction();
    whole.insert(0, std::max(leastWhole - static_cast<int>(whole.size()), 0), '0');
    fraction.append(std::max(leastDecimals - static_cast<int>(fraction.size()), 0), '0');
    // Goes from right to left, so the places still to come don't shift.
    for (int i = static_cast<int>(whole.size()) - 3; grouped && i > 0; i -= 3) whole.insert(i, ",");
    return (_isNegative ? "-" : "") + whole + (fraction.empty() ? "" : ".") + fraction;
}

std::string DecimalNumber::General(int digits) const {
    const int exponent = _point - 1;
    if (_digits.empty() || (exponent >= -4 && exponent < digits)) return Fixed();
    DecimalNumber mantissa = *this;
    mantissa._point = 1;
    return mantissa.Fixed() + (exponent < 0 ? "E-" : "E+") + (std::abs(exponent) < 10 ? "0" : "") +
           std::to_string(std::abs(exponent));
}

std::string DecimalNumber::ByPattern(std::string_view pattern) const {
    constexpr std::string_view PLACES = "0#.,";
    const auto begin = std::min(pattern.find_first_of(PLACES), pattern.size());
    const auto end = std::max(begin, pattern.find_last_of(PLACES) + 1);
    const std::string_view places = pattern.substr(begin, end - begin);
    const auto point = std::min(places.find('.'), places.size());
    const std::string whole = Text::Replace(places.substr(0, point), ",", "");
    const std::string_view decimals = places.substr(std::min(point + 1, places.size()));

    DecimalNumber number = *this;
    // A zero must keep _point 0, or Whole would write it as "00".
    if (Text::Contains(pattern, "%") && !_digits.empty()) number._point += 2;
    number.Round(static_cast<int>(decimals.size()));
    // "#,##0.0#" gives leastWhole 1 and leastDecimals 1, and its comma makes whole shorter than
    // point, so 1234.5 becomes "1,234.5".
    const auto leastWhole = whole.size() - std::min(whole.find('0'), whole.size());
    const auto leastDecimals = decimals.rfind('0') + 1;
    const bool grouped = whole.size() < point;
    std::string text(pattern.substr(0, begin));
    if (!places.empty()) text += number.Fixed(static_cast<int>(leastWhole), static_cast<int>(leastDecimals), grouped);
    return text += pattern.substr(end);
}
