#include "data/model/records/events/UserRaceInfo.h"

#include "data/model/ReplyKey.h"

static const ReplyKey USER_RACE_INFO("user_race_info", &QorServerModel::user_race_info);

namespace ServerDatas {

void UserRaceInfo::Describe(Fields& field) {
    field("race_id", race_id);
    field("group_id", group_id);
    field("user_id", user_id);
    field("start_stage", start_stage);
    field("current_stage", current_stage);
    field("waffle_cnt", waffle_cnt);
    field("rank", rank);
    field("updated", updated);
    field("parlo_member_id", parlo_member_id);
    field("lang", lang);
    field("tz", tz);
}

}  // namespace ServerDatas
