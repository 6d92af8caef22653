#include "data/model/records/friends/InviteReward.h"

#include "data/model/ReplyKey.h"

static const ReplyKey INVITE_REWARD("invite_reward", &QorServerModel::invite_reward);
static const ReplyKey INVITE_REWARD_ID_LIST("invite_reward_id_list", &QorServerModel::invite_reward_id_list);

namespace ServerDatas {

void InviteReward::Describe(Fields& field) {
    field("id", id);
    field("invite_count", invite_count);
    field("item_ids", item_ids);
}

void InviteRewardId::Describe(Fields& field) { field("id", id); }

}  // namespace ServerDatas
