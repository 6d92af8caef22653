/*
 * Ties the reply key parlo_character_info_list to the characters of the platform account and lists
 * a character's fields.
 */
#include "data/model/records/account/ParloCharacterInfo.h"

#include "data/model/ReplyKey.h"

static const ReplyKey PARLO_CHARACTER_INFO_LIST("parlo_character_info_list",
                                                &QorServerModel::parlo_character_info_list);

namespace ServerDatas {

void ParloCharacterInfo::Describe(Fields& field) {
    FIELDS(field, nickname, nickname_no, world_id, channel_id, profile_img_url);
}

}  // namespace ServerDatas
