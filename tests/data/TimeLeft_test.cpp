/*
 * Checks the text for the time left, in its full and its banner form, and the routine that keeps a
 * label up to date with it. The fixture adds a sentence whose [remain_time] the routine fills in.
 * The label's test moves both the remaining time and the game's clock, since the routine asks a
 * function for the one and advances with the other.
 */
#include "data/TimeLeft.h"

#include "Headless.h"
#include "data/statics/LocaleUrl.h"
#include "engine/interface/Label.h"
#include "engine/objects/GameObject.h"

namespace {

class TimesLeft : public Headless {
protected:
    TimesLeft() {
        UseTexts("en");
        ServerStatics::LocaleUrl::s_locale.Set("LEFT_TO_RACE", "The race ends in [remain_time].");
    }
};

TEST_F(TimesLeft, AreDaysUntilTheLastOne) {
    struct Case {
        TimeSpan left;
        const char* text;
        const char* onBanner;
    };
    for (const Case& c : {
             // 53 hours are 2 days and 5 hours. From a day upwards minutes and seconds are
             // dropped, and so are zero hours: 48:59:59 gives "2d". A time already past shows as
             // zero.
             Case{TimeSpan(53, 59, 0), "2d 5h", "2d left"},
             {TimeSpan(48, 59, 59), "2d", "2d left"},
             {TimeSpan(24, 0, 0), "1d", "1d left"},
             {TimeSpan(23, 59, 59), "23:59:59", "23:59:59"},
             {TimeSpan(0, 0, -5), "00:00:00", "00:00:00"},
         }) {
        EXPECT_EQ(TimeLeft::Of(c.left), c.text);
        EXPECT_EQ(TimeLeft::OnBanner(c.left), c.onBanner);
    }
}

TEST_F(TimesLeft, ALabelCountsDownToItsEnd) {
    const auto label = GameObject::Create()->AddComponent<Label>();
    TimeSpan left(24, 0, 30);
    const auto tick = [&](int seconds) {
        left = left - TimeSpan(0, 0, seconds);
        // The extra tenth of a second lets the routine take its step before the text is read.
        Wait(seconds + 0.1);
        return label->GetText();
    };
    const RoutineHandle running =
        label->StartRoutine(TimeLeft::Co_CountDown(label, "LEFT_TO_RACE", [&] { return left; }));
    EXPECT_EQ(label->GetText(), "The race ends in 1d.");
    // 24:00:30 less 61 seconds is 23:59:29, so the text goes over from days to a clock.
    EXPECT_EQ(tick(61), "The race ends in 23:59:29.");
    left = TimeSpan(0, 0, 2);
    EXPECT_EQ(tick(1), "The race ends in 00:00:01.");
    EXPECT_EQ(tick(1), "The race ends in 00:00:00.");
    // Zero is still shown by a running routine. It ends during the next tick, which takes the time
    // left to -1 second.
    EXPECT_TRUE(running);
    tick(1);
    EXPECT_FALSE(running);
}

}  // namespace
