#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "data/Clocks.h"

class Fields;
class Json;

namespace ServerStatics {

// One run of a live event: between two dates, on some days of the week, for some hours of the day, and for the players
// for whom its condition holds.
struct PermanentEvent {
    static constexpr const char *trueStr = "true", *noneStr = "NONE";

    int id = 0;
    std::string event_name;
    int enabled = 0;      // 1, or it is off
    int event_id = 0;     // the kind of event, a PermanentEventExtension::EEventId
    int subevent_id = 0;  // which of the event's runs this is
    std::string market, min_version, max_version;
    std::string week_days;  // "0,6" is Sunday and Saturday
    std::string inc_country, dec_country;
    int timer_type = 0;          // 0: its times are in the player's time zone
    std::string checker;         // the condition
    std::string lua_script;      // names of stories; each event knows which is for what
    std::string local_push_key;  // the push_key of each of its notifications
    int use_local_push = 0;

    RoundTime start_date, end_date;  // both included

    bool CheckEnabled() const;  // for this client and its player, whatever the time
    const char* Nonsense() const;

    // Whether it is open now, and whether it may be shown. The offset keeps it so many hours beyond end_date, for
    // collecting rewards.
    bool IsEnabled(int endHourOffset = 0) const;
    bool IsUIEnabled(int endHourOffset = 0) const;
    bool isExpired(int endHourOffset = 0) const;  // also before start_date
    bool isExpired_uiOut() const { return isExpired(0); }
    TimeSpan GetLeftTime() const { return end_date - serverTimeLocalOrGmt(); }
    std::string condition_val() const { return std::to_string(subevent_id); }

    // The event's own clock, and today's hours by it.
    RoundTime serverTimeLocalOrGmt() const;
    RoundTime ByItsClock(ServerTime time) const;
    ServerTime InUtc(RoundTime time) const;
    bool IsLocalTimeBase() const { return timer_type == 0; }
    RoundTime start() const { return ConvertToCurrentTime(serverTimeLocalOrGmt(), _start, _end).start; }
    RoundTime end() const { return ConvertToCurrentTime(serverTimeLocalOrGmt(), _start, _end).end; }
    RoundTime ui_out() const { return ConvertToCurrentTime(serverTimeLocalOrGmt(), _start, _ui_out).end; }
    RoundTime nextDayStart() const;

    // The moments after now and up to the last one at which it opens or closes, in their order.
    struct Edge {
        RoundTime time;
        bool isOpening;
    };
    std::vector<Edge> EdgesUntil(RoundTime last) const;

    // Two times of day on the day of now. Hours across midnight are those that began yesterday until noon, and from
    // then on those that end tomorrow. Equal times are a whole day.
    struct Hours {
        RoundTime start, end;
    };
    static Hours ConvertToCurrentTime(RoundTime now, std::string_view from, std::string_view until);

    // The parts of IsEnabled.
    bool CheckEnabled(std::string_view from, std::string_view until, int endHourOffset) const;
    bool CheckWeek() const;
    bool CheckEnabledDate(int endHourOffset) const;
    bool CheckTime(RoundTime time, std::string_view from, std::string_view until) const;
    static bool CheckTime(RoundTime time, RoundTime from, RoundTime until) { return from <= time && time <= until; }
    static bool CheckLuaParam(std::string_view condition);  // "true", "NONE", or as ScriptQuery::Holds takes it

    int GetKey() const { return id; }
    void Describe(Fields& field);
    void DecodeFromCustomData(const Json& json);

private:
    bool IsOpenAt(RoundTime time, std::string_view until) const;

    std::string _start, _end, _ui_out;  // times of day
    std::string _start_date, _end_date;
};

// A notification that belongs to the runs of an event.
struct PermanentEventPush {
    static constexpr const char *start_key = "start", *end_key = "end";

    int id = 0;
    std::string push_key;
    int enabled = 0;  // 1, or it is off
    std::string inc_country, dec_country;
    std::string time_offset;                      // "end,-60" is an hour before the event's end_date
    std::string title, message_aos, message_ios;  // text keys

    bool CheckEnabled() const;
    RoundTime GetPushTime(const PermanentEvent& event) const;  // RoundTime() for never

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
