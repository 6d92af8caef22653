/*
 * Ties the reply key group_race_info_set to the model, lists the fields of a member, and gives the
 * number of tacos as the points common to all races.
 */
#include "data/model/records/races/GroupRaceInfo.h"

#include "core/ExtensionMethod.h"
#include "data/model/ReplyKey.h"

static const ReplyKey GROUP_RACE_INFO_SET("group_race_info_set", &QorServerModel::group_race_info_set);

namespace ServerDatas {

void GroupRaceInfo::Describe(Fields& field) {
    FIELDS(field, race_id, group_id, user_id, current_stage, waffle_cnt, created, updated, nickname, img_url,
           parlo_member_id, lang, tz);
}

int GroupRaceInfo::Points() const { return ExtensionMethod::IntValue(waffle_cnt); }

}  // namespace ServerDatas
