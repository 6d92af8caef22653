/*
 * Ties two reply members, the luckybox reward and the set of treasure statuses, to the model and
 * lists the fields of three small records.
 */
#include "data/model/records/LuckyboxReward.h"

#include "data/model/ReplyKey.h"

static const ReplyKey LUCKYBOX_REWARD("luckybox_reward", &QorServerModel::luckybox_reward);
static const ReplyKey TREASURE_REWARD_STATUS_SET("treasure_reward_status_set",
                                                 &QorServerModel::treasure_reward_status_set);

void ServerDatas::LuckyboxReward::Describe(Fields& field) { FIELDS(field, id, item_ids); }

// Same fields as LuckyboxReward, but no reply key is tied to this type here.
void ServerDatas::TreasureReward::Describe(Fields& field) { FIELDS(field, id, item_ids); }

void ServerDatas::TreasureRewardStatus::Describe(Fields& field) { FIELDS(field, id, tm); }
