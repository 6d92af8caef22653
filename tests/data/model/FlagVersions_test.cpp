/*
 * Checks how a flag that two devices changed is merged from three texts: the one both knew before,
 * the one here and the one there. An optional fourth value settles conflicts between the two and
 * favours the text here unless it is false. The last test does the same for daily counters, whose
 * form belongs to the flag's key.
 */
#include "data/model/FlagVersions.h"

#include "Headless.h"
#include "data/OnceADay.h"
#include "engine/values/Text.h"

namespace {

TEST(FlagVersions, TellWhatWasWonInARoundThatIsOverOnTheOtherDevice) {
    // The texts are a round and its points. Once one side is in round 8, the other's gain in round
    // 7 is left behind: 15 - 10 = 5, whichever side it is on. Within one round, or without rounds,
    // the answer is 0 and 0.
    const std::tuple<FlagVersions, int, int> cases[] = {
        {{"7_10", "7_15", "8_5"}, 7, 5}, {{"7_10", "8_5", "7_15"}, 7, 5}, {{"", "7_5", "8_0"}, 7, 5},
        {{"7_10", "7_10", "8_5"}, 7, 0}, {{"7_1", "7_2", "7_3"}, 0, 0},   {{"", "2", "3"}, 0, 0},
    };
    for (const auto& [flag, round, points] : cases) {
        const auto late = flag.LeftBehind(ETogether::POINTS);
        EXPECT_EQ(std::pair(late.round, late.points), std::pair(round, points)) << flag.here << " " << flag.there;
    }
}

TEST(FlagVersions, ComeTogetherByTheirKind) {
    using enum ETogether;
    // Points add up both changes: 30 + 15 - 30 = 15. The third case would reach 30 - 30 - 20 = -20
    // and is held at 0, but -4 stands where a device was below zero already. A later round
    // replaces the earlier one. Lists drop what either side removed and keep what either added,
    // with the additions from there first.
    const std::tuple<ETogether, FlagVersions, const char*> cases[] = {
        {LATER, {"a", "b", "a"}, "b"},  // changed on one device only, whatever its clock says
        {LATER, {"a", "b", "a", false}, "b"},
        {LATER, {"a", "b", "c"}, "b"},
        {LATER, {"a", "b", "c", false}, "c"},
        {POINTS, {"7_30", "7_45", "7_0"}, "7_15"},
        {POINTS, {"7_30", "7_40", "7_40"}, "7_50"},
        {POINTS, {"7_30", "7_0", "7_10"}, "7_0"},
        {POINTS, {"7_3", "7_-1", "7_0"}, "7_-4"},
        {POINTS, {"9_30", "10_5", "9_40"}, "10_5"},
        {POINTS, {"", "2", "3"}, "5"},
        {LIST, {"a,b", "b,c", "a,b,d"}, "b,d,c"},
        {BAR_LIST, {"x=1:0:5,3:3001:1", "", "x=1:0:5,3:3001:1|y=1:0:5"}, "y=1:0:5"},
    };
    for (const auto& [how, flag, together] : cases)
        EXPECT_EQ(flag.Together("FLAG", how), together) << flag.before << " " << flag.here << " " << flag.there;
    // Taken twice means that both sides spent the same thing. A device that has moved on to round
    // 8 counts as having taken the points of round 7, and for lists the same entry must be gone on
    // both sides.
    EXPECT_TRUE((FlagVersions{"7_30", "7_0", "7_0"}.IsTakenTwice(POINTS)));
    EXPECT_FALSE((FlagVersions{"7_30", "7_0", "7_30"}.IsTakenTwice(POINTS)));
    EXPECT_TRUE((FlagVersions{"7_30", "7_0", "8_0"}.IsTakenTwice(POINTS)));
    EXPECT_FALSE((FlagVersions{"7_-3", "7_1", "7_-3"}.IsTakenTwice(POINTS)));
    EXPECT_TRUE((FlagVersions{"a|b", "b", "b|c"}.IsTakenTwice(BAR_LIST)));
    EXPECT_FALSE((FlagVersions{"a|b", "b", "a"}.IsTakenTwice(BAR_LIST)));
}

// On the 2nd of January the tablet has had two, and the phone one more than both knew of.
TEST_F(Headless, TheTimesOfOneDayAddUpAndTheLaterDayHolds) {
    using enum OnceADay::EForm;
    static constexpr auto CLOCK = [] { return DateTime(2027, 1, 2, 12); };
    // Together gets only a key, so these objects have to exist before it is asked, for they tie
    // each key to its form.
    const OnceADay shares("SHARES", CLOCK, COUNTED), hearts("HEARTS", CLOCK, DAY_OF_YEAR), gift("GIFT", CLOCK);
    const auto day = [](const char* date, int count) {
        return Text::Format(R"({{"date":"2027-01-0{0}:00","count":"{1}"}})", date, count);
    };
    // Counts of the same day add up: 1 before, 2 here and 3 there make 1 + 1 + 2 = 4. If the text
    // before is from yesterday, both count from 0. Of different days the later holds, and on day 2
    // of the year, day 1 is later than day 365.
    const std::tuple<const OnceADay&, FlagVersions, std::string> cases[] = {
        {shares, {day("2 09:00", 1), day("2 10:00", 2), day("2 11:00", 3)}, day("2 11:00", 4)},
        {shares, {day("1 09:00", 3), day("2 10:00", 1), day("2 09:00", 1)}, day("2 10:00", 2)},
        {shares, {day("1 09:00", 1), day("1 10:00", 2), day("2 09:00", 1)}, day("2 09:00", 1)},
        {hearts, {"2,1", "2,2", "2,3"}, "2,4"},
        {hearts, {"364,1", "365,2", "1,1"}, "1,1"},
        {gift, {"", "2027-01-02 09:00:00", "2027-01-01 11:00:00|3"}, "2027-01-02 09:00:00"},
        {gift, {"2027-01-01 09:00:00", "", "2027-01-01 11:00:00|3"}, "2027-01-01 11:00:00|3"},
    };
    for (const auto& [one, flag, together] : cases) EXPECT_EQ(flag.Together(one.Key(), ETogether::DAY), together);
    // No object above has this key, and still the later date wins, with its ending kept.
    EXPECT_EQ((FlagVersions{"", "2027-01-02 09:00:00_a", "2027-01-01 09:00:00_b"}.Together("GONE", ETogether::DAY)),
              "2027-01-02 09:00:00_a");
}

}  // namespace
