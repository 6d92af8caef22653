/*
 * Ties server_platform_info and server_platform_info_set to the records that link a platform
 * account to a player, and lists the fields of such a record.
 */
#include "data/model/records/account/ServerPlatformInfo.h"

#include "data/model/ReplyKey.h"

static const ReplyKey SERVER_PLATFORM_INFO("server_platform_info", &QorServerModel::server_platform_info);
static const ReplyKey SERVER_PLATFORM_INFO_SET("server_platform_info_set", &QorServerModel::server_platform_info_set);

namespace ServerDatas {

void ServerPlatformInfo::Describe(Fields& field) { FIELDS(field, server_pid, new_user, country, status); }

}  // namespace ServerDatas
