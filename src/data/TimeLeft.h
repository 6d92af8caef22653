#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/objects/Routine.h"
#include "engine/values/TimeSpan.h"

class Label;

// The time that is left to a round, an offer or a ranking, as players read it: in days, and on the last day as a clock.
namespace TimeLeft {

std::string Of(TimeSpan left);                                // "2d 5h", "2d", "05:09:00"
std::string OnBanner(TimeSpan left);                          // "2d left", "05:09:00"
std::string InOneUnit(TimeSpan left);                         // "2d left", "5h left", "9m left", "0s left"
std::string Within(std::string_view textKey, TimeSpan left);  // the player's text, with Of for its "[remain_time]"

int WholeSeconds(TimeSpan left);  // rounded down, so that a time that is over is below 0; at most INT_MAX

// Keeps a label up to date, and ends when less than a second is left. It looks every second, also days before: the
// computer may sleep until the last one. A popup's timer awaits one for each phase:
//
//   co_await TimeLeft::Co_CountDown(TXT_remainTime, "POPUP_PUNCH_REMAIN_TIME_1", [this] { return LeftToPlay(); });
//   ChangePhase(EPhase::REWARD);
Routine Co_CountDown(Ref<Label> label, std::string textKey, std::function<TimeSpan()> left);
// The same without a text around it, every second, down to "00:00:00".
Routine Co_Tick(Ref<Label> label, std::function<TimeSpan()> left);

}  // namespace TimeLeft
