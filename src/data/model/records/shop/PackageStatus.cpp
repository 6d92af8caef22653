#include "data/model/records/shop/PackageStatus.h"

#include "data/model/ReplyKey.h"

static const ReplyKey PACKAGE_STATUS_LIST("package_status_list", &QorServerModel::package_status_list);

namespace ServerDatas {

void PackageStatus::Describe(Fields& field) {
    field("package_id", package_id);
    field("cnt", cnt);
    field("tm", tm);
}

}  // namespace ServerDatas
