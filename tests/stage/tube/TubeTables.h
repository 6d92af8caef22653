#pragma once

#include <string>
#include <string_view>

#include "engine/values/Json.h"
#include "engine/values/OrderedMap.h"
#include "engine/values/Text.h"
#include "puzzle/stage/StageFileExporter.h"
#include "puzzle/stage/StageText.h"

// What a server needs for a tube of a test's own: the levels, the turns of a run, and what boxes hold.
namespace TubeTables {

inline void Use(OrderedMap<std::string, std::string>& tables, const std::string& levels, int turns,
                std::string_view rewards) {
    Json event = Json::Object().Set("id", 1).Set("campaign", 32).Set("initial_turn", turns);
    event.Set("like_effect_step", "0-10,11-25,26-60");
    tables.Set("diru1_tube_stage", levels);
    tables.Set("diru1_tube_event", Json::Array().Add(event).WriteCompact());
    tables.Set("tube_reward", std::string(rewards));
}

// Three alike, whose boxes are easy to reach.
inline std::string Levels(std::string_view rules) {
    Json rows = Json::Array();
    for (const int number : {101, 102, 103}) {
        const std::string id = Text::Format("TUBE_{0}", number);
        const std::string text = Text::Format("name {0}\ncolours 1 2 3\n{1}\nb box\nboard\n", id, std::string(rules)) +
                                 "    o o o o o o o o o . .\n    o o b o o o b o o . .\n    o o o o o o o o o . .\n"
                                 "    o o b o b o b o o . .\n    o o o o o o o o o . .\n    o o b o o o b o o . .\n"
                                 "    o o o o o o o o o . .\n";
        rows.Add(Json::Object()
                     .Set("number", number)
                     .Set("id", id)
                     .Set("tier", 1)
                     .Set("data", StageFileExporter::ToText(StageText::Read(text).value(), true)));
    }
    return rows.WriteCompact();
}

}  // namespace TubeTables
