/*
 * Ties four reply keys to the linked platform accounts, the users' platform entries and the
 * platform type, and lists the fields of the three record types.
 */
#include "data/model/records/account/VxpPlatform.h"

#include "data/model/ReplyKey.h"

static const ReplyKey VXP_PLATFORM_LIST("vxp_platform_list", &QorServerModel::vxp_platform_list);
static const ReplyKey USER_PLATFORM("user_platform", &QorServerModel::user_platform);
static const ReplyKey USER_PLATFORM_LIST("user_platform_list", &QorServerModel::user_platform_list);
static const ReplyKey PLATFORM_TYPE("platform_type", &QorServerModel::platform_type);

namespace ServerDatas {

// Both server_pid and old_server_pid are listed, so a link that has moved can still tell the
// former player.
void VxpPlatform::Describe(Fields& field) {
    FIELDS(field, id, platform, status, platform_id, server_pid, old_server_pid, country, created, updated);
}

void UserPlatform::Describe(Fields& field) { FIELDS(field, user_id, platform, platform_id); }

void PlatformType::Describe(Fields& field) { FIELDS(field, code); }

}  // namespace ServerDatas
