/*
 * Registers the race prize tables, whose row types add nothing to RaceReward, so a column added to
 * its Describe reaches them all at once.
 */
#include "data/statics/rewards/RaceReward.h"

#include "data/statics/TableReader.h"

static const bool readsHeroReward = TableReader::Add("hero_reward", &StaticTables::hero_reward);
static const bool readsPunchReward = TableReader::Add("punch_reward", &StaticTables::punch_reward);
static const bool readsWaffleRacingReward =
    TableReader::Add("waffle_racing_reward", &StaticTables::waffle_racing_reward);

namespace ServerStatics {

void RaceReward::Describe(Fields& field) { FIELDS(field, id, rank, item_ids); }

}  // namespace ServerStatics
