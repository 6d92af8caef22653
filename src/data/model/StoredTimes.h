#pragma once

#include "engine/values/DateTime.h"

// The times that the game keeps and compares with the present. The clock may have been ahead when one was noted, and
// set right since. What lies further ahead than it can have been set counts as set just now, and is written back so:
// else the day's gifts, endless hearts and the like would wait for that day.
//
// Whoever keeps a time that something waits for enters it in StoredTimes.cpp. The local server does the same for its
// records.
namespace StoredTimes {

void Correct();  // at each arrival on the map, and when the clock has changed

// For what only this device keeps, such as the age of a cache: whether so much time has passed since, or the clock was
// set back meanwhile.
bool HasPassedOrLiesAhead(TimeSpan length, DateTime since, DateTime now);

}  // namespace StoredTimes
