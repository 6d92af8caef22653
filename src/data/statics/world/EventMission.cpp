/*
 * Reads the missions of event worlds and judges their progress by the player's records in
 * ServerModel. A single mission can be asked whether it is cleared or locked. The questions about
 * a whole event or world go through HasEventMission, which looks for one enabled mission that
 * passes a test.
 */
#include "data/statics/world/EventMission.h"

#include <algorithm>

#include "core/ExtensionMethod.h"
#include "core/platform/QORCommon.h"
#include "data/model/ServerModel.h"
#include "data/model/records/world/EvMissionStat.h"
#include "data/statics/RowFilter.h"
#include "data/statics/Statics.h"
#include "data/statics/TableReader.h"
#include "engine/values/Text.h"

static const bool readsEventMission = TableReader::Add("event_mission", &StaticTables::event_mission);

namespace ServerStatics {

void EventMission::Describe(Fields& field) {
    FIELDS(field, id, type, world_id, event_id, prev, price, script_name, icon, item_ids, market, version, chk);
}

// Needs Describe to have filled prev and script_name, because those are what is split; json only
// tells whether the row has the column.
void EventMission::DecodeFromCustomData(const Json& json) {
    PrevMissionIds.clear();
    if (json.Has("prev")) PrevMissionIds = Text::Split(prev, ',');
    if (json.Has("script_name")) ScriptNames = Text::Split(script_name, ',');
}

// A mission without a record counts as not cleared.
static bool IsEventMissionCleared(std::string_view id) {
    const auto state = ServerModel::Instance().ev_mission_stat_set.Get(id);
    return state && state->isClear();
}

// Missions that are not enabled for this client are passed over, so they can't keep an event from
// being all clear.
template <class Test> static bool HasEventMission(Test test) {
    return RowFilter::First(Statics::Instance().event_mission, [&](const EventMission& mission) {
               return mission.CheckEnabled() && test(mission);
           }) != nullptr;
}

bool EventMission::CheckEnabled() const {
    // The comparison has to give exactly chk: with chk 0 only a client of that very version
    // passes, not a newer one.
    return chk == QORCommon::CompareVersion(version) && Text::Contains(market, QORCommon::currentMarketId());
}

bool EventMission::IsCleared() const { return IsEventMissionCleared(id); }

// One uncleared mission is enough: with prev "a,b" and only a cleared, the mission stays locked.
bool EventMission::IsLocked() const {
    return !ExtensionMethod::IsNullOrEmpty(prev) && !std::ranges::all_of(PrevMissionIds, IsEventMissionCleared);
}

// Like the test in IsLocked, but against the caller's list instead of the player's records.
bool EventMission::CheckCompletedPrevMission(const std::vector<std::string>& completedIds) const {
    const auto isCompleted = [&](const std::string& before) { return std::ranges::count(completedIds, before) > 0; };
    return ExtensionMethod::IsNullOrEmpty(prev) || std::ranges::all_of(PrevMissionIds, isCompleted);
}

// Searches for an uncleared mission, so an event with no enabled mission counts as all clear.
bool EventMission::IsAllClear(int eventId) {
    return !HasEventMission(
        [&](const EventMission& mission) { return mission.event_id == eventId && !mission.IsCleared(); });
}

bool EventMission::IsAllClear(std::string_view worldId) {
    return !HasEventMission(
        [&](const EventMission& mission) { return mission.world_id == worldId && !mission.IsCleared(); });
}

// Not the opposite of IsAllClear: with one of three missions cleared, this is true and IsAllClear
// is false.
bool EventMission::CheckAttendOnce(std::string_view worldId) {
    return HasEventMission(
        [&](const EventMission& mission) { return mission.world_id == worldId && mission.IsCleared(); });
}

}  // namespace ServerStatics
