#include "data/model/records/Ranking.h"

#include "data/model/ReplyKey.h"

static const ReplyKey RANKING("ranking", &QorServerModel::ranking);
static const ReplyKey RANKING_LIST("ranking_list", &QorServerModel::ranking_list);

void ServerDatas::Ranking::Describe(Fields& field) {
    field("user_id", user_id);
    field("name", name);
    field("rank", rank);
    field("season", season);
    field("point", point);
    field("stage", stage);
    field("final_reward", final_reward);
    field("updated", updated);
}
