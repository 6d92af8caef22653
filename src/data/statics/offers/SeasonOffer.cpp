#include "data/statics/offers/SeasonOffer.h"

#include "data/statics/TableReader.h"

static const bool readsSeasonOffer = TableReader::Add("season_offer", &StaticTables::season_offer);

namespace ServerStatics {

void SeasonOffer::Describe(Fields& field) {
    field("id", id);
    field("offer_id", offer_id);
    field("condition_val", condition_val);
    field("payment_id_aos", payment_id_aos);
    field("payment_id_ios", payment_id_ios);
    field("item_ids", item_ids);
    field("related_event_type", related_event_type);
    field("seasonal_item", seasonal_item);
    field("final_reward_data", final_reward_data);
    field("popup_data", popup_data);
}

}  // namespace ServerStatics
