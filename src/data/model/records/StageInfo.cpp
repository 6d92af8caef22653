#include "data/model/records/StageInfo.h"

#include "data/model/ReplyKey.h"

static const ReplyKey STAGE_INFO("stage_info", &QorServerModel::stage_info);

void ServerDatas::StageInfo::Describe(Fields& field) {
    field("current_stage", current_stage);
    field("current_episode", current_episode);
    field("star1_cnt", star1_cnt);
    field("star2_cnt", star2_cnt);
    field("star3_cnt", star3_cnt);
    field("star4_cnt", star4_cnt);
    field("star5_cnt", star5_cnt);
}
