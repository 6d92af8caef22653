/*
 * Turns a remaining time into text for players and keeps labels counting down. From a day on the
 * text is in words, below that it is mostly a clock made by TimeManager. The two routines ask
 * their function for the time anew each second instead of subtracting, so they follow a clock that
 * jumps.
 */
#include "data/TimeLeft.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "data/TimeManager.h"
#include "engine/interface/Label.h"
#include "engine/values/Numbers.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"

using ProjectExtensions::Locale;

static std::string Clock(TimeSpan left) { return TimeManager::GetTimeString(TimeLeft::WholeSeconds(left)); }

// Smaller units are dropped, not rounded: 2 days and 40 minutes give "2d". A time that is over has
// no days and ends as "00:00:00".
std::string TimeLeft::Of(TimeSpan left) {
    if (left.Days() < 1) return Clock(left);
    const std::string days = Text::From(left.Days()) + Locale("TIME_DAY");
    return left.Hours() < 1 ? days : days + " " + Text::From(left.Hours()) + Locale("TIME_HOUR2");
}

std::string TimeLeft::OnBanner(TimeSpan left) { return left.Days() < 1 ? Clock(left) : InOneUnit(left); }

std::string TimeLeft::InOneUnit(TimeSpan left) {
    // The fallback also takes a time that is over, where the max makes -5 seconds "0s left".
    std::pair<int, const char*> largest = {std::max(left.Seconds(), 0), "TIME_SEC"};
    if (left.Days() >= 1) largest = {left.Days(), "TIME_DAY"};
    else if (left.Hours() >= 1) largest = {left.Hours(), "TIME_HOUR2"};
    else if (left.Minutes() >= 1) largest = {left.Minutes(), "TIME_MIN"};
    return Text::Format("{0}{1} {2}", largest.first, Locale(largest.second), Locale("TIME_LEFT"));
}

std::string TimeLeft::Within(std::string_view textKey, TimeSpan left) {
    return Text::Replace(Locale(textKey), "[remain_time]", Of(left));
}

// Half a second past the end gives -1. Cutting off the fraction would give 0, as if it were just
// ending.
int TimeLeft::WholeSeconds(TimeSpan left) { return Numbers::ToInt(std::floor(left.TotalSeconds())); }

// Parameters are taken by value, since the coroutine runs on after the caller's own are gone. What
// left captures must live as long.
Routine TimeLeft::Co_CountDown(Ref<Label> label, std::string textKey, std::function<TimeSpan()> left) {
    // Whoever sees a second left sees the clock reach zero.
    for (TimeSpan shown = left(); shown.TotalSeconds() >= 1;) {
        // The loop tests what was shown last. From 1.5 seconds it shows one second, then zero,
        // waits once more and ends. If less than a second is left at the start, the label isn't
        // touched.
        shown = left();
        label->SetText(Within(textKey, shown));
        co_await Seconds(1);
    }
}

Routine TimeLeft::Co_Tick(Ref<Label> label, std::function<TimeSpan()> left) {
    for (TimeSpan shown = left(); shown > TimeSpan(); shown = left()) {
        label->SetText(TimeManager::GetRemainTimeString(shown));
        co_await Seconds(1);
    }
    // Reached also when no time was left at the start, so the label is set in any case.
    label->SetText(TimeManager::GetRemainTimeString({}));
}
