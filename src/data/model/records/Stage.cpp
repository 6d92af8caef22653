#include "data/model/records/Stage.h"

#include "data/model/ReplyKey.h"

static const ReplyKey STAGE_SET("stage_set", &QorServerModel::stage_set);
static const ReplyKey STAGE_CLEAR_ALL_REWARD_LIST("stage_clear_all_reward_list",
                                                  &QorServerModel::stage_clear_all_reward_list);
static const ReplyKey SLOT_INFO_SET("slot_info_set", &QorServerModel::slot_info_set);
static const ReplyKey TUTORIAL_REWARD_STATUS_SET("tutorial_reward_status_set",
                                                 &QorServerModel::tutorial_reward_status_set);

void ServerDatas::Stage::Describe(Fields& field) {
    field("score", score);
    field("play_time", play_time);
    field("star_cnt", star_cnt);
    field("cl_rwd_normal", cl_rwd_normal);
    field("cl_rwd_hard", cl_rwd_hard);
    field("cl_rwd_very_hard", cl_rwd_very_hard);
    field("bonus_stage_reward_level", bonus_stage_reward_level);
    field("stage_num", stage_num);
}

void ServerDatas::StageClearAllReward::Describe(Fields& field) { field("stage_id", stage_id); }

void ServerDatas::SlotInfo::Describe(Fields& field) {
    field("status", status);
    field("slot_num", slot_num);
    field("animal_friends_id", animal_friends_id);
    field("tm", tm);
    field("mktm", mktm);
}

void ServerDatas::TutorialRewardStatus::Describe(Fields& field) {
    field("id", id);
    field("tm", tm);
}
