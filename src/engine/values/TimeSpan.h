/*
 * Keeps a signed 64-bit count of ticks and converts it to and from other units. The constants
 * build on each other, from the millisecond up to the day, and every conversion goes through them.
 * The Total functions give the whole span as a fraction of one unit, while the shorter names give
 * one digit group of it.
 */
#pragma once

#include <compare>
#include <cstdint>

// A length of time in ticks of 100 ns; negative for the past. Sums that don't fit stay at the longest span.
class TimeSpan {
public:
    static constexpr std::int64_t TICKS_PER_MILLISECOND = 10'000;
    static constexpr std::int64_t TICKS_PER_SECOND = 1000 * TICKS_PER_MILLISECOND;
    static constexpr std::int64_t TICKS_PER_MINUTE = 60 * TICKS_PER_SECOND;
    static constexpr std::int64_t TICKS_PER_HOUR = 60 * TICKS_PER_MINUTE;
    static constexpr std::int64_t TICKS_PER_DAY = 24 * TICKS_PER_HOUR;

    constexpr TimeSpan() = default;
    constexpr explicit TimeSpan(std::int64_t ticks) : _ticks(ticks) {}
    // The constants are 64 bits wide, so the products are too. Parts may go past 59: (0, 90, 0) is
    // the same span as (1, 30, 0).
    constexpr TimeSpan(int hours, int minutes, int seconds)
        : _ticks(hours * TICKS_PER_HOUR + minutes * TICKS_PER_MINUTE + seconds * TICKS_PER_SECOND) {}
    static TimeSpan FromDays(double days);
    static TimeSpan FromHours(double hours);
    static TimeSpan FromMinutes(double minutes);
    static TimeSpan FromSeconds(double seconds);
    static TimeSpan FromMilliseconds(double milliseconds);

    constexpr std::int64_t Ticks() const { return _ticks; }

    // The whole span in one unit.
    constexpr double TotalDays() const { return static_cast<double>(_ticks) / TICKS_PER_DAY; }
    constexpr double TotalHours() const { return static_cast<double>(_ticks) / TICKS_PER_HOUR; }
    constexpr double TotalMinutes() const { return static_cast<double>(_ticks) / TICKS_PER_MINUTE; }
    constexpr double TotalSeconds() const { return static_cast<double>(_ticks) / TICKS_PER_SECOND; }
    constexpr double TotalMilliseconds() const { return static_cast<double>(_ticks) / TICKS_PER_MILLISECOND; }

    // Its parts, as a clock shows them: 90 minutes are 1 hour and 30 minutes.
    constexpr int Days() const { return static_cast<int>(_ticks / TICKS_PER_DAY); }
    // Division cuts toward zero and the remainder keeps the sign, so minus 90 minutes gives -1
    // here and -30 from Minutes().
    constexpr int Hours() const { return static_cast<int>(_ticks / TICKS_PER_HOUR % 24); }
    constexpr int Minutes() const { return static_cast<int>(_ticks / TICKS_PER_MINUTE % 60); }
    constexpr int Seconds() const { return static_cast<int>(_ticks / TICKS_PER_SECOND % 60); }
    constexpr int Milliseconds() const { return static_cast<int>(_ticks / TICKS_PER_MILLISECOND % 1000); }

    TimeSpan operator+(TimeSpan other) const;
    TimeSpan operator-(TimeSpan other) const;
    // INT64_MIN has no positive counterpart in 64 bits, so it becomes INT64_MAX, one tick short.
    constexpr TimeSpan operator-() const { return TimeSpan(_ticks == INT64_MIN ? INT64_MAX : -_ticks); }
    // Compares the ticks and brings == with it, so a span is negative when it is less than
    // TimeSpan().
    constexpr auto operator<=>(const TimeSpan&) const = default;

private:
    std::int64_t _ticks = 0;
};
