#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/values/TimeSpan.h"

// A date and time of day without a zone, in ticks of 100 ns since the start of year 1. The default value is that
// start; the game reads it as "never". Sums stay within the years 1 to 9999.
class DateTime {
public:
    constexpr DateTime() = default;
    constexpr explicit DateTime(std::int64_t ticks) : _ticks(ticks) {}
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, int millisecond = 0);

    // Reads "2019-05-01 04:00:00" and its shorter and other forms: one digit fields, "T" between date and time, no
    // seconds, a fraction, no time at all, "2019/5/1", "5/1/2019", a time of day with AM or PM. None for anything else.
    static std::optional<DateTime> Parse(std::string_view text);
    std::string ToText() const;                         // "2019-05-01 04:00:00"
    std::string ToText(std::string_view format) const;  // "MM-dd HH:mm"

    static DateTime Now();  // of the device, in its zone
    static DateTime UtcNow();
    static DateTime FromUnixMilliseconds(double milliseconds);
    double UnixMilliseconds() const;  // since 1970, with its fraction

    constexpr std::int64_t Ticks() const { return _ticks; }
    int Year() const;
    int Month() const;  // 1 to 12
    int Day() const;    // 1 to 31
    int Hour() const { return TimeOfDay().Hours(); }
    int Minute() const { return TimeOfDay().Minutes(); }
    int Second() const { return TimeOfDay().Seconds(); }
    int Millisecond() const { return TimeOfDay().Milliseconds(); }
    int DayOfWeek() const;  // 0 is Sunday
    int DayOfYear() const;  // from 1
    DateTime Date() const { return DateTime(_ticks - _ticks % TimeSpan::TICKS_PER_DAY); }
    TimeSpan TimeOfDay() const { return TimeSpan(_ticks % TimeSpan::TICKS_PER_DAY); }

    DateTime AddYears(int years) const { return AddMonths(years * 12); }
    DateTime AddMonths(int months) const;  // the last day of a shorter month
    DateTime AddDays(double days) const { return *this + TimeSpan::FromDays(days); }
    DateTime AddHours(double hours) const { return *this + TimeSpan::FromHours(hours); }
    DateTime AddMinutes(double minutes) const { return *this + TimeSpan::FromMinutes(minutes); }
    DateTime AddSeconds(double seconds) const { return *this + TimeSpan::FromSeconds(seconds); }
    DateTime AddTicks(std::int64_t ticks) const { return *this + TimeSpan(ticks); }

    DateTime operator+(TimeSpan span) const;
    DateTime operator-(TimeSpan span) const { return *this + -span; }
    TimeSpan operator-(DateTime other) const { return TimeSpan(_ticks - other._ticks); }
    constexpr auto operator<=>(const DateTime&) const = default;

private:
    std::int64_t _ticks = 0;
};
