/*
 * Names the fields of a team membership and answers questions about it from their raw values.
 * Status and grade arrive as text and are converted at each call, so a changed field shows at
 * once.
 */
#include "data/model/records/team/MyTeamUserInfo.h"

#include "core/ExtensionMethod.h"
#include "data/model/ReplyKey.h"
#include "data/model/ServerModel.h"

static const ReplyKey MY_TEAM_USER_INFO("my_team_user_info", &QorServerModel::my_team_user_info);
static const ReplyKey MY_TEAM_USER_INFO_LIST("my_team_user_info_list", &QorServerModel::my_team_user_info_list);

namespace ServerDatas {

void MyTeamUserInfo::Describe(Fields& field) {
    field("user_id", user_id);
    field("team_id", team_id);
    field("status", status);
    field("grade", grade);
    field("created", created);
    field("updated", updated);
    field("nickname", nickname);
    field("img_url", img_url);
    field("img_id", img_id);
    field("help_count", help_count);
    field("level", level);
    field("r2_point", r2_point);
    field("chat_restrict", chat_restrict);
}

// The cast checks nothing: "100" becomes waiting, but "7" would give a value without a name, which
// IsValidMember rejects.
MyTeamUserInfo::EStatus MyTeamUserInfo::GetStatus() const { return EStatus(ExtensionMethod::IntValue(status)); }

bool MyTeamUserInfo::IsLeader() const { return ExtensionMethod::IntValue(grade) == 1; }

// The model keeps the player's id as text, hence the conversion before comparing.
bool MyTeamUserInfo::IsMe() const { return user_id == ExtensionMethod::IntValue(ServerModel::Instance().user_id()); }

}  // namespace ServerDatas
