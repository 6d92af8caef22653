#include "data/model/records/tube/TubeUserInfo.h"

#include "data/model/ReplyKey.h"
#include "engine/values/FieldsJson.h"

static const ReplyKey TUBE_USER_INFO("tube_user_info", &QorServerModel::tube_user_info);

namespace ServerDatas {

void TubeUserItemInfo::Describe(Fields& field) {
    field("date", date);
    field("reset_cnt", reset_cnt);
    field("item_cnt", item_cnt);
}

void TubeUserInfo::Describe(Fields& field) {
    field("cnt", cnt);
    field("is_tutorial_complete", is_tutorial_complete);
    field("first_item_received", first_item_received);
    field("game_key", game_key);
    field("game_started", game_started);
    field("reward", reward);
    field("updated", updated);
    field("tubeUserItemInfo", tubeUserItemInfo, Fields::ONLY_CACHED);
}

void TubeUserInfo::DecodeFromCustomData(const Json& json) {
    if (!json.Has("reward")) return;
    tubeUserItemInfo = std::make_shared<TubeUserItemInfo>();
    FromJson(json["reward"], *tubeUserItemInfo);
}

}  // namespace ServerDatas
