/*
 * Registers two gift tables, daily_item_rewards and invite_reward, and maps their columns;
 * item_ids stays text in both, and each table needs its own Add and Describe.
 */
#include "data/statics/rewards/DailyItemRewards.h"

#include "data/statics/TableReader.h"

static const bool readsDailyItemRewards = TableReader::Add("daily_item_rewards", &StaticTables::daily_item_rewards);
static const bool readsInviteReward = TableReader::Add("invite_reward", &StaticTables::invite_reward);

namespace ServerStatics {

void DailyItemRewards::Describe(Fields& field) { FIELDS(field, id, item_ids, title_key); }

void InviteReward::Describe(Fields& field) { FIELDS(field, id, item_ids, invite_count); }

}  // namespace ServerStatics
