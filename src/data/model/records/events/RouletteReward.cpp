/*
 * Ties the reply key roulette_reward to the last win and lists its fields.
 */
#include "data/model/records/events/RouletteReward.h"

#include "data/model/ReplyKey.h"

static const ReplyKey ROULETTE_REWARD("roulette_reward", &QorServerModel::roulette_reward);

void ServerDatas::RouletteReward::Describe(Fields& field) { FIELDS(field, id, item_ids); }
