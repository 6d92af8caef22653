#pragma once

#include <optional>
#include <string_view>

#include "engine/values/DateTime.h"

// Times that belong to a clock: the server's, which is UTC; the player's, which has their zone; or that of a live
// event's round, which its row decides. Only times of one clock can be compared, and none with a plain DateTime:
// whoever reads one from a record or a text says here by whose clock it was written. Each knows its own "now".
//
//   const ServerTime taken(*DateTime::Parse(record.updated));
//   if (taken.IsToday() || taken.AddHours(8).Left() > TimeSpan()) …
//
// A round hands out its times and their "now" by itself: ServerStatics::PermanentEvent.
template <class Clock> class TimeBy {
public:
    constexpr TimeBy() = default;  // never
    constexpr explicit TimeBy(DateTime time) : _time(time) {}
    static std::optional<TimeBy> Parse(std::string_view text) {
        const auto time = DateTime::Parse(text);
        return time ? std::optional(TimeBy(*time)) : std::nullopt;
    }

    static TimeBy Now() { return TimeBy(Clock::Now()); }
    static TimeBy Today() { return Now().Date(); }
    bool IsToday() const { return Date() == Today(); }
    TimeSpan Left() const { return *this - Now(); }  // below 0 when it has passed

    TimeBy Date() const { return TimeBy(_time.Date()); }  // the beginning of its day
    TimeBy AddDays(double days) const { return TimeBy(_time.AddDays(days)); }
    TimeBy AddHours(double hours) const { return TimeBy(_time.AddHours(hours)); }
    TimeBy AddMinutes(double minutes) const { return TimeBy(_time.AddMinutes(minutes)); }
    TimeBy AddSeconds(double seconds) const { return TimeBy(_time.AddSeconds(seconds)); }
    TimeBy operator+(TimeSpan span) const { return TimeBy(_time + span); }
    TimeBy operator-(TimeSpan span) const { return TimeBy(_time - span); }
    TimeSpan operator-(TimeBy other) const { return _time - other._time; }
    constexpr auto operator<=>(const TimeBy&) const = default;

    // For writing and for showing it. What comes of it belongs to no clock any more.
    constexpr DateTime Plain() const { return _time; }
    std::string ToText() const { return _time.ToText(); }
    std::string ToText(std::string_view format) const { return _time.ToText(format); }

private:
    DateTime _time;
};

struct ServerClock {
    static DateTime Now();
};
struct PlayerClock {
    static DateTime Now();
};
struct RoundClock;  // only a round knows its present

using ServerTime = TimeBy<ServerClock>;
using PlayerTime = TimeBy<PlayerClock>;
using RoundTime = TimeBy<RoundClock>;

PlayerTime InPlayersZone(ServerTime time);
ServerTime InUtc(PlayerTime time);
