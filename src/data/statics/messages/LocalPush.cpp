/*
 * Works out when a row of local_push may fire. Describe maps the raw columns, and
 * DecodeFromCustomData must then fill start_date and end_date, because CheckEnableAtCurrentDay
 * compares against those and not the text. CheckEnabled judges the row as a whole, apart from any
 * day.
 */
#include "data/statics/messages/LocalPush.h"

#include "data/statics/RowFilter.h"
#include "data/statics/RowTime.h"
#include "data/statics/TableReader.h"

static const bool readsLocalPush = TableReader::Add("local_push", &StaticTables::local_push);

namespace ServerStatics {

void LocalPush::Describe(Fields& field) {
    FIELDS(field, id, push_id, enabled, title_id, aos_msg_id, ios_msg_id, market, min_version, max_version, week_days,
           send_time, _start_date, _end_date, timer_type, check_arrow_time, inc_country, dec_country, param);
}

void LocalPush::DecodeFromCustomData(const Json&) {
    start_date = DateTime::Parse(_start_date).value_or(DateTime());
    // A bad start date also leaves end_date at its default, since Nonsense covers both.
    end_date = Nonsense() ? DateTime() : DateTime::Parse(_end_date).value_or(DateTime());
}

bool LocalPush::CheckEnabled() const { return enabled >= 1 && RowFilter::IsForClient(*this) && !Nonsense(); }

DateTime LocalPush::GetCurrentEventTime(DateTime now, int dayOffset) const {
    return now.Date().AddDays(dayOffset) + RowTime::TimeOfDay(send_time);
}

bool LocalPush::CheckEnableAtCurrentDay(DateTime now, int dayOffset) const {
    const DateTime moment = GetCurrentEventTime(now, dayOffset);
    // At 22:00 with send_time "21:00:00", offset 0 fails because 21:00 today has passed; offset 1
    // gives 21:00 tomorrow, whose own weekday is the one tested.
    return start_date <= moment && moment < end_date && RowTime::HoldsWeekday(week_days, moment) && moment > now;
}

const char* LocalPush::Nonsense() const {
    return !RowTime::IsDateOrEmpty(_start_date) ? "start_date"
           : !RowTime::IsDateOrEmpty(_end_date) ? "end_date"
                                                : nullptr;
}

}  // namespace ServerStatics
