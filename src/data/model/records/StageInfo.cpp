/*
 * Ties the reply key stage_info to the player's progress record and lists its fields.
 */
#include "data/model/records/StageInfo.h"

#include "data/model/ReplyKey.h"

static const ReplyKey STAGE_INFO("stage_info", &QorServerModel::stage_info);

void ServerDatas::StageInfo::Describe(Fields& field) {
    FIELDS(field, current_stage, current_episode, star1_cnt, star2_cnt, star3_cnt, star4_cnt, star5_cnt);
}
