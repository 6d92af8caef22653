/*
 * Takes both present times from the server model and converts between their zones by the player's
 * offset in hours.
 */
#include "data/Clocks.h"

#include "account/QorVXP.h"
#include "data/model/ServerModel.h"

DateTime ServerClock::Now() { return ServerModel::Instance().serverTime(); }
DateTime PlayerClock::Now() { return ServerModel::Instance().localServerTime(); }

// With an offset of 9, 20:00 becomes 05:00 of the next day.
PlayerTime InPlayersZone(ServerTime time) { return PlayerTime(time.Plain().AddHours(QorVXP::GLOBAL_TIME_OFFSET())); }
ServerTime InUtc(PlayerTime time) { return ServerTime(time.Plain().AddHours(-QorVXP::GLOBAL_TIME_OFFSET())); }
