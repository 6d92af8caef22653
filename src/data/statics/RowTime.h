#pragma once

#include <string_view>

#include "engine/values/DateTime.h"

// The dates and times in the rows of tables. Nothing here throws, whatever the server wrote.
namespace RowTime {

bool IsDate(std::string_view text);
bool IsDateOrEmpty(std::string_view text);

// Both ends are included. A window with an end that is no date holds nothing.
bool IsWithin(DateTime now, std::string_view start, std::string_view end);

TimeSpan TimeOfDay(std::string_view text);                    // "21:30:00"; a part that is missing or no number is 0
bool HoldsWeekday(std::string_view weekdays, DateTime date);  // "0,6" is Sunday and Saturday

}  // namespace RowTime
