#pragma once

#include <optional>
#include <string>
#include <vector>

class Fields;
class Json;

namespace ServerStatics {

// Somebody who lives on the world map.
struct Character {
    std::string id, world_id;
    std::string type;         // "PC", "SUB_PC" or "NPC"
    std::string resource_id;  // the bundle
    std::string skeleton_data_name;
    std::string name;  // as the talk box shows it
    std::string skin_name;
    std::string idle_script_names,
        click_script_names;                 // what he may do by himself, and when he is tapped; "null" for nothing
    std::string dialog_skeleton_data_name;  // in the talk box

    bool IsIdleScriptNull() const { return idle_script_names == "null"; }
    bool IsClickScriptNull() const { return click_script_names == "null"; }
    int IdleScriptCount() const { return int(_idleScripts.size()); }
    std::optional<std::string> RandomIdleScriptName() const;  // none when the row has no such column
    std::optional<std::string> RandomClickScriptName() const;

    const std::string& GetKey() const { return id; }
    void Describe(Fields& field);
    void DecodeFromCustomData(const Json& json);

private:
    std::vector<std::string> _idleScripts, _clickScripts;
};

// The name of a character. No table has them.
struct Npc {
    std::string id, name;

    const std::string& GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
