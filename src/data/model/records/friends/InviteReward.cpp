/*
 * Ties the two reply keys about invitations to the model, one for a reward and one for a list of
 * bare ids.
 */
#include "data/model/records/friends/InviteReward.h"

#include "data/model/ReplyKey.h"

static const ReplyKey INVITE_REWARD("invite_reward", &QorServerModel::invite_reward);
static const ReplyKey INVITE_REWARD_ID_LIST("invite_reward_id_list", &QorServerModel::invite_reward_id_list);

namespace ServerDatas {

void InviteReward::Describe(Fields& field) { FIELDS(field, id, invite_count, item_ids); }

void InviteRewardId::Describe(Fields& field) { FIELDS(field, id); }

}  // namespace ServerDatas
