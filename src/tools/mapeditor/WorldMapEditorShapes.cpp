/*
 * Turns the shapes of the map editor into JSON for the map file. Cells go through one helper, so
 * they look the same in polygons and directions.
 */
#include "tools/mapeditor/WorldMapEditorShapes.h"

#include "engine/values/Text.h"
#include "world/map/BaseMapObjectData.h"

// Map files hold texts only.
static Json JsonOfCell(TileIndexer cell) {
    return Json::Object().Set("x", Text::From(cell.x)).Set("y", Text::From(cell.y));
}

Json WorldMapEditorPolygon::ToJson() const {
    Json names = Json::Array(), indexes = Json::Array();
    // "Idle_1,Idle_2" becomes an array of two names.
    for (const std::string& name : Text::Split(_areaNames, ',')) names.Add(name);
    for (const TileIndexer cell : indexList) indexes.Add(JsonOfCell(cell));
    Json node = Json::Object().Set("names", names);
    // Without corners the key is left out, rather than written with an empty array.
    if (!indexList.empty()) node.Set("indexes", indexes);
    return node;
}

Json WorldMapEditorPolygonDirection::ToJson() const {
    // The direction is written as the number of its enum member, so renumbering the enum would
    // change what saved files mean.
    return Json::Object().Set("index", JsonOfCell(index)).Set("direction", Text::From(int(_direction)));
}

Json BaseWorldMapEditorContainerAnimationScriptPair::ToJson() const {
    // Indexed by the value of ECharacterType: the order must match the enum, and a new member
    // needs an entry here.
    static constexpr const char* CHARACTERS[] = {"NONE", "PC", "NPC"};
    return Json::Object()
        .Set("popup_name", _popupName)
        .Set("picture_name", _pictureName)
        .Set("script_name", _scriptName)
        .Set("animation_name", _animationName)
        .Set("with_character_type", CHARACTERS[int(_withCharacterType)]);
}
