/*
 * Turns ticks into calendar dates and back, with std::chrono for the calendar and integer division
 * for the time of day. The constructor and AddMonths both go through WithinMonth, which works on a
 * count of months since year 1, and then add the time of day as a span. Sums are clamped in
 * operator+, so their results stay within the years the calendar functions expect. Parsing is left
 * to DateReader, which checks the fields before it hands them to the constructor. Now and UtcNow
 * follow DrivenDate where it gives a date.
 */
#include "engine/values/DateTime.h"

#include <algorithm>
#include <charconv>
#include <chrono>
#include <cmath>
#include <ctime>

#include "engine/DrivenDate.h"
#include "engine/values/Numbers.h"
#include "engine/values/Text.h"

static constexpr std::int64_t LAST_TICK = 3'155'378'975'999'999'999;  // of year 9999
static constexpr std::int64_t START_OF_1970 = 621'355'968'000'000'000;

using CalendarDays = std::chrono::sys_days;
static constexpr CalendarDays FIRST_DAY = std::chrono::year(1) / 1 / 1;

static std::chrono::year_month_day Calendar(std::int64_t ticks) {
    return FIRST_DAY + std::chrono::days(ticks / TimeSpan::TICKS_PER_DAY);
}

static std::int64_t TicksOf(std::chrono::year_month_day date) {
    return (CalendarDays(date) - FIRST_DAY).count() * TimeSpan::TICKS_PER_DAY;
}

// A day that the month doesn't have becomes its last one.
static DateTime WithinMonth(std::int64_t monthsSinceYear1, int day) {
    // January of year 1 is month 0 and December 9999 is 119987; a count outside ends at the nearer
    // limit.
    if (monthsSinceYear1 < 0) return DateTime();
    if (monthsSinceYear1 >= 9999 * 12) return DateTime(LAST_TICK);
    const auto month = std::chrono::year(1) / 1 + std::chrono::months(monthsSinceYear1);
    const auto first = TicksOf(month / 1), next = TicksOf((month + std::chrono::months(1)) / 1);
    const std::int64_t days = (next - first) / TimeSpan::TICKS_PER_DAY;
    // 31 January plus a month asks for day 31 of February: in 2019 that is clamped to 28, and 27
    // days are added to the first.
    return DateTime(first + (std::clamp<std::int64_t>(day, 1, days) - 1) * TimeSpan::TICKS_PER_DAY);
}

// Months carry over into years, as month 13 of 2019 is January 2020, while a day too large is cut
// to the month's end.
DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, int millisecond)
    : DateTime(WithinMonth((year - 1) * std::int64_t(12) + month - 1, day) + TimeSpan(hour, minute, second) +
               TimeSpan(millisecond * TimeSpan::TICKS_PER_MILLISECOND)) {}

// The device's clock gives only the zone offset here; the time comes from UtcNow, so a driven date
// counts in this one too.
DateTime DateTime::Now() {
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    return UtcNow() + TimeSpan(local.tm_gmtoff * TimeSpan::TICKS_PER_SECOND);
}

DateTime DateTime::UtcNow() {
    if (const auto driven = DrivenDate::Now()) return *driven;
    const auto since1970 = std::chrono::system_clock::now().time_since_epoch();
    return DateTime(START_OF_1970 + std::chrono::nanoseconds(since1970).count() / 100) + DrivenDate::MachineIsMovedBy();
}

DateTime DateTime::FromUnixMilliseconds(double milliseconds) {
    return DateTime(START_OF_1970) + TimeSpan::FromMilliseconds(milliseconds);
}

double DateTime::UnixMilliseconds() const { return TimeSpan(_ticks - START_OF_1970).TotalMilliseconds(); }

int DateTime::Year() const { return static_cast<int>(Calendar(_ticks).year()); }
int DateTime::Month() const { return static_cast<int>(static_cast<unsigned>(Calendar(_ticks).month())); }
int DateTime::Day() const { return static_cast<int>(static_cast<unsigned>(Calendar(_ticks).day())); }
// Day 0, the first of year 1, is a Monday, so 1 is added to make Sunday 0.
int DateTime::DayOfWeek() const { return static_cast<int>((_ticks / TimeSpan::TICKS_PER_DAY + 1) % 7); }
int DateTime::DayOfYear() const { return (Date() - DateTime(Year(), 1, 1)).Days() + 1; }

DateTime DateTime::AddMonths(int months) const {
    return WithinMonth((Year() - 1) * std::int64_t(12) + Month() - 1 + months, Day()) + TimeOfDay();
}

DateTime DateTime::operator+(TimeSpan span) const {
    return DateTime(std::clamp<std::int64_t>(Numbers::Add(_ticks, span.Ticks()), 0, LAST_TICK));
}

std::string DateTime::ToText() const { return ToText("yyyy-MM-dd HH:mm:ss"); }

// Works on runs of one letter: in "yyyy-MM" the run "MM" has width 2. There is no quoting, so a
// format letter inside other words is replaced too.
std::string DateTime::ToText(std::string_view format) const {
    std::string text;
    for (std::size_t at = 0; at < format.size();) {
        const char letter = format[at];
        const std::size_t end = std::min(format.find_first_not_of(letter, at), format.size());
        const int width = static_cast<int>(end - at);
        const auto number = [&](int value) {
            // The width pads with zeros but does not cut: 12 in a run of one stays "12".
            const std::string digits = Text::From(value);
            text.append(std::max(0, width - static_cast<int>(digits.size())), '0') += digits;
        };
        switch (letter) {
            case 'y': number(width <= 2 ? Year() % 100 : Year()); break;
            case 'M': number(Month()); break;
            case 'd': number(Day()); break;
            case 'H': number(Hour()); break;
            // Hour 0 gives 12, and 13 gives 1.
            case 'h': number((Hour() + 11) % 12 + 1); break;
            case 'm': number(Minute()); break;
            case 's': number(Second()); break;
            // The digits are cut, not rounded: 1,239,000 ticks as "ff" give "12".
            case 'f': text += Text::Format("{0:D7}", _ticks % TimeSpan::TICKS_PER_SECOND).substr(0, end - at); break;
            case 't': text += std::string_view(Hour() < 12 ? "AM" : "PM").substr(0, width); break;
            default: text += format.substr(at, width);
        }
        at = end;
    }
    return text;
}

namespace {

// Takes a date text apart from left to right.
class DateReader {
public:
    explicit DateReader(std::string_view text) : _left(Text::Trim(text)) {}

    // Each step takes what it has read off the front of _left, and anything left at the end fails
    // the whole text. A closing Z is dropped without a change to the time.
    std::optional<DateTime> Read() {
        if (!Date()) return std::nullopt;
        if (_left.starts_with('T') || _left.starts_with('t')) _left.remove_prefix(1);
        _left = Text::TrimStart(_left);
        if (!_left.empty() && !Time()) return std::nullopt;
        if (_left.starts_with('Z')) _left.remove_prefix(1);
        if (!_left.empty()) return std::nullopt;
        return DateTime(_year, _month, _day, _hour, _minute, _second) + _fraction;
    }

private:
    bool Number(int& value, std::size_t longest) {
        const auto [end, error] = std::from_chars(_left.data(), _left.data() + std::min(_left.size(), longest), value);
        // The check for a minus is needed besides the one of the value, as "-0" reads as 0.
        const bool found = error == std::errc() && value >= 0 && !_left.starts_with('-');
        if (found) _left.remove_prefix(end - _left.data());
        return found;
    }

    bool Take(char wanted) {
        if (!_left.starts_with(wanted)) return false;
        _left.remove_prefix(1);
        return true;
    }

    // Year first, or month first with the year at the end.
    bool Date() {
        int first = 0;
        const std::size_t before = _left.size();
        if (!Number(first, 4) || _left.empty()) return false;
        // Four digits in front are the year; with fewer, as in "5/1/2019", the month comes first.
        const bool yearFirst = before - _left.size() == 4;
        const char separator = _left.front();
        if (separator != '-' && separator != '/' && !(separator == '.' && yearFirst)) return false;
        int second = 0, third = 0;
        if (!Take(separator) || !Number(second, 2)) return false;
        if (!Take(separator) || !Number(third, yearFirst ? 2 : 4)) return false;
        if (!yearFirst && third < 1000) return false;  // which century?
        _year = yearFirst ? first : third;
        _month = yearFirst ? second : first;
        _day = yearFirst ? third : second;
        // The constructor would turn 30 February into the month's last day, so such a date is
        // refused here.
        const auto date = std::chrono::year(_year) / _month / _day;
        return _year >= 1 && date.ok();
    }

    bool Time() {
        if (!Number(_hour, 2) || !Take(':') || !Number(_minute, 2)) return false;
        if (Take(':') && !Number(_second, 2)) return false;
        if (Take('.') && !Fraction()) return false;
        _left = Text::TrimStart(_left);
        const bool afternoon = Text::EqualsIgnoringCase(_left, "PM");
        if (afternoon || Text::EqualsIgnoringCase(_left, "AM")) {
            if (_hour < 1 || _hour > 12) return false;
            // 12 AM becomes 0, 12 PM stays 12 and 1 PM becomes 13.
            _hour = _hour % 12 + (afternoon ? 12 : 0);
            _left = {};
        }
        return _hour < 24 && _minute < 60 && _second < 60;
    }

    bool Fraction() {
        // ".25" is 2 times 1,000,000 plus 5 times 100,000 ticks. After seven digits the unit is 0,
        // so further ones are read but add nothing.
        std::int64_t unit = TimeSpan::TICKS_PER_SECOND / 10, ticks = 0;
        const std::size_t digits = std::min(_left.find_first_not_of("0123456789"), _left.size());
        for (const char digit : _left.substr(0, digits)) {
            ticks += (digit - '0') * unit;
            unit /= 10;
        }
        _left.remove_prefix(digits);
        _fraction = TimeSpan(ticks);
        return digits > 0;
    }

    std::string_view _left;
    int _year = 0, _month = 0, _day = 0, _hour = 0, _minute = 0, _second = 0;
    TimeSpan _fraction;
};

}  // namespace

std::optional<DateTime> DateTime::Parse(std::string_view text) { return DateReader(text).Read(); }
