#pragma once

#include <cstdint>

namespace Local {

// In milliseconds, as Call::Milliseconds gives the time.
inline constexpr std::int64_t SECOND = 1000;
inline constexpr std::int64_t MINUTE = 60 * SECOND;
inline constexpr std::int64_t HOUR = 60 * MINUTE;
inline constexpr std::int64_t DAY = 24 * HOUR;

}  // namespace Local
