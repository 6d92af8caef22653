/*
 * Registers roulette_reward and maps its columns, storing rate and outback_percent as they come,
 * with no draw or check on them.
 */
#include "data/statics/rewards/RouletteReward.h"

#include "data/statics/TableReader.h"

static const bool readsRouletteReward = TableReader::Add("roulette_reward", &StaticTables::roulette_reward);

namespace ServerStatics {

void RouletteReward::Describe(Fields& field) {
    FIELDS(field, id, event_id, send_type, name, item_ids, reward_count_range, icon, rate, outback_percent);
}

}  // namespace ServerStatics
