#include "data/model/records/events/RouletteReward.h"

#include "data/model/ReplyKey.h"

static const ReplyKey ROULETTE_REWARD("roulette_reward", &QorServerModel::roulette_reward);

void ServerDatas::RouletteReward::Describe(Fields& field) {
    field("id", id);
    field("item_ids", item_ids);
}
