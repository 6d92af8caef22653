#include "data/model/records/team/Burrito.h"

#include "data/model/ReplyKey.h"

static const ReplyKey BURRITO_TEAM_INFO("burrito_team_info", &QorServerModel::burrito_team_info);
static const ReplyKey BURRITO_USER_INFO("burrito_user_info", &QorServerModel::burrito_user_info);
static const ReplyKey BURRITO_USER_INFO_LIST("burrito_user_info_list", &QorServerModel::burrito_user_info_list);

namespace ServerDatas {

void BurritoTeamInfo::Describe(Fields& field) {
    field("team_id", team_id);
    field("name", name);
    field("emblem", emblem);
    field("total", total);
}

void BurritoUserInfo::Describe(Fields& field) {
    field("user_id", user_id);
    field("team_id", team_id);
    field("race_id", race_id);
    field("nickname", nickname);
    field("img_url", img_url);
    field("img_id", img_id);
    field("leader", leader);
    field("point", point);
    field("left", left);
    field("reward", reward);
    field("updated", updated);
}

}  // namespace ServerDatas
