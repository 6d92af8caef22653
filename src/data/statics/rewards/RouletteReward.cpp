#include "data/statics/rewards/RouletteReward.h"

#include "data/statics/TableReader.h"

static const bool readsRouletteReward = TableReader::Add("roulette_reward", &StaticTables::roulette_reward);

namespace ServerStatics {

void RouletteReward::Describe(Fields& field) {
    field("id", id);
    field("event_id", event_id);
    field("send_type", send_type);
    field("name", name);
    field("item_ids", item_ids);
    field("reward_count_range", reward_count_range);
    field("icon", icon);
    field("rate", rate);
    field("outback_percent", outback_percent);
}

}  // namespace ServerStatics
