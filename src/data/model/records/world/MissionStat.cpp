/*
 * Describes a mission's progress, converts its completion time between milliseconds and DateTime,
 * and looks up whether a mission is done.
 */
#include "data/model/records/world/MissionStat.h"

#include "data/model/ReplyKey.h"
#include "data/model/ServerModel.h"
#include "engine/values/Text.h"

static const ReplyKey MISSION_STAT_SET("mission_stat_set", &QorServerModel::mission_stat_set);

namespace ServerDatas {

void MissionStat::Describe(Fields& field) {
    FIELDS(field, id, count, tm, clear);
    field("complete_tm", complete_tm, Fields::ONLY_CACHED);
}

void MissionStat::DecodeFromCustomData(const Json& json) {
    if (json.Has("complete_tm")) complete_tm = DateTime::FromUnixMilliseconds(json["complete_tm"].AsDouble());
}

void MissionStat::EncodeToCustomData(Json& json) const {
    // NotRunning marks a mission without a completion time, so the key is left out.
    if (complete_tm != NotRunning()) json.Set("complete_tm", Text::From(complete_tm.UnixMilliseconds()));
}

bool MissionStat::CheckMissionClearState(std::string_view missionKey) {
    const auto state = ServerModel::Instance().mission_stat_set.Get(missionKey);
    // A mission without a record counts as not done.
    return state && state->isClear();
}

}  // namespace ServerDatas
