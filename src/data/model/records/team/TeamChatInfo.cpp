#include "data/model/records/team/TeamChatInfo.h"

#include "data/model/ReplyKey.h"

static const ReplyKey TEAM_CHAT_INFO_SET("team_chat_info_set", &QorServerModel::team_chat_info_set);

namespace ServerDatas {

void TeamChatInfo::Describe(Fields& field) {
    field("id", id);
    field("user_id", user_id);
    field("team_id", team_id);
    field("nickname", nickname);
    field("img_url", img_url);
    field("img_id", img_id);
    field("type", type);
    field("content", content);
    field("created", created);
}

}  // namespace ServerDatas
