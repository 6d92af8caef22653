/*
 * Ties the reply key user_race_info to the model's member of that name, and lists the fields of
 * the record it holds.
 */
#include "data/model/records/events/UserRaceInfo.h"

#include "data/model/ReplyKey.h"

static const ReplyKey USER_RACE_INFO("user_race_info", &QorServerModel::user_race_info);

namespace ServerDatas {

void UserRaceInfo::Describe(Fields& field) {
    FIELDS(field, race_id, group_id, user_id, start_stage, current_stage, waffle_cnt, rank, updated, parlo_member_id,
           lang, tz);
}

}  // namespace ServerDatas
