/*
 * Checks how dates are read, printed, moved through the calendar and held within years 1 to 9999,
 * and how time spans split into parts and totals. Most results are compared through ToText, whose
 * default form stops at whole seconds. One test moves the clock that UtcNow reads and has to put
 * it back.
 */
#include "engine/values/DateTime.h"

#include <gtest/gtest.h>

#include "engine/DrivenDate.h"

TEST(DateTime, ReadsManyForms) {
    // With slashes and the year last, the month comes first: "5/1/2019" is the first of May. In
    // the twelve-hour form 12:05 AM is five past midnight, so its hour becomes 0.
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"2019-05-01 04:00:00", "2019-05-01 04:00:00"},  {" 2019-5-1 4:0:7 ", "2019-05-01 04:00:07"},
        {"2019-05-01T04:00:00Z", "2019-05-01 04:00:00"}, {"2019-05-01", "2019-05-01 00:00:00"},
        {"2019/5/1 05:00", "2019-05-01 05:00:00"},       {"5/1/2019", "2019-05-01 00:00:00"},
        {"5/1/2019 12:05:00 AM", "2019-05-01 00:05:00"}, {"5/1/2019 1:05 PM", "2019-05-01 13:05:00"},
        {"0001-01-01 00:00:00", "0001-01-01 00:00:00"},  {"2020-02-29", "2020-02-29 00:00:00"},
        {"2019.12.20", "2019-12-20 00:00:00"},
    };
    for (const auto& [text, expected] : cases) {
        const auto date = DateTime::Parse(text);
        ASSERT_TRUE(date) << text;
        EXPECT_EQ(date->ToText(), expected);
    }
    // The digits after the point are a fraction of a second, so .25 means 250 milliseconds, not
    // 25.
    EXPECT_EQ(DateTime::Parse("2019-05-01 04:00:00.25")->Millisecond(), 250);
}

TEST(DateTime, GivesNoneForTheRest) {
    for (const std::string_view text :
         {"", "none", "0000-00-00 00:00:00", "2019-02-29", "2019-13-01", "13/1/2019", "2019-05", "2019-05-01 24:00",
          "2019-05-01 04:60", "2019-05-01 04:00 soon", "2019-05-01 13:00 PM", "5/1/19", "-2019-05-01", "2019-05/01",
          "20190501", "12:00"})
        EXPECT_FALSE(DateTime::Parse(text)) << text;
}

TEST(DateTime, KnowsTheCalendar) {
    const DateTime date(2024, 12, 31, 23, 59, 58, 250);
    EXPECT_EQ(date.DayOfWeek(), 2);
    EXPECT_EQ(date.DayOfYear(), 366);
    // December 31 plus two months would be February 31, so the day is cut to the last one of that
    // month, the 28th in 2025.
    EXPECT_EQ(date.AddMonths(2).ToText(), "2025-02-28 23:59:58");
    EXPECT_EQ(date.AddYears(-1).ToText(), "2023-12-31 23:59:58");
    EXPECT_EQ(date.AddDays(0.5).ToText(), "2025-01-01 11:59:58");
    EXPECT_EQ(date.Date().ToText(), "2024-12-31 00:00:00");
    EXPECT_EQ(date.ToText("yy M/d h:mm tt ss.fff"), "24 12/31 11:59 PM 58.250");
    EXPECT_EQ(DateTime(1970, 1, 1).Ticks(), 621355968000000000);
    EXPECT_EQ(DateTime(2019, 7, 1, 0, 0, 0, 123).UnixMilliseconds(), 1561939200123.0);
    EXPECT_EQ(DateTime::FromUnixMilliseconds(1561939200123.0), DateTime(2019, 7, 1, 0, 0, 0, 123));
}

// Year 1 stands for "never", and the game subtracts from it and compares with it.
TEST(DateTime, StaysWithinItsYears) {
    const DateTime never;
    EXPECT_EQ(never - TimeSpan(9, 0, 0), never);
    EXPECT_EQ(never.AddMonths(-1), never);
    EXPECT_EQ(DateTime(2019, 1, 1).AddYears(100'000).Year(), 9999);
    EXPECT_EQ(DateTime(2019, 1, 1).AddDays(1e300).Year(), 9999);
    // The tolerance of 0 demands exactly this number of whole days.
    EXPECT_NEAR((DateTime(2019, 5, 1) - never).TotalDays(), 737179, 0);
    EXPECT_EQ((never + TimeSpan(1)).AddTicks(-1), never);
}

TEST(DateTime, GoesOnFromAnotherDay) {
    const DateTime now = DateTime::UtcNow();
    DrivenDate::MoveMachineTo(DateTime(2027, 1, 17, 12));
    EXPECT_EQ(DateTime::UtcNow().ToText("yyyy-MM-dd HH:mm"), "2027-01-17 12:00");
    // Without this step later tests in the same process would see 2027. The difference below is
    // then just the running time of this test.
    DrivenDate::MoveMachineTo(now);
    EXPECT_LT(DateTime::UtcNow() - now, TimeSpan::FromSeconds(60));
}

TEST(TimeSpan, HasPartsAndTotals) {
    // 1501.5 minutes are one day (1440), one hour (60), one minute and 30 seconds.
    const TimeSpan span = TimeSpan::FromMinutes(25 * 60 + 1.5);
    EXPECT_EQ(span.Days(), 1);
    EXPECT_EQ(span.Hours(), 1);
    EXPECT_EQ(span.Minutes(), 1);
    EXPECT_EQ(span.Seconds(), 30);
    EXPECT_EQ((TimeSpan() - span).TotalMinutes(), -1501.5);
    // Sums stop at the ends of the 64-bit range instead of wrapping round.
    EXPECT_EQ(TimeSpan(INT64_MAX) + span, TimeSpan(INT64_MAX));
    EXPECT_EQ(TimeSpan(INT64_MIN) - span, TimeSpan(INT64_MIN));
}
