/*
 * Ties the burrito event's three reply keys to the model and names the fields of a team and of a
 * member. The single member and the list have separate keys.
 */
#include "data/model/records/team/Burrito.h"

#include "data/model/ReplyKey.h"

static const ReplyKey BURRITO_TEAM_INFO("burrito_team_info", &QorServerModel::burrito_team_info);
static const ReplyKey BURRITO_USER_INFO("burrito_user_info", &QorServerModel::burrito_user_info);
static const ReplyKey BURRITO_USER_INFO_LIST("burrito_user_info_list", &QorServerModel::burrito_user_info_list);

namespace ServerDatas {

void BurritoTeamInfo::Describe(Fields& field) { FIELDS(field, team_id, name, emblem, total); }

void BurritoUserInfo::Describe(Fields& field) {
    // left and reward are bools and leader is an int, unlike the text flag img_id.
    FIELDS(field, user_id, team_id, race_id, nickname, img_url, img_id, leader, point, left, reward, updated);
}

}  // namespace ServerDatas
