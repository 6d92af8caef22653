#include "data/model/records/service/Monitor.h"

#include "data/model/ReplyKey.h"

static const ReplyKey MONITOR_LIST("monitor_list", &QorServerModel::monitor_list);
static const ReplyKey REPORT_RESULT("report_result", &QorServerModel::report_result);

namespace ServerDatas {

void Monitor::Describe(Fields& field) {
    field("user_id", user_id);
    field("c_ver", c_ver);
    field("day", day);
    field("hashed_msg", hashed_msg);
    field("message", message);
    field("count", count);
    field("created", created);
}

void Mreport::Describe(Fields& field) {
    field("dev_name", dev_name);
    field("log_name", log_name);
    field("message", message);
}

void ReportResult::Describe(Fields& field) {
    field("result", result);
    field("success", success);
}

}  // namespace ServerDatas
