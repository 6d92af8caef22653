#include "data/statics/world/Character.h"

#include "data/statics/TableReader.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"

static const bool readsCharacter = TableReader::Add("character", &StaticTables::character);

namespace ServerStatics {

void Character::Describe(Fields& field) {
    field("id", id);
    field("world_id", world_id);
    field("type", type);
    field("resource_id", resource_id);
    field("skeleton_data_name", skeleton_data_name);
    field("name", name);
    field("skin_name", skin_name);
    field("idle_script_names", idle_script_names);
    field("click_script_names", click_script_names);
    field("dialog_skeleton_data_name", dialog_skeleton_data_name);
}

void Npc::Describe(Fields& field) {
    field("id", id);
    field("name", name);
}

void Character::DecodeFromCustomData(const Json& json) {
    const auto names = [&](const char* key) {
        return json.Has(key) ? Text::Split(json[key].View(), ',') : std::vector<std::string>();
    };
    _idleScripts = names("idle_script_names");
    _clickScripts = names("click_script_names");
}

static std::optional<std::string> DrawScript(const std::vector<std::string>& scripts) {
    if (scripts.empty()) return std::nullopt;
    return scripts[Random::Int(0, int(scripts.size()))];
}

std::optional<std::string> Character::RandomIdleScriptName() const { return DrawScript(_idleScripts); }
std::optional<std::string> Character::RandomClickScriptName() const { return DrawScript(_clickScripts); }

}  // namespace ServerStatics
