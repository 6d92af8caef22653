#include "data/model/records/races/PunchInfo.h"

#include "data/model/ReplyKey.h"

static const ReplyKey PUNCH_INFO("punch_info", &QorServerModel::punch_info);
static const ReplyKey GROUP_PUNCH_INFO_SET("group_punch_info_set", &QorServerModel::group_punch_info_set);

namespace ServerDatas {

void PunchInfo::Describe(Fields& field) {
    field("race_id", race_id);
    field("group_id", group_id);
    field("user_id", user_id);
    field("start_stage", start_stage);
    field("current_stage", current_stage);
    field("score", score);
    field("pu", pu);
    field("rank", rank);
    field("updated", updated);
    field("parlo_member_id", parlo_member_id);
    field("lang", lang);
    field("tz", tz);
}

void GroupPunchInfo::Describe(Fields& field) {
    field("race_id", race_id);
    field("group_id", group_id);
    field("user_id", user_id);
    field("current_stage", current_stage);
    field("score", score);
    field("created", created);
    field("updated", updated);
    field("nickname", nickname);
    field("img_url", img_url);
    field("parlo_member_id", parlo_member_id);
    field("lang", lang);
    field("tz", tz);
}

}  // namespace ServerDatas
