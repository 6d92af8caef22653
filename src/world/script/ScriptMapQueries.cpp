/*
 * Answers questions that scripts ask about the world map, without changing it. The query functions
 * take the script's arguments and look up the manager concerned through WorldMapManager, or read
 * the player's map flags, which needs no open map. MAP_QUERIES lists them for the scripts.
 */
#include <map>
#include <string>

#include "data/model/ScriptQuery.h"
#include "world/TilePlaces.h"
#include "world/WorldMapManager.h"
#include "world/WorldMapUserFlagDataManager.h"
#include "world/WorldMapWeatherManager.h"
#include "world/characters/CharacterManager.h"
#include "world/characters/CharacterObject.h"
#include "world/objects/WorldObjectManager.h"
#include "world/script/WorldMapScriptEventManager.h"

// What scripts may ask about the world map that is open. Without one nothing and nobody is there.
namespace {

// A call without arguments asks for the empty id instead of failing.
std::string AskedId(const ScriptArguments& arguments) { return arguments.empty() ? "" : arguments[0].Text(); }

Ref<WorldObject> AskedObject(const ScriptArguments& id) {
    const auto map = WorldMapManager::Instance();
    return map && map->ObjectManager() ? map->ObjectManager()->GetObject(AskedId(id)) : nullptr;
}

Ref<CharacterObject> AskedCharacter(const ScriptArguments& id) {
    const auto map = WorldMapManager::Instance();
    return map && map->CharacterManager() ? map->CharacterManager()->GetCharacter(AskedId(id)) : nullptr;
}

ScriptValue GetObjectAnimationName(const ScriptArguments& id) {
    const auto object = AskedObject(id);
    return object ? object->CurrentAniId() : "";
}

// False stands both for an inactive object and for one that isn't there.
ScriptValue IsObjectActive(const ScriptArguments& id) {
    const auto object = AskedObject(id);
    return object && object->gameObject->IsActiveSelf();
}

ScriptValue CheckActorEnabled(const ScriptArguments& id) {
    const auto character = AskedCharacter(id);
    return character && character->IsEnable();
}

ScriptValue CheckActorFixed(const ScriptArguments& id) {
    const auto character = AskedCharacter(id);
    return character && character->fixedStatus;
}

// Without the character the cell is a default TileIndexer, so a script can read x and y in either
// case.
ScriptValue GetCharacterCurrentPosById(const ScriptArguments& id) {
    const auto character = AskedCharacter(id);
    const auto cell =
        character ? ExtensionMethod::ConvertToIndex(character->isoTransform()->Position()) : TileIndexer();
    return ScriptValue::Table({{"x", cell.x}, {"y", cell.y}});
}

// Takes an id, x, y and a table of cells by id: "a", 3, 5 and {b = {x = 4, y = 5}} ask about "a"
// and cell 3,5 with "b" at 4,5. All four are needed even without a map, since at() throws when one
// is missing and runs before the map is looked up.
ScriptValue CanComeTo(const ScriptArguments& arguments) {
    const auto cellOf = [](const ScriptValue& x, const ScriptValue& y) {
        return TileIndexer{int(x.Whole()), int(y.Whole())};
    };
    std::map<std::string, TileIndexer> others;
    for (const auto& [id, cell] : arguments.at(3).Entries()) others[id.Text()] = cellOf(cell["x"], cell["y"]);
    const auto map = WorldMapManager::Instance();
    return map && map->ScriptEventManager() &&
           map->ScriptEventManager()->CanComeTo(AskedId(arguments), cellOf(arguments.at(1), arguments.at(2)), others);
}

// Gives an empty text when there is no map or no weather manager.
ScriptValue GetCurrentWeather(const ScriptArguments&) {
    const auto map = WorldMapManager::Instance();
    return map && map->WeatherManager() ? map->WeatherManager()->GetWeather() : "";
}

ScriptValue GetOpeningAreaID(const ScriptArguments&) { return WorldMapUserFlagDataManager::Instance().OpeningAreaId(); }

ScriptValue GetCurrentBGM(const ScriptArguments&) {
    return WorldMapUserFlagDataManager::Instance().WorldMapBGMClipAtGroup();
}

// The first entry spells out its name because it differs from that of its function; the others
// hand just the function to Named.
const ScriptQuery MAP_QUERIES[] = {
    {"OpeningAreaID", GetOpeningAreaID},   ScriptQuery::Named<GetObjectAnimationName>(),
    ScriptQuery::Named<IsObjectActive>(),  ScriptQuery::Named<CheckActorEnabled>(),
    ScriptQuery::Named<CheckActorFixed>(), ScriptQuery::Named<GetCharacterCurrentPosById>(),
    ScriptQuery::Named<CanComeTo>(),       ScriptQuery::Named<GetCurrentWeather>(),
    ScriptQuery::Named<GetCurrentBGM>(),
};

}  // namespace
