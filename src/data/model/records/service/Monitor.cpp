/*
 * Ties the list of reported errors and the result of a report to the model, and lists their
 * fields. Mreport only lists its fields and gets no key here.
 */
#include "data/model/records/service/Monitor.h"

#include "data/model/ReplyKey.h"

static const ReplyKey MONITOR_LIST("monitor_list", &QorServerModel::monitor_list);
static const ReplyKey REPORT_RESULT("report_result", &QorServerModel::report_result);

namespace ServerDatas {

void Monitor::Describe(Fields& field) { FIELDS(field, user_id, c_ver, day, hashed_msg, message, count, created); }

void Mreport::Describe(Fields& field) { FIELDS(field, dev_name, log_name, message); }

void ReportResult::Describe(Fields& field) { FIELDS(field, result, success); }

}  // namespace ServerDatas
