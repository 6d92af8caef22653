#include "data/statics/rewards/DailyItemRewards.h"

#include "data/statics/TableReader.h"

static const bool readsDailyItemRewards = TableReader::Add("daily_item_rewards", &StaticTables::daily_item_rewards);
static const bool readsInviteReward = TableReader::Add("invite_reward", &StaticTables::invite_reward);

namespace ServerStatics {

void DailyItemRewards::Describe(Fields& field) {
    field("id", id);
    field("item_ids", item_ids);
    field("title_key", title_key);
}

void InviteReward::Describe(Fields& field) {
    field("id", id);
    field("item_ids", item_ids);
    field("invite_count", invite_count);
}

}  // namespace ServerStatics
