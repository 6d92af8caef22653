/*
 * Ties the reply key reward_list to the model and lists the fields of a reward.
 */
#include "data/model/records/messages/Reward.h"

#include "data/model/ReplyKey.h"

static const ReplyKey REWARD_LIST("reward_list", &QorServerModel::reward_list);

namespace ServerDatas {

void Reward::Describe(Fields& field) { FIELDS(field, item_ids, reason); }

}  // namespace ServerDatas
