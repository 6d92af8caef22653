/*
 * Checks the three ways of writing a time span, and the conversion between dates and unix times.
 * The fixture fills the shared static locale with the English texts and empties it in its
 * destructor, so that later tests don't inherit them.
 */
#include "data/TimeManager.h"

#include "Headless.h"
#include "data/statics/LocaleUrl.h"
#include "engine/files/Resources.h"

namespace {

class RemainingTime : public Headless {
protected:
    RemainingTime() { ServerStatics::LocaleUrl::s_locale = Json::Parse(Resources::Text("statics/en")); }
    ~RemainingTime() override { ServerStatics::LocaleUrl::s_locale = Json(); }
};

TEST_F(RemainingTime, EachFormHasItsLargestUnits) {
    struct Case {
        TimeSpan time;
        const char* clock;
        const char* units;
        const char* remaining;
    };
    for (const Case& c : {
             // Only the form with units lets a negative time through, as "0m -5s"; the others stop
             // at zero. From a day upwards the clock counts on past 24 hours, the units shrink to
             // whole days, and the last form gives days and hours: 100 hours are 4 * 24 + 4, so
             // "4d 4h".
             Case{TimeSpan(0, 0, -5), "00:00:00", "0m -5s", "00:00:00"},
             {TimeSpan(), "00:00:00", "0m 0s", "00:00:00"},
             {TimeSpan(0, 0, 59), "00:00:59", "0m 59s", "00:00:59"},
             {TimeSpan(1, 0, 0), "01:00:00", "1h 0m", "01:00:00"},
             {TimeSpan(23, 59, 59), "23:59:59", "23h 59m", "23:59:59"},
             {TimeSpan(26, 30, 0), "26:30:00", "1d left", "1d 2h"},
             {TimeSpan(100, 0, 0), "100:00:00", "4d left", "4d 4h"},
         }) {
        EXPECT_EQ(TimeManager::GetTimeString(int(c.time.TotalSeconds())), c.clock);
        EXPECT_EQ(TimeManager::GetTimeStringV2(c.time), c.units);
        EXPECT_EQ(TimeManager::GetRemainTimeString(c.time), c.remaining);
    }
}

TEST_F(RemainingTime, UnixTimesAndDatesAreTheSameToTheMillisecond) {
    const DateTime date = TimeManager::GetTimeFromUnixTimeStamp(1600000000123, true);
    EXPECT_EQ(date.ToText("yyyy-MM-dd HH:mm:ss"), "2020-09-13 12:26:40");
    // A millisecond has 10000 ticks, so 9000 ticks are 0.9 of one. The whole stamp cuts them off,
    // while ConvertToUnixTime keeps the fraction and gives about 1600000000123.9.
    EXPECT_EQ(TimeManager::GetUnixTimeStamp(date.AddTicks(9000)), 1600000000123);
    EXPECT_GT(TimeManager::ConvertToUnixTime(date.AddTicks(9000)), 1600000000123.8);
    // With false the number is read as seconds, which gives the same moment without its 123
    // milliseconds.
    EXPECT_EQ(TimeManager::GetTimeFromUnixTimeStamp(1600000000, false), date - TimeSpan::FromMilliseconds(123));
}

}  // namespace
