#include "engine/DrivenDate.h"

#include <atomic>

static std::atomic<std::int64_t> drivenTicks = 0;  // 0: not driven
static std::atomic<std::int64_t> movedTicks = 0;

DateTime DrivenDate::UsualStart() { return DateTime(2026, 1, 5, 12); }

void DrivenDate::Start(DateTime utc) { drivenTicks = utc.Ticks(); }

void DrivenDate::Advance(TimeSpan span) {
    if (const auto now = Now()) Start(*now + span);
}

void DrivenDate::Stop() { drivenTicks = 0; }

std::optional<DateTime> DrivenDate::Now() {
    const std::int64_t ticks = drivenTicks;
    return ticks ? std::optional(DateTime(ticks)) : std::nullopt;
}

void DrivenDate::MoveMachineTo(DateTime utc) { movedTicks += (utc - DateTime::UtcNow()).Ticks(); }

TimeSpan DrivenDate::MachineIsMovedBy() { return TimeSpan(movedTicks); }
