/*
 * Reads the map's characters and draws a random script for one of them. The script columns are
 * split once in DecodeFromCustomData, and the draws and IdleScriptCount work on those lists.
 */
#include "data/statics/world/Character.h"

#include "data/statics/TableReader.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"

static const bool readsCharacter = TableReader::Add("character", &StaticTables::character);

namespace ServerStatics {

void Character::Describe(Fields& field) {
    FIELDS(field, id, world_id, type, resource_id, skeleton_data_name, name, skin_name, idle_script_names,
           click_script_names, dialog_skeleton_data_name);
}

void Npc::Describe(Fields& field) { FIELDS(field, id, name); }

// A missing column leaves an empty list, from which nothing is drawn. The text "null" becomes a
// list with the single entry "null", so callers have to ask IsIdleScriptNull or IsClickScriptNull
// before they use a drawn name.
void Character::DecodeFromCustomData(const Json& json) {
    const auto names = [&](const char* key) {
        return json.Has(key) ? Text::Split(json[key].View(), ',') : std::vector<std::string>();
    };
    _idleScripts = names("idle_script_names");
    _clickScripts = names("click_script_names");
}

static std::optional<std::string> DrawScript(const std::vector<std::string>& scripts) {
    if (scripts.empty()) return std::nullopt;
    // Counts on Random::Int leaving out its upper bound: three scripts need an index from 0 to 2.
    return scripts[Random::Int(0, int(scripts.size()))];
}

std::optional<std::string> Character::RandomIdleScriptName() const { return DrawScript(_idleScripts); }
std::optional<std::string> Character::RandomClickScriptName() const { return DrawScript(_clickScripts); }

}  // namespace ServerStatics
