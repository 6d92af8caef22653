#include "data/model/records/races/GroupRaceInfo.h"

#include "data/model/ReplyKey.h"

static const ReplyKey GROUP_RACE_INFO_SET("group_race_info_set", &QorServerModel::group_race_info_set);

namespace ServerDatas {

void GroupRaceInfo::Describe(Fields& field) {
    field("race_id", race_id);
    field("group_id", group_id);
    field("user_id", user_id);
    field("current_stage", current_stage);
    field("waffle_cnt", waffle_cnt);
    field("created", created);
    field("updated", updated);
    field("nickname", nickname);
    field("img_url", img_url);
    field("parlo_member_id", parlo_member_id);
    field("lang", lang);
    field("tz", tz);
}

}  // namespace ServerDatas
