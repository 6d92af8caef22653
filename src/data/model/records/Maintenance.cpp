#include "data/model/records/Maintenance.h"

#include "core/ExtensionMethod.h"
#include "data/model/ReplyKey.h"

static const ReplyKey MAINTENANCE_LIST("maintenance_list", &QorServerModel::maintenance_list);

void ServerDatas::Maintenance::Describe(Fields& field) {
    field("id", id);
    field("enabled", enabled);
    field("msg", msg);
    field("pre_alert_time", pre_alert_time);
    field("start", start);
    field("duration", duration);
}

bool ServerDatas::Maintenance::IsEnabled() const { return ExtensionMethod::IntValue(enabled) != 0; }
