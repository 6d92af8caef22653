/*
 * Supplies the server's and the device's time, converts dates to and from Unix milliseconds, and
 * formats spans of time. The server's time comes from ServerModel, and the device's from the
 * system's UTC clock.
 */
#include "data/TimeManager.h"

#include <algorithm>
#include <cmath>

#include "data/TimeLeft.h"
#include "data/model/ServerModel.h"
#include "data/statics/LocaleUrl.h"
#include "engine/values/Text.h"

DateTime TimeManager::GetUtcNow() { return ServerModel::Instance().serverTime(); }
double TimeManager::GetUnixTimeStampServerNow() { return GetUnixTimeStamp(GetUtcNow()); }
double TimeManager::GetUnixTimeStampNow() { return GetUnixTimeStamp(DateTime::UtcNow()); }

double TimeManager::GetUnixTimeStamp(DateTime date) { return std::floor(date.UnixMilliseconds()); }
double TimeManager::ConvertToUnixTime(DateTime date) { return date.UnixMilliseconds(); }

// Seconds are scaled up first, so 1.5 seconds become 1500 milliseconds.
DateTime TimeManager::GetTimeFromUnixTimeStamp(double unixTimeStamp, bool isMilliSeconds) {
    return DateTime::FromUnixMilliseconds(isMilliSeconds ? unixTimeStamp : unixTimeStamp * 1000);
}

// Hours don't wrap at a day: 97509 seconds are 27 hours, 5 minutes and 9 seconds, "27:05:09".
std::string TimeManager::GetTimeString(int totalSeconds) {
    const int seconds = std::max(totalSeconds, 0);
    return Text::Format("{0:00}:{1:00}:{2:00}", seconds / 3600, seconds % 3600 / 60, seconds % 60);
}

static std::string TimePart(const char* key, int count) {
    return Text::Format(ServerStatics::LocaleUrl::GetText(key), count);
}

std::string TimeManager::GetTimeStringV2(TimeSpan time) {
    // Days must be asked first: Hours() is only the part below a day, so 25 hours would otherwise
    // read as one hour.
    if (time.Days() >= 1) return TimeLeft::OnBanner(time);
    if (time.Hours() >= 1) return TimePart("TIME_HOURS", time.Hours()) + " " + TimePart("TIME_MINUTES", time.Minutes());
    return TimePart("TIME_MINUTES", time.Minutes()) + " " + TimePart("TIME_SECONDS", time.Seconds());
}

std::string TimeManager::GetRemainTimeString(TimeSpan time) {
    // Without this a time that is over would put negative parts into the clock.
    if (time.Ticks() <= 0) return "00:00:00";
    if (time.Days() > 0)
        return Text::Format(ServerStatics::LocaleUrl::GetText("REMAIN_TIME_FORMAT"), time.Days(), time.Hours());
    return Text::Format("{0:00}:{1:00}:{2:00}", time.Hours(), time.Minutes(), time.Seconds());
}
