#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// A number as people see it: its decimal digits. So 0.285 rounds to 0.29, although the float is a little less.
class DecimalNumber {
public:
    explicit DecimalNumber(std::int64_t value);
    explicit DecimalNumber(std::uint64_t value);
    explicit DecimalNumber(float value, int precision = 7);  // finite ones only
    explicit DecimalNumber(double value, int precision = 15);

    void Round(int decimals);  // halves go away from zero
    void RoundToDigits(int count) { Round(count - _point); }

    // With at least so many digits before and after the point, and commas between thousands.
    std::string Fixed(int leastWhole = 1, int leastDecimals = 0, bool grouped = false) const;
    // With an exponent ("1E+15") when it would take more digits than these, or many zeros.
    std::string General(int digits) const;
    // 0 is a digit that is always there, # one that is only there when it counts, a comma groups thousands.
    std::string ByPattern(std::string_view pattern) const;

private:
    template <class Real> void Read(Real value, int precision);
    void TrimZeros();
    std::string Whole() const;
    std::string Fraction() const;

    bool _isNegative = false;
    std::string _digits;  // without zeros at the end
    int _point = 0;       // the number of digits before the decimal point; may lie outside them
};
