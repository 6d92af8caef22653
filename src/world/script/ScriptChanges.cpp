/*
 * Gathers what story scripts change and turns it into server calls. Add lets the actions record
 * themselves through the setters, which merge structures and characters into one Json per id, list
 * skins once, and keep map flags as functions to run later. Until Apply the player's records and
 * flags stay untouched, although SelectSkin reads the skins already owned. Apply is const and
 * leaves the gathered changes in place.
 */
#include "world/script/ScriptChanges.h"

#include <algorithm>

#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/world/StructureSkins.h"
#include "data/statics/Statics.h"
#include "data/statics/world/Character.h"
#include "data/statics/world/WorldStructure.h"
#include "data/statics/world/WorldStructureSkinV2.h"
#include "engine/Log.h"
#include "engine/values/Text.h"
#include "server/Server.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "world/WorldMapUserFlagDataManager.h"
#include "world/characters/CharacterDirection.h"
#include "world/script/ScriptEvent.h"

namespace {

constexpr const char* ENABLE_KEY = "enable";
constexpr const char* ANIMATION_KEY = "animation";
constexpr const char* INDEX_KEY = "index";
constexpr const char* VISIBLE_KEY = "visible";
constexpr const char* FIXED_KEY = "fixed";
constexpr const char* DIRECTION_KEY = "direction";
constexpr const char* WORLD_ID_KEY = "world_id";
constexpr const char* CHARACTER_SKIN = "current_skin";

std::string IndexText(Vector2 cell) { return Text::Format("{0},{1}", cell.x, cell.y); }

// Callers write into the returned Json and don't put it back, so this relies on a copy of a Json
// sharing its content with the entry in attributesById.
Json AttributesOf(Json& attributesById, const std::string& id) {
    if (!attributesById.Has(id)) attributesById.Set(id, Json::Object());
    return attributesById[id];
}

// Callers have to test the result: a missing row is logged and comes back empty, and the change is
// then dropped while the rest of the script is still recorded.
template <class Table> auto RowForScript(const Table& table, std::string_view tableName, const std::string& id) {
    const auto row = table.Get(id);
    if (!row) Log::Error(Text::Format("A script changes \"{0}\", which the table {1} lacks", id, tableName));
    return row;
}

}  // namespace

// Repeats passes over the actions until one adds nothing. With 1 as a first action, 2 waiting for
// 3 and 3 waiting for 1, the first pass records 1 and 3, the second 2, and the third ends the
// loop. Actions that wait for each other are left out. The completed ids are local, so equal ids
// in two scripts don't mix.
void ScriptChanges::Add(const ScriptEvent& script) {
    ScriptEvent::Ids completed;
    for (bool grew = true; grew;) {
        grew = false;
        for (const auto& [id, action] : script.PlayDataList()) {
            if (std::ranges::count(completed, id) > 0) continue;
            if (!action->IsFirstEvent() && !action->CheckTrigger(completed)) continue;
            completed.push_back(id);
            action->Record(*this);
            grew = true;
        }
    }
}

void ScriptChanges::Apply(Json& refBatch, bool areSkinsFree) const {
    auto& flags = WorldMapUserFlagDataManager::Instance();
    for (const auto& change : _flagChanges) change(flags);

    // Lives until the function returns, so the calls and the Store below all happen within it.
    // RebuildOnDevice holds another one around Apply, so the two nest.
    const OfflineValidationDataManager::OneChange change;
    Server& server = Server::Instance();
    if (_structures.Count() > 0) refBatch.Add(server.structure_set({}, _structures, true));
    if (_characters.Count() > 0) refBatch.Add(server.character_set({}, _characters, true));
    if (!_skinIds.empty()) refBatch.Add(server.skin_buySkin({}, Text::Join(_skinIds, ","), areSkinsFree, true));
    if (flags.Isdirty()) flags.Store();
}

void ScriptChanges::SetStructure(const std::string& id, bool stands, const std::string& animation) {
    if (const auto row = RowForScript(Statics::Instance().world_structure, "world_structure", id))
        SetStructure(*row, stands, animation);
}

// Goes through the whole table by group, so a group id that no row has changes nothing and, unlike
// an unknown structure id, isn't logged.
void ScriptChanges::SetGroup(const std::string& groupId, bool stands, const std::string& animation) {
    if (groupId.empty()) return;  // that of the structures which are in no group
    for (const auto& [id, row] : Statics::Instance().world_structure)
        if (row->selection_group_id == groupId) SetStructure(*row, stands, animation);
}

void ScriptChanges::SetStructure(const ServerStatics::WorldStructure& row, bool stands, const std::string& animation) {
    Json structure = AttributesOf(_structures, row.id);
    structure.Set(ENABLE_KEY, Text::From(stands));
    // A structure that is taken away keeps the animation recorded before: "Open" with stands true,
    // then a change with stands false, leaves enable false beside "Open".
    if (stands) structure.Set(ANIMATION_KEY, animation.empty() ? "Idle_1" : animation);
    structure.Set(WORLD_ID_KEY, row.world_id);
}

void ScriptChanges::SelectSkin(const std::string& groupId, const std::string& skinId) {
    if (skinId.empty()) return;  // a group without skins
    const auto skin = RowForScript(Statics::Instance().world_structure_skin_v2, "world_structure_skin_v2", skinId);
    if (!skin) return;
    // Comes before the check for ownership, so the group stands with the skin's animation even
    // when nothing has to be bought.
    SetGroup(groupId, true, skin->result_ani_key);

    const auto owned = ServerModel::Instance().structure_skins_set.Get(groupId);
    // Both conditions count for support: a group that has the skin but uses none still gets it
    // listed. Without _byAdmin the skin is listed whether it is owned or not.
    if (_byAdmin && owned && owned->usingSkinId() && owned->HasSkin(skinId)) return;
    if (std::ranges::count(_skinIds, skinId) == 0) _skinIds.push_back(skinId);
}

// Merges key by key, so calls for one actor add up: PlaceActor followed by ShowActor with false
// keeps the cell and turns visible to false.
void ScriptChanges::SetCharacter(const std::string& actor, const Json& attributes) {
    const auto row = RowForScript(Statics::Instance().character, "character", actor);
    if (!row) return;
    Json character = AttributesOf(_characters, actor);
    for (const auto& [key, value] : attributes.Members()) character.Set(key, value);
    character.Set(WORLD_ID_KEY, row->world_id);
}

void ScriptChanges::PlaceActor(const std::string& actor, Vector2 cell) {
    SetCharacter(actor, Json::Object().Set(INDEX_KEY, IndexText(cell)).Set(VISIBLE_KEY, Text::From(true)));
}

void ScriptChanges::ShowActor(const std::string& actor, bool visible) {
    SetCharacter(actor, Json::Object().Set(VISIBLE_KEY, Text::From(visible)));
}

void ScriptChanges::DressActor(const std::string& actor, const std::string& skin) {
    SetCharacter(actor, Json::Object().Set(CHARACTER_SKIN, skin));
}

// The cell, direction and animation are written even when fixed is false, and replace those
// recorded earlier.
void ScriptChanges::FixActor(const std::string& actor, bool fixed, Vector2 cell, ECharacterDirection direction,
                             const std::string& animation) {
    SetCharacter(actor, Json::Object()
                            .Set(FIXED_KEY, Text::From(fixed))
                            .Set(INDEX_KEY, IndexText(cell))
                            .Set(DIRECTION_KEY, NameOf(direction))
                            .Set(ANIMATION_KEY, animation));
}

// The flag setters capture their arguments by value and not this object, so the functions stay
// valid in a copy of ScriptChanges, such as the one GotoMissionReady keeps until the server
// answers.
void ScriptChanges::OpenArea(int number) {
    _flagChanges.push_back([=](auto& flags) { flags.SetOpeningAreaId(number); });
}

void ScriptChanges::SetEnteranceCamera(Vector2 cell) {
    _flagChanges.push_back([=](auto& flags) { flags.SetCameraIndex(cell); });
}

void ScriptChanges::SetActionPoint(TileIndexer cell, const std::string& scriptName, bool enabled) {
    _flagChanges.push_back([=](auto& flags) { flags.SetActionPointData(cell, scriptName, enabled); });
}

// Setting and removing the same cell are both kept; Apply runs them in the recorded order, so the
// later one decides.
void ScriptChanges::RemoveActionPoint(TileIndexer cell) {
    _flagChanges.push_back([=](auto& flags) { flags.RemoveActionPointData(cell); });
}

void ScriptChanges::SetBGM(const std::string& clipAtGroup) {
    _flagChanges.push_back([=](auto& flags) { flags.SetBGM(clipAtGroup); });
}

void ScriptChanges::SetWeather(const std::string& weather, const std::string& time) {
    _flagChanges.push_back([=](auto& flags) { flags.SetWeather(weather, time); });
}
