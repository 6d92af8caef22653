/*
 * Reads maintenance notices and tells whether one applies now. GetStatus turns the texts into
 * values and CheckStatus compares them with the server's time.
 */
#include "data/model/records/Maintenance.h"

#include <cmath>

#include "core/ExtensionMethod.h"
#include "data/model/ReplyKey.h"
#include "data/model/ServerModel.h"
#include "engine/values/Text.h"

static const ReplyKey MAINTENANCE_LIST("maintenance_list", &QorServerModel::maintenance_list);

void ServerDatas::Maintenance::Describe(Fields& field) {
    FIELDS(field, id, enabled, msg, pre_alert_time, start, duration);
}

bool ServerDatas::Maintenance::IsEnabled() const { return ExtensionMethod::IntValue(enabled) != 0; }

auto ServerDatas::Maintenance::GetStatus() const -> EStatus {
    const auto startTime = DateTime::Parse(start);
    const auto minutes = Text::ParseDouble(duration), preAlertMinutes = Text::ParseDouble(pre_alert_time);
    // One unreadable value is enough to ignore the notice.
    if (!IsEnabled() || !startTime || !minutes || !preAlertMinutes) return EStatus::NONE;
    return CheckStatus(*startTime, *minutes, *preAlertMinutes);
}

auto ServerDatas::Maintenance::CheckStatus(DateTime startTime, double durationMinutes, double preAlertMinutes)
    -> EStatus {
    const TimeSpan ahead = startTime - ServerModel::Instance().localServerTime();
    // Before the start: with 10 minutes of warning, 600 seconds ahead is already PRE_ALERT and 601
    // is NONE.
    if (ahead > TimeSpan()) return ahead.TotalSeconds() <= preAlertMinutes * 60 ? EStatus::PRE_ALERT : EStatus::NONE;
    // After the start ahead is negative and cut to whole minutes. With a duration of 30, -30.5
    // becomes -30 and is still MAINTENANCE, while -31 is over.
    return std::trunc(ahead.TotalMinutes()) < std::trunc(-durationMinutes) ? EStatus::NONE : EStatus::MAINTENANCE;
}
