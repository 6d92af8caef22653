#include "data/model/records/account/ParloCharacterInfo.h"

#include "data/model/ReplyKey.h"

static const ReplyKey PARLO_CHARACTER_INFO_LIST("parlo_character_info_list",
                                                &QorServerModel::parlo_character_info_list);

namespace ServerDatas {

void ParloCharacterInfo::Describe(Fields& field) {
    field("nickname", nickname);
    field("nickname_no", nickname_no);
    field("world_id", world_id);
    field("channel_id", channel_id);
    field("profile_img_url", profile_img_url);
}

}  // namespace ServerDatas
