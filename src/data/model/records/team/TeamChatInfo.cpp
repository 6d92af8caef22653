/*
 * Ties "team_chat_info_set" to the model and names a chat line's fields; type decides how content
 * is read.
 */
#include "data/model/records/team/TeamChatInfo.h"

#include "data/model/ReplyKey.h"

static const ReplyKey TEAM_CHAT_INFO_SET("team_chat_info_set", &QorServerModel::team_chat_info_set);

namespace ServerDatas {

void TeamChatInfo::Describe(Fields& field) {
    FIELDS(field, id, user_id, team_id, nickname, img_url, img_id, type, content, created);
}

}  // namespace ServerDatas
