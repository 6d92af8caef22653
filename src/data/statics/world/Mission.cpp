/*
 * Reads the missions of the world map and works out which are open and how far the player has
 * come. A mission's state comes from MissionStat by way of IsClearedMission, and GetOpenMissions
 * combines it with the area, the type and the missions before. The chapter questions build on that
 * search, except GetCurrentEpisodeId, which follows a list of mission ids from a setting.
 */
#include "data/statics/world/Mission.h"

#include "core/GameConfig.h"
#include "data/model/ServerModel.h"
#include "data/model/records/world/MissionStat.h"
#include "data/statics/RowFilter.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/TableReader.h"
#include "engine/values/Numbers.h"
#include "engine/values/Text.h"

static const bool readsMission = TableReader::Add("mission", &StaticTables::mission);

namespace ServerStatics {

void Mission::Describe(Fields& field) {
    FIELDS(field, id, name, type, world_id, sub_type, duration, time_complete_price, group_id,
           time_target_world_structure_id, area, prev, star, icon, script_name, item_ids, clear_event, market,
           min_version, max_version, inc_country, dec_country);
}

// Runs after Describe, as it splits the texts that Describe filled.
void Mission::DecodeFromCustomData(const Json& json) {
    PrevMissionIds.clear();
    if (json.Has("prev")) PrevMissionIds = Text::Split(prev, ',');
    if (json.Has("script_name")) ScriptNames = Text::Split(script_name, ',');
}

bool Mission::CheckEnabled() const { return RowFilter::IsForClient(*this); }

Mission::List Mission::GetOpenMissions(int inArea, EMissionType ofType) {
    return RowFilter::Where(Statics::Instance().mission, [&](const Mission& mission) {
        return mission.area == inArea && mission.type == ofType && mission.IsOpen();
    });
}

bool Mission::IsOpen() const {
    // Without any mission record, just the missions that wait for no other are open. This answer
    // comes before the type is looked at; GetOpenMissions has matched the type by then.
    if (ServerModel::Instance().mission_stat_set.IsEmpty()) return prev == "null";
    if ((type != NORMAL && type != CONNECTION) || IsClearedMission(id)) return false;
    // Splits prev again instead of using PrevMissionIds, because line breaks have to go first:
    // "a,\nb" must give "b", or the lookup would ask for an id that starts with a line break.
    for (const std::string& before : Text::Split(Text::Replace(prev, "\n", ""), ',')) {
        // A "null" entry ends the check, and entries after it are not looked at.
        if (before == "null") return true;
        if (!IsClearedMission(before)) return false;
    }
    return true;
}

bool Mission::IsClearedMission(std::string_view missionId) {
    return ServerDatas::MissionStat::CheckMissionClearState(missionId);
}

// Only these two types are asked for, so an advert never keeps a chapter open.
static bool HasOpenMission(int area) {
    return !Mission::GetOpenMissions(area, Mission::CONNECTION).empty() ||
           !Mission::GetOpenMissions(area, Mission::NORMAL).empty();
}

bool Mission::IsAllClear() { return !HasOpenMission(ServerModel::Instance().currentEpisode()); }

// Unlike the version for the current chapter, this counts missions of every type, open or not, and
// searches total_mission. A world with no missions there is all clear.
bool Mission::IsAllClear(int world) {
    const std::string_view worldName = NameOf(GameConfig::EWorldInfo(world));
    return !RowFilter::First(ServerModel::Instance().total_mission, [&](const Mission& mission) {
        return mission.world_id == worldName && !IsClearedMission(mission.id);
    });
}

// From chapter 3 with nothing open there, it moves to 4 if the table has a mission of area 4, and
// so on. The lambda holds chapter by reference, so "the next" moves along with the loop.
int Mission::CheckEpisodeIdByMission(int fromArea) {
    int chapter = fromArea;
    const auto isOfTheNext = [&](const Mission& mission) { return mission.area == Numbers::Add(chapter, 1); };
    while (!HasOpenMission(chapter) && RowFilter::First(Statics::Instance().mission, isOfTheNext)) ++chapter;
    return chapter;
}

// The missions that end the first town's chapters
static constexpr Setting EPISODE_LAST_MISSION_IDS_V2{"episode_last_mission_ids_v2", ""};

int Mission::GetCurrentEpisodeId() {
    const auto lastMissions = Text::Split(EPISODE_LAST_MISSION_IDS_V2(), ',');
    // Chapters count from 1 and the list from 0. For "a,b,c" with only a cleared the result is 2.
    // With all cleared it is 3, as the size ends the loop before the last entry is asked for.
    int chapter = 1;
    while (chapter < int(lastMissions.size()) && IsClearedMission(lastMissions[chapter - 1])) ++chapter;
    return chapter;
}

// Builds a row that is in no table. Its duration of -1 keeps timeMission false, and PrevMissionIds
// and ScriptNames stay empty because nothing is decoded. The initializers must follow the order in
// which Mission declares its members.
std::shared_ptr<Mission> Mission::CreateAdvertiseMission() {
    return std::make_shared<Mission>(Mission{
        .id = "null",
        .name = "ADVERTISE_MISSIONLIST_TITLE",
        .type = ADVERTISE,
        .sub_type = "null",
        .duration = -1,
        .time_complete_price = "null",
        .group_id = "null",
        .time_target_world_structure_id = "null",
        .area = -1,
        .prev = "null",
        .icon = "icon_ad_missionlist",
        .script_name = "null",
        .item_ids = "null",
        .market = "google,ios",
        .min_version = "1.1.10",
        .max_version = "999.999.999",
        .inc_country = "ALL",
        .dec_country = "NONE",
    });
}

}  // namespace ServerStatics
