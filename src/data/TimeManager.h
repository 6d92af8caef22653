#pragma once

#include <string>

#include "engine/values/DateTime.h"

// Times as the game server counts them, and the texts of a time that remains. A date has no zone; those of the server
// are UTC. Unix times are milliseconds since 1970.
namespace TimeManager {

DateTime GetUtcNow();  // of the game server
double GetUnixTimeStampServerNow();
double GetUnixTimeStampNow();  // of the device

double GetUnixTimeStamp(DateTime date);                                        // in whole milliseconds, rounded down
double ConvertToUnixTime(DateTime date);                                       // with its fraction
DateTime GetTimeFromUnixTimeStamp(double unixTimeStamp, bool isMilliSeconds);  // else it counts seconds

std::string GetTimeString(int totalSeconds);     // "27:05:09"; "00:00:00" for a time that is over
std::string GetTimeStringV2(TimeSpan time);      // the two largest units, in the player's language
std::string GetRemainTimeString(TimeSpan time);  // days and hours in the player's language, else "05:09:00"

}  // namespace TimeManager
