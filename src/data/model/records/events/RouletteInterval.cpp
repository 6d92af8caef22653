#include "data/model/records/events/RouletteInterval.h"

#include "data/model/ReplyKey.h"

static const ReplyKey ROULETTE_INTERVAL_KEY("roulette_interval", &QorServerModel::roulette_interval);

void ServerDatas::RouletteInterval::Describe(Fields& field) {
    field("play_time", play_time);
    field("last_chk", last_chk);
    field("today", today);
}
