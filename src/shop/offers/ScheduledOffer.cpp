#include "shop/offers/ScheduledOffer.h"

#include "data/model/ServerModel.h"
#include "data/statics/events/PermanentEvent.h"

void ScheduledOffer::SetRound(std::shared_ptr<ServerStatics::PermanentEvent> round) {
    _endTime = round->end_date;
    _events = std::move(round);
}

DateTime ScheduledOffer::ServerTimeLocalOrGmt() const {
    return _events ? _events->serverTimeLocalOrGmt() : ServerModel::Instance().serverTime();
}
