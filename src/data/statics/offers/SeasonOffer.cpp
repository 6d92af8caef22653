/*
 * Registers season_offer and maps its columns; both payment ids are read, though GetPaymentId
 * hands out payment_id_aos on every platform.
 */
#include "data/statics/offers/SeasonOffer.h"

#include "data/statics/TableReader.h"

static const bool readsSeasonOffer = TableReader::Add("season_offer", &StaticTables::season_offer);

namespace ServerStatics {

void SeasonOffer::Describe(Fields& field) {
    FIELDS(field, id, offer_id, condition_val, payment_id_aos, payment_id_ios, item_ids, related_event_type,
           seasonal_item, final_reward_data, popup_data);
}

}  // namespace ServerStatics
