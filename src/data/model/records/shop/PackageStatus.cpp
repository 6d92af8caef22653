/*
 * Ties "package_status_list" to the model; count and time stay text, for readers to convert.
 */
#include "data/model/records/shop/PackageStatus.h"

#include "data/model/ReplyKey.h"

static const ReplyKey PACKAGE_STATUS_LIST("package_status_list", &QorServerModel::package_status_list);

namespace ServerDatas {

void PackageStatus::Describe(Fields& field) { FIELDS(field, package_id, cnt, tm); }

}  // namespace ServerDatas
