#include "data/model/records/world/EvMissionStat.h"

#include "data/model/ReplyKey.h"

static const ReplyKey EV_MISSION_STAT_SET("ev_mission_stat_set", &QorServerModel::ev_mission_stat_set);

namespace ServerDatas {

void EvMissionStat::Describe(Fields& field) {
    field("clear", clear);
    field("complete_tm", complete_tm);
    field("tm", tm);
    field("event_id", event_id);
    field("id", id);
}

}  // namespace ServerDatas
