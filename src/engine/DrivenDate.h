#pragma once

#include <optional>

#include "engine/values/DateTime.h"

// The date under a driven clock. From Start on, DateTime::UtcNow moves only with driven frames and with Advance, for
// the game and the local server alike. Any thread may read it, and Engine::Reset leaves it alone.
namespace DrivenDate {

DateTime UsualStart();  // a Monday at noon, UTC

void Start(DateTime utc);
void Advance(TimeSpan span);    // does nothing while the date is the machine's
void Stop();                    // back to the machine's date
std::optional<DateTime> Now();  // none while the date is the machine's

// Without a driven clock: the machine's date goes on from that moment.
void MoveMachineTo(DateTime utc);
TimeSpan MachineIsMovedBy();

}  // namespace DrivenDate
