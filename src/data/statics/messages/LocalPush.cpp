#include "data/statics/messages/LocalPush.h"

#include "data/statics/RowFilter.h"
#include "data/statics/RowTime.h"
#include "data/statics/TableReader.h"

static const bool readsLocalPush = TableReader::Add("local_push", &StaticTables::local_push);

namespace ServerStatics {

void LocalPush::Describe(Fields& field) {
    field("id", id);
    field("push_id", push_id);
    field("enabled", enabled);
    field("title_id", title_id);
    field("aos_msg_id", aos_msg_id);
    field("ios_msg_id", ios_msg_id);
    field("market", market);
    field("min_version", min_version);
    field("max_version", max_version);
    field("week_days", week_days);
    field("send_time", send_time);
    field("start_date", _start_date);
    field("end_date", _end_date);
    field("timer_type", timer_type);
    field("check_arrow_time", check_arrow_time);
    field("inc_country", inc_country);
    field("dec_country", dec_country);
    field("param", param);
}

void LocalPush::DecodeFromCustomData(const Json&) {
    start_date = DateTime::Parse(_start_date).value_or(DateTime());
    end_date = Nonsense() ? DateTime() : DateTime::Parse(_end_date).value_or(DateTime());
}

bool LocalPush::CheckEnabled() const { return enabled >= 1 && RowFilter::IsForClient(*this) && !Nonsense(); }

DateTime LocalPush::GetCurrentEventTime(DateTime now, int dayOffset) const {
    return now.Date().AddDays(dayOffset) + RowTime::TimeOfDay(send_time);
}

bool LocalPush::CheckEnableAtCurrentDay(DateTime now, int dayOffset) const {
    const DateTime moment = GetCurrentEventTime(now, dayOffset);
    return start_date <= moment && moment < end_date && RowTime::HoldsWeekday(week_days, moment) && moment > now;
}

const char* LocalPush::Nonsense() const {
    return !RowTime::IsDateOrEmpty(_start_date) ? "start_date"
           : !RowTime::IsDateOrEmpty(_end_date) ? "end_date"
                                                : nullptr;
}

}  // namespace ServerStatics
