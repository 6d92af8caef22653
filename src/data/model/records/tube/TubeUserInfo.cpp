/*
 * Describes the player's tube state and unpacks the "reward" object into a record of its own,
 * which the cache keeps as tubeUserItemInfo.
 */
#include "data/model/records/tube/TubeUserInfo.h"

#include "data/model/ReplyKey.h"
#include "engine/values/FieldsJson.h"

static const ReplyKey TUBE_USER_INFO("tube_user_info", &QorServerModel::tube_user_info);

namespace ServerDatas {

void TubeUserItemInfo::Describe(Fields& field) { FIELDS(field, date, reset_cnt, item_cnt); }

void TubeUserInfo::Describe(Fields& field) {
    FIELDS(field, cnt, is_tutorial_complete, first_item_received, game_key, is_run_over, game_started, reward, updated);
    field("tubeUserItemInfo", tubeUserItemInfo, Fields::ONLY_CACHED);
}

void TubeUserInfo::DecodeFromCustomData(const Json& json) {
    // Without "reward" the pointer keeps what it held.
    if (!json.Has("reward")) return;
    // A new object, so no counts linger from an earlier decoding.
    tubeUserItemInfo = std::make_shared<TubeUserItemInfo>();
    FromJson(json["reward"], *tubeUserItemInfo);
}

}  // namespace ServerDatas
