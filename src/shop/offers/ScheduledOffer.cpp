/*
 * Holds an offer's round and tells the time by its clock, or the server's without a round.
 */
#include "shop/offers/ScheduledOffer.h"

#include "data/statics/events/PermanentEvent.h"

void ScheduledOffer::SetRound(std::shared_ptr<ServerStatics::PermanentEvent> round) {
    // Read before the move below empties round.
    _endTime = round->end_date;
    _events = std::move(round);
}

RoundTime ScheduledOffer::ServerTimeLocalOrGmt() const {
    return _events ? _events->serverTimeLocalOrGmt() : RoundTime(ServerTime::Now().Plain());
}
