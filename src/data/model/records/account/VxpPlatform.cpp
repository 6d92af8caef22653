#include "data/model/records/account/VxpPlatform.h"

#include "data/model/ReplyKey.h"

static const ReplyKey VXP_PLATFORM_LIST("vxp_platform_list", &QorServerModel::vxp_platform_list);
static const ReplyKey USER_PLATFORM("user_platform", &QorServerModel::user_platform);
static const ReplyKey USER_PLATFORM_LIST("user_platform_list", &QorServerModel::user_platform_list);
static const ReplyKey PLATFORM_TYPE("platform_type", &QorServerModel::platform_type);

namespace ServerDatas {

void VxpPlatform::Describe(Fields& field) {
    field("id", id);
    field("platform", platform);
    field("status", status);
    field("platform_id", platform_id);
    field("server_pid", server_pid);
    field("old_server_pid", old_server_pid);
    field("country", country);
    field("created", created);
    field("updated", updated);
}

void UserPlatform::Describe(Fields& field) {
    field("user_id", user_id);
    field("platform", platform);
    field("platform_id", platform_id);
}

void PlatformType::Describe(Fields& field) { field("code", code); }

}  // namespace ServerDatas
