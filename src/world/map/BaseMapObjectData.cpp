/*
 * Fills the part that structures and carpets have in common from one record of the map file.
 * Names, cells and distances go through the bounded readers of MapFile, so a value beyond its
 * limit ends the whole reading with a Violation.
 */
#include "world/map/BaseMapObjectData.h"

#include "engine/values/Text.h"
#include "world/map/MapFile.h"

namespace {

// Takes the name or the number written as text: "PC" and "1" both give PC.
ECharacterType ReadScriptCharacter(const Json& value) {
    constexpr std::string_view NAMES[] = {"NONE", "PC", "NPC"};
    for (int number = 0; number < std::ssize(NAMES); ++number)
        if (value.View() == NAMES[number] || Text::ParseInt(value.View()) == number) return ECharacterType(number);
    throw MapFile::Violation("a script has no known \"with_character_type\"");
}

BaseMapObjectDataScript ReadObjectScript(const Json& entry) {
    using MapFile::ReadName;
    return {ReadName(entry["animation_name"]), ReadName(entry["script_name"]), ReadName(entry["popup_name"]),
            ReadName(entry["picture_name"]), ReadScriptCharacter(entry["with_character_type"])};
}

}  // namespace

BaseMapObjectData::BaseMapObjectData(const Json& node) {
    using namespace MapFile;
    Name = ReadName(node["name"]);
    ResourceName = ReadName(node["resource_name"]);
    AssetbundleName = ReadName(node["assetbundle_name"]);
    Index = ReadCell(node["index"]);
    DepthIndex = ReadCell(node["depth_index"]);
    DetailPosition = ReadPoint(node["detail_position"]);
    MissionUIPosition = ReadPoint(node["mission_ui_position"]);
    // The file counts this position from Index, and here it becomes a position on the map: an
    // offset of (0.5, 1) with Index (10, 20) gives (10.5, 21).
    if (const Json offset = node["destination_position"])
        DestPosition = ReadPoint(offset) + Vector2{float(Index.x), float(Index.y)};
    Interactable = node["interactable"].AsBool();
    IsIgnoreLandingPoint = node["isIgnoreLandingPoint"].AsBool();
    const Json edge = node["edge"];
    Edge = {ReadDistance(edge["x"]), ReadDistance(edge["y"]), ReadDistance(edge["w"]), ReadDistance(edge["h"])};
    LoadingPriority = node["loading_priority"].AsInt();

    for (const Json area : ReadList(node, "areas").Items()) {
        const auto cells = ReadIndexes(area);
        // All names of one record share a single list of cells.
        for (const Json name : ReadList(area, "names").Items()) Areas.Set(ReadName(name), cells);
    }
    for (const Json entry : ReadList(node, "scripts").Items()) {
        const BaseMapObjectDataScript script = ReadObjectScript(entry);
        // Scripts are looked up by animation, so a second one for the same animation refuses the
        // map.
        if (!ScriptData.Add(script.AnimationName, script))
            throw Violation(Text::Format("{0} has two scripts for \"{1}\"", Name, script.AnimationName));
    }
}
