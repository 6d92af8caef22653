#pragma once

#include <cstdint>

// Arithmetic with the game's rules, for values that come from tables, players or long sums.
namespace Numbers {

// Cut toward zero. What doesn't fit becomes the nearest number that does, and NaN becomes 0.
int ToInt(double value);
std::int64_t ToLong(double value);

// The nearest whole number; halves go to the even one, so 2.5 gives 2 and 3.5 gives 4.
double Round(double value);
double Round(double value, int decimals);
int RoundToInt(double value);

// A sum that doesn't fit stays at the largest or smallest number.
std::int64_t Add(std::int64_t a, std::int64_t b);

}  // namespace Numbers
