/*
 * Reads two tables of skins and decides for the V2 rows whether a skin is on offer and whether the
 * player has reached it. CheckEnabled weighs ownership against running events, while CheckReached
 * looks only at the mission; neither calls the other.
 */
#include "data/statics/world/WorldStructureSkinV2.h"

#include <algorithm>

#include "core/ExtensionMethod.h"
#include "data/PermanentEventExtension.h"
#include "data/model/ServerModel.h"
#include "data/model/records/world/MissionStat.h"
#include "data/model/records/world/StructureSkins.h"
#include "data/statics/Statics.h"
#include "data/statics/TableReader.h"
#include "data/statics/events/Events.h"
#include "engine/values/Text.h"

static const bool readsWorldStructureSkinV2 =
    TableReader::Add("world_structure_skin_v2", &StaticTables::world_structure_skin_v2);
static const bool readsWorldStructureSkin =
    TableReader::Add("world_structure_skin", &StaticTables::world_structure_skin);

namespace ServerStatics {

void WorldStructureSkinV2::Describe(Fields& field) {
    FIELDS(field, id, name, target_group_id, layer_id, icon_assetbundle_id, icon, price, order, event_check, mission);
}

// These rows have three animation keys, but no event_check or mission, so the checks below are for
// V2 alone.
void WorldStructureSkin::Describe(Fields& field) {
    FIELDS(field, id, name, target_group_id, layer_id, icon_assetbundle_id, icon, selection_ani_key, building_ani_key,
           result_ani_key, price, order);
}

bool WorldStructureSkinV2::CheckEnabled() const {
    if (ExtensionMethod::IsNullOrEmpty(event_check)) return true;
    const auto owned = ServerModel::Instance().structure_skins_set.Get(target_group_id);
    // An owned skin stays enabled when its event is over or its mission has left the table. For
    // others, the mission must be in the table and an event must be running.
    return (owned && owned->HasSkin(id)) || (Statics::Instance().mission.Has(mission) && CheckEventEnabled());
}

// One running event is enough: for "e:12,p:3" either event 12 or permanent event 3 will do.
// Entries without a colon or with another letter count as not running. A player below the hurdle
// stage gets false whatever runs.
bool WorldStructureSkinV2::CheckEventEnabled() const {
    if (ServerModel::Instance().currentStage() < SKIN_EVENT_HURDLE_LEVEL()) return false;
    return std::ranges::any_of(Text::Split(event_check, ','), [](const std::string& entry) {
        const auto parts = Text::Split(entry, ':');
        if (parts.size() < 2) return false;
        const int event = ExtensionMethod::IntValue(parts[1]);
        if (parts[0] == "e") return !Events::GetEnabledEventList(event, true).empty();
        return parts[0] == "p" &&
               !PermanentEventExtension::GetEnableList(Statics::Instance().permanent_event, event, 0).empty();
    });
}

// A skin without a mission, or with event_final in its place, counts as reached without a look at
// the records.
bool WorldStructureSkinV2::CheckReached() const {
    return ExtensionMethod::IsNullOrEmpty(mission) || mission == event_final ||
           ServerDatas::MissionStat::CheckMissionClearState(mission);
}

}  // namespace ServerStatics
