// Events that give a timed item, such as unlimited hearts, for as long as their daily window is open.

#include <algorithm>

#include "engine/values/Text.h"
#include "localserver/Call.h"
#include "localserver/Feature.h"
#include "localserver/Inventory.h"
#include "localserver/Tables.h"

namespace Local {

namespace {

constexpr int LARGEST_ZONE_OFFSET = 24;  // hours

// The end of the daily window that is open on the event's own clock; none while the event is closed.
std::optional<DateTime> EndOfOpenWindow(const Json& event, DateTime clock) {
    if (clock < DateOf(event["start_date"]) || clock > DateOf(event["end_date"])) return std::nullopt;
    if (!Text::Contains(event["week_days"].View(), std::to_string(clock.DayOfWeek()))) return std::nullopt;

    const auto todayAt = [&](const char* time) {
        return DateTime::Parse(clock.ToText("yyyy-MM-dd ") + event[time].AsText()).value_or(DateTime());
    };
    DateTime start = todayAt("start"), end = todayAt("end");
    if (start == end) return start.AddDays(1);
    if (end < start && clock <= end) start = start.AddDays(-1);
    else if (end < start) end = end.AddDays(1);
    return start <= clock && clock <= end ? std::optional(end) : std::nullopt;
}

Json EventWithId(const Call& call, std::int64_t id) {
    for (const Json event : call.tables.RowsAt("permanent_event", call.now).Items())
        if (event["id"].AsLong() == id) return event;
    return {};
}

void AddByEvent(Call& call) {
    const std::int64_t item = call.Number("item_id"), zone = call.Number("time_zone");
    if (item < 1 || item > INT32_MAX || zone < -LARGEST_ZONE_OFFSET || zone > LARGEST_ZONE_OFFSET)
        throw Refusal{Refusal::BAD_ARGUMENT, "there is no such item or time zone"};

    const Json event = EventWithId(call, call.Number("permanent_event_id"));
    const DateTime clock = event["timer_type"].AsInt() == 0 ? call.now.AddHours(double(zone)) : call.now;
    const auto end = event["enabled"].AsInt() == 1 ? EndOfOpenWindow(event, clock) : std::nullopt;
    if (!end) throw Refusal{Refusal::NOT_ALLOWED, "the event is not open"};

    // The game tells by this mark that it has this window's gift, and takes the zone off whatever the event's clock.
    const auto mark = static_cast<std::int64_t>(end->AddHours(double(-zone)).UnixMilliseconds());
    // It stays with the item that was given, also when another of its kind has come since and taken over its time.
    for (const Json& known : Inventory(call.Caller(), call.tables).RecordsOfKind(int(item)))
        if (known["event_end_at"].AsLong() >= mark) return call.AnswerWith("item_set");

    const std::string key = std::to_string(item);
    Json record = call.Caller().Record("item_set", key);
    const auto left = static_cast<std::int64_t>((*end - clock).TotalMilliseconds());
    const std::int64_t expiry = std::max(record["expire_at"].AsLong(), call.Milliseconds()) + left;
    record.Set("item_id", item).Set("count", 1).Set("expire_at", expiry).Set("event_end_at", mark);
    call.Put("item_set", key, record);
}

const Feature EVENT_ITEMS{{
    {"item/addbyevent", AddByEvent},
}};

}  // namespace

}  // namespace Local
