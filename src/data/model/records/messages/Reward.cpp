#include "data/model/records/messages/Reward.h"

#include "data/model/ReplyKey.h"

static const ReplyKey REWARD_LIST("reward_list", &QorServerModel::reward_list);

namespace ServerDatas {

void Reward::Describe(Fields& field) {
    field("item_ids", item_ids);
    field("reason", reason);
}

}  // namespace ServerDatas
