/*
 * Ties the player's own punch entry and the members of their group to the model under two reply
 * keys, and lists the fields of each.
 */
#include "data/model/records/races/PunchInfo.h"

#include "core/ExtensionMethod.h"
#include "data/model/ReplyKey.h"

static const ReplyKey PUNCH_INFO("punch_info", &QorServerModel::punch_info);
static const ReplyKey GROUP_PUNCH_INFO_SET("group_punch_info_set", &QorServerModel::group_punch_info_set);

namespace ServerDatas {

void PunchInfo::Describe(Fields& field) {
    FIELDS(field, race_id, group_id, user_id, start_stage, current_stage, score, pu, rank, updated, parlo_member_id,
           lang, tz);
}

void GroupPunchInfo::Describe(Fields& field) {
    FIELDS(field, race_id, group_id, user_id, current_stage, score, created, updated, nickname, img_url,
           parlo_member_id, lang, tz);
}

// The group's score is text; "45" gives 45, which callers reach through GroupMember without
// knowing the race.
int GroupPunchInfo::Points() const { return ExtensionMethod::IntValue(score); }

}  // namespace ServerDatas
