#include "data/model/records/account/ServerPlatformInfo.h"

#include "data/model/ReplyKey.h"

static const ReplyKey SERVER_PLATFORM_INFO("server_platform_info", &QorServerModel::server_platform_info);
static const ReplyKey SERVER_PLATFORM_INFO_SET("server_platform_info_set", &QorServerModel::server_platform_info_set);

namespace ServerDatas {

void ServerPlatformInfo::Describe(Fields& field) {
    field("server_pid", server_pid);
    field("new_user", new_user);
    field("country", country);
    field("status", status);
}

}  // namespace ServerDatas
