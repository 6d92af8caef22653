/*
 * Reads dates, times of day and weekday lists from table text, and turns what can't be parsed into
 * false or 0.
 */
#include "data/statics/RowTime.h"

#include "engine/values/Text.h"

bool RowTime::IsDate(std::string_view text) { return DateTime::Parse(text).has_value(); }
bool RowTime::IsDateOrEmpty(std::string_view text) { return text.empty() || IsDate(text); }

bool RowTime::IsWithin(DateTime now, std::string_view start, std::string_view end) {
    const auto first = DateTime::Parse(start), last = DateTime::Parse(end);
    return first && last && *first <= now && now <= *last;
}

TimeSpan RowTime::TimeOfDay(std::string_view text) {
    auto parts = Text::Split(text, ':');
    // Exactly three parts make the indexes below valid: "21:30" gets an empty third part, which
    // counts as 0 seconds, and a fourth would be dropped.
    parts.resize(3);
    const auto part = [&](int index) { return Text::ParseInt(parts[index]).value_or(0); };
    return TimeSpan::FromHours(part(0)) + TimeSpan::FromMinutes(part(1)) + TimeSpan::FromSeconds(part(2));
}

bool RowTime::HoldsWeekday(std::string_view weekdays, DateTime date) {
    // An empty entry is read as 0 below, which is Sunday, so an empty list has to be refused
    // beforehand.
    if (weekdays.empty()) return false;
    for (const std::string& day : Text::Split(weekdays, ','))
        if (Text::ParseInt(day).value_or(0) == date.DayOfWeek()) return true;
    return false;
}
