/*
 * Ties four reply keys to the model's records of cleared stages, stage rewards, slots and the
 * tutorial, and lists the fields of each record type.
 */
#include "data/model/records/Stage.h"

#include "data/model/ReplyKey.h"

static const ReplyKey STAGE_SET("stage_set", &QorServerModel::stage_set);
static const ReplyKey STAGE_CLEAR_ALL_REWARD_LIST("stage_clear_all_reward_list",
                                                  &QorServerModel::stage_clear_all_reward_list);
static const ReplyKey SLOT_INFO_SET("slot_info_set", &QorServerModel::slot_info_set);
static const ReplyKey TUTORIAL_REWARD_STATUS_SET("tutorial_reward_status_set",
                                                 &QorServerModel::tutorial_reward_status_set);

// FIELDS takes the member names as the JSON keys, so renaming a member changes what is read and
// written. A text that is still empty, such as cl_rwd_hard, is left out when the record is
// encoded.
void ServerDatas::Stage::Describe(Fields& field) {
    FIELDS(field, score, play_time, star_cnt, cl_rwd_normal, cl_rwd_hard, cl_rwd_very_hard, bonus_stage_reward_level,
           stage_num);
}

void ServerDatas::StageClearAllReward::Describe(Fields& field) { FIELDS(field, stage_id); }

void ServerDatas::SlotInfo::Describe(Fields& field) { FIELDS(field, status, slot_num, animal_friends_id, tm, mktm); }

void ServerDatas::TutorialRewardStatus::Describe(Fields& field) { FIELDS(field, id, tm); }
