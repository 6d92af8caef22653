/*
 * Decides when a live event is open, by the event's own clock: the player's zone when timer_type
 * is 0, the server's UTC otherwise. Decoding turns the date strings into start_date and end_date,
 * while the times of day stay text and are laid on a concrete day at each question. IsEnabled and
 * IsUIEnabled join weekday, dates, hours and script condition, and differ only in the closing
 * hour; the enabled flag and the client are a separate question, put to the CheckEnabled without
 * arguments. EdgesUntil looks ahead over dates, weekdays and hours, but not the script.
 */
#include "data/statics/events/PermanentEvent.h"

#include <algorithm>

#include "core/ExtensionMethod.h"
#include "data/model/ScriptQuery.h"
#include "data/model/ServerModel.h"
#include "data/statics/RowFilter.h"
#include "data/statics/RowTime.h"
#include "data/statics/TableReader.h"
#include "engine/values/Text.h"

static const bool readsPermanentEvent = TableReader::Add("permanent_event", &StaticTables::permanent_event);
static const bool readsPermanentEventPush =
    TableReader::Add("permanent_event_push", &StaticTables::permanent_event_push);

namespace ServerStatics {

void PermanentEvent::Describe(Fields& field) {
    FIELDS(field, id, event_name, enabled, event_id, subevent_id, market, min_version, max_version, week_days, _start,
           _end, _ui_out, _start_date, _end_date, inc_country, dec_country, timer_type, checker, lua_script,
           local_push_key, use_local_push);
}

void PermanentEventPush::Describe(Fields& field) {
    FIELDS(field, id, push_key, enabled, inc_country, dec_country, time_offset, title, message_aos, message_ios);
}

void PermanentEvent::DecodeFromCustomData(const Json&) {
    start_date = RoundTime::Parse(_start_date).value_or(RoundTime());
    // Nonsense() looks at both date strings, so an unreadable _start_date resets end_date too.
    end_date = Nonsense() ? RoundTime() : RoundTime::Parse(_end_date).value_or(RoundTime());
}

bool PermanentEvent::CheckEnabled() const { return enabled == 1 && RowFilter::IsForClient(*this) && !Nonsense(); }

const char* PermanentEvent::Nonsense() const {
    return !RowTime::IsDateOrEmpty(_start_date) ? "start_date"
           : !RowTime::IsDateOrEmpty(_end_date) ? "end_date"
                                                : nullptr;
}

bool PermanentEvent::IsEnabled(int endHourOffset) const {
    // The script condition comes last, so it is evaluated only while weekday, dates and hours
    // already hold.
    return CheckEnabled(_start, _end, endHourOffset) && CheckLuaParam(checker);
}

bool PermanentEvent::IsUIEnabled(int endHourOffset) const {
    return CheckEnabled(_start, _ui_out, endHourOffset) && CheckLuaParam(checker);
}

bool PermanentEvent::isExpired(int endHourOffset) const { return !CheckEnabledDate(endHourOffset); }

RoundTime PermanentEvent::serverTimeLocalOrGmt() const { return ByItsClock(ServerTime::Now()); }

RoundTime PermanentEvent::ByItsClock(ServerTime time) const {
    return RoundTime(IsLocalTimeBase() ? InPlayersZone(time).Plain() : time.Plain());
}

ServerTime PermanentEvent::InUtc(RoundTime time) const {
    // The way back from ByItsClock. The :: is needed because this member hides the free function
    // of the same name.
    return IsLocalTimeBase() ? ::InUtc(PlayerTime(time.Plain())) : ServerTime(time.Plain());
}

RoundTime PermanentEvent::nextDayStart() const {
    return ConvertToCurrentTime(serverTimeLocalOrGmt().Date().AddDays(1), _start, _end).start;
}

// Asks about weekday, dates and hours as CheckEnabled does, but for a given time instead of now,
// and without the script condition. Equal texts for opening and closing leave the whole day open.
bool PermanentEvent::IsOpenAt(RoundTime time, std::string_view until) const {
    if (!CheckTime(time, start_date, end_date) || !RowTime::HoldsWeekday(week_days, time.Plain())) return false;
    const Hours hours = ConvertToCurrentTime(time, _start, until);
    return _start == until || CheckTime(time, hours.start, hours.end);
}

// Days and hours include their last second. Hours across midnight also change at noon.
std::vector<PermanentEvent::Edge> PermanentEvent::EdgesUntil(RoundTime last) const {
    static constexpr double A_SECOND = 1;
    const RoundTime now = serverTimeLocalOrGmt();
    if (last < start_date || end_date < now) return {};
    // These are only candidates for a change. The end is included, so the first closed moment is
    // one second after it.
    std::vector<RoundTime> moments{start_date, end_date.AddSeconds(A_SECOND)};
    for (RoundTime day = now.Date(); day <= last; day = day.AddDays(1)) {
        // Midnight is a candidate because the weekday may change there, and noon because
        // ConvertToCurrentTime switches there from yesterday's overnight hours to today's.
        moments.insert(moments.end(), {day, day.AddHours(12), day + RowTime::TimeOfDay(_start)});
        for (const std::string& until : {_end, _ui_out})
            moments.push_back((day + RowTime::TimeOfDay(until)).AddSeconds(A_SECOND));
    }
    std::ranges::sort(moments);
    std::vector<Edge> edges;
    for (const RoundTime moment : moments) {
        // Sorting has put equal moments side by side, so comparing with the last edge is enough to
        // keep a moment from being reported twice.
        if (moment <= now || last < moment || (!edges.empty() && edges.back().time == moment)) continue;
        for (const std::string& until : {_end, _ui_out}) {
            const bool isOpen = IsOpenAt(moment, until);
            // A candidate counts only if the state differs from one second earlier. _end is tried
            // before _ui_out, and the first that changes supplies the edge, so a moment gives at
            // most one.
            if (isOpen == IsOpenAt(moment.AddSeconds(-A_SECOND), until)) continue;
            edges.push_back({moment, isOpen});
            break;
        }
    }
    return edges;
}

PermanentEvent::Hours PermanentEvent::ConvertToCurrentTime(RoundTime now, std::string_view from,
                                                           std::string_view until) {
    Hours hours{now.Date() + RowTime::TimeOfDay(from), now.Date() + RowTime::TimeOfDay(until)};
    // For 22:00 to 02:00, a now of 01:00 gives yesterday 22:00 to today 02:00, while 15:00 gives
    // today 22:00 to tomorrow 02:00. Equal times skip the first branch and always run 24 hours
    // forward.
    if (hours.end < hours.start && now.Plain().Hour() < 12) hours.start = hours.start.AddDays(-1);
    else if (hours.end <= hours.start) hours.end = hours.end.AddDays(1);
    return hours;
}

bool PermanentEvent::CheckEnabled(std::string_view from, std::string_view until, int endHourOffset) const {
    return CheckWeek() && CheckEnabledDate(endHourOffset) && CheckTime(serverTimeLocalOrGmt(), from, until);
}

bool PermanentEvent::CheckWeek() const { return RowTime::HoldsWeekday(week_days, serverTimeLocalOrGmt().Plain()); }

bool PermanentEvent::CheckEnabledDate(int endHourOffset) const {
    // The offset moves only end_date: with 24, an end on the 10th at 20:00 holds until the 11th at
    // 20:00. Weekday and hours are not extended.
    return CheckTime(serverTimeLocalOrGmt(), start_date, end_date.AddHours(endHourOffset));
}

bool PermanentEvent::CheckTime(RoundTime time, std::string_view from, std::string_view until) const {
    // Without this, 05:00 to 05:00 would begin at today's 05:00 and shut out the hours before it.
    if (from == until) return true;
    const Hours hours = ConvertToCurrentTime(serverTimeLocalOrGmt(), from, until);
    return CheckTime(time, hours.start, hours.end);
}

bool PermanentEvent::CheckLuaParam(std::string_view condition) {
    if (condition == trueStr) return true;
    // An empty condition counts like "NONE" and holds for nobody, so a row open to everyone must
    // say "true".
    return !condition.empty() && condition != noneStr && ScriptQuery::Holds(condition);
}

bool PermanentEventPush::CheckEnabled() const {
    return enabled == 1 && RowFilter::IsForCountry(inc_country, dec_country);
}

RoundTime PermanentEventPush::GetPushTime(const PermanentEvent& event) const {
    auto parts = Text::Split(Text::Replace(time_offset, " ", ""), ',');
    // Makes sure parts[1] exists when the text has no comma, as in "end" alone; further parts are
    // dropped.
    parts.resize(2);
    if (parts[0] != start_key && parts[0] != end_key) return {};
    return (parts[0] == start_key ? event.start_date : event.end_date).AddMinutes(ExtensionMethod::IntValue(parts[1]));
}

}  // namespace ServerStatics
