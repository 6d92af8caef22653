/*
 * Ties the reply key roulette_interval to the times of the roulette and lists their fields.
 */
#include "data/model/records/events/RouletteInterval.h"

#include "data/model/ReplyKey.h"

static const ReplyKey ROULETTE_INTERVAL_KEY("roulette_interval", &QorServerModel::roulette_interval);

void ServerDatas::RouletteInterval::Describe(Fields& field) { FIELDS(field, play_time, last_chk, today); }
