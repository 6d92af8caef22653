/*
 * Registers the table "maintenance" and works out the status of an announcement from its row.
 */
#include "data/statics/service/Maintenance.h"

#include "data/statics/RowTime.h"
#include "data/statics/TableReader.h"

static const bool readsMaintenance = TableReader::Add("maintenance", &StaticTables::maintenance);

namespace ServerStatics {

void Maintenance::Describe(Fields& field) { FIELDS(field, id, enabled, msg, pre_alert_time, start, duration); }

ServerDatas::Maintenance::EStatus Maintenance::GetStatus() const {
    const auto startTime = DateTime::Parse(start);
    // Must come before the next line, which reads startTime and needs it to hold a value.
    if (!IsEnabled() || !startTime) return ServerDatas::Maintenance::EStatus::NONE;
    return ServerDatas::Maintenance::CheckStatus(*startTime, duration, pre_alert_time);
}

// A row that is switched off may have an unreadable start.
const char* Maintenance::Nonsense() const { return IsEnabled() && !RowTime::IsDate(start) ? "start" : nullptr; }

}  // namespace ServerStatics
