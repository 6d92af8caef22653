/*
 * Converts, rounds and adds numbers so that a result out of range ends at a limit instead of being
 * undefined.
 */
#include "engine/values/Numbers.h"

#include <algorithm>
#include <cmath>
#include <limits>

int Numbers::ToInt(double value) {
    // std::clamp would let NaN through, and casting that is undefined.
    if (std::isnan(value)) return 0;
    return static_cast<int>(std::clamp(value, -2147483648.0, 2147483647.0));
}

std::int64_t Numbers::ToLong(double value) {
    if (std::isnan(value)) return 0;
    // The largest int64 has no exact double, so the test uses 2^63, the first value that doesn't
    // fit.
    if (value >= 0x1p63) return std::numeric_limits<std::int64_t>::max();
    if (value <= -0x1p63) return std::numeric_limits<std::int64_t>::min();
    return static_cast<std::int64_t>(value);
}

// Not nearbyint: a library may have changed the rounding mode.
double Numbers::Round(double value) {
    const double whole = std::floor(value);
    const double rest = value - whole;
    if (rest < 0.5) return whole;
    if (rest > 0.5) return whole + 1;
    // For -2.5 whole is -3, which is odd, so the result is -2.
    return std::fmod(whole, 2) == 0 ? whole : whole + 1;
}

double Numbers::Round(double value, int decimals) {
    const double scale = std::pow(10.0, decimals);
    const double rounded = Round(value * scale) / scale;
    // Scaling a huge value can overflow; it then comes back unrounded.
    return std::isfinite(rounded) ? rounded : value;
}

int Numbers::RoundToInt(double value) { return ToInt(Round(value)); }

std::int64_t Numbers::Add(std::int64_t a, std::int64_t b) {
    std::int64_t sum;
    if (!__builtin_add_overflow(a, b, &sum)) return sum;
    // Only numbers of the same sign overflow, so one sign tells the direction.
    return a > 0 ? std::numeric_limits<std::int64_t>::max() : std::numeric_limits<std::int64_t>::min();
}
