/*
 * Turns amounts of a unit into whole ticks, and adds and subtracts spans through Numbers::Add.
 */
#include "engine/values/TimeSpan.h"

#include "engine/values/Numbers.h"

TimeSpan TimeSpan::FromDays(double days) { return TimeSpan(Numbers::ToLong(days * TICKS_PER_DAY)); }
TimeSpan TimeSpan::FromHours(double hours) { return TimeSpan(Numbers::ToLong(hours * TICKS_PER_HOUR)); }
TimeSpan TimeSpan::FromMinutes(double minutes) { return TimeSpan(Numbers::ToLong(minutes * TICKS_PER_MINUTE)); }
TimeSpan TimeSpan::FromSeconds(double seconds) { return TimeSpan(Numbers::ToLong(seconds * TICKS_PER_SECOND)); }
TimeSpan TimeSpan::FromMilliseconds(double milliseconds) {
    return TimeSpan(Numbers::ToLong(milliseconds * TICKS_PER_MILLISECOND));
}

TimeSpan TimeSpan::operator+(TimeSpan other) const { return TimeSpan(Numbers::Add(_ticks, other._ticks)); }
// Subtraction is addition of the negated span, so it shares the limit of operator+; negating the
// most negative span gives INT64_MAX instead of overflowing.
TimeSpan TimeSpan::operator-(TimeSpan other) const { return *this + -other; }
