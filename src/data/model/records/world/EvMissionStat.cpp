/*
 * Ties "ev_mission_stat_set" to the model; a mission is identified by event_id together with id.
 */
#include "data/model/records/world/EvMissionStat.h"

#include "data/model/ReplyKey.h"

static const ReplyKey EV_MISSION_STAT_SET("ev_mission_stat_set", &QorServerModel::ev_mission_stat_set);

namespace ServerDatas {

void EvMissionStat::Describe(Fields& field) { FIELDS(field, clear, complete_tm, tm, event_id, id); }

}  // namespace ServerDatas
