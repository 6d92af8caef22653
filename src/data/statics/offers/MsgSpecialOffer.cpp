#include "data/statics/offers/MsgSpecialOffer.h"

#include "data/statics/TableReader.h"

static const bool readsMsgSpecialOffer = TableReader::Add("msg_special_offer", &StaticTables::msg_special_offer);

namespace ServerStatics {

void MsgSpecialOffer::Describe(Fields& field) {
    field("id", id);
    field("season", season);
    field("free_item_ids", free_item_ids);
    field("payment_id", payment_id);
    field("bundle_path", bundle_path);
    field("item_names", item_names);
    field("letter", letter);
    field("event_msg_id", event_msg_id);
    field("daily_reward_times", daily_reward_times);
    field("start_lua_script", start_lua_script);
    field("end_lua_script", end_lua_script);
}

}  // namespace ServerStatics
