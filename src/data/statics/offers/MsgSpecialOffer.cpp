#include "data/statics/offers/MsgSpecialOffer.h"

#include "data/statics/TableReader.h"

static const bool readsMsgSpecialOffer = TableReader::Add("msg_special_offer", &StaticTables::msg_special_offer);

namespace ServerStatics {

void MsgSpecialOffer::Describe(Fields& field) {
    FIELDS(field, id, season, free_item_ids, payment_id, bundle_path, item_names, letter, event_msg_id,
           daily_reward_times, start_lua_script, end_lua_script);
}

}  // namespace ServerStatics
