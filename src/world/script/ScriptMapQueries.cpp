#include "data/model/ScriptQuery.h"
#include "world/TilePlaces.h"
#include "world/WorldMapManager.h"
#include "world/WorldMapUserFlagDataManager.h"
#include "world/WorldMapWeatherManager.h"
#include "world/characters/CharacterManager.h"
#include "world/characters/CharacterObject.h"
#include "world/objects/WorldObjectManager.h"

// What scripts may ask about the world map that is open. Without one nothing and nobody is there.
namespace {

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

ScriptValue GetCharacterCurrentPosById(const ScriptArguments& id) {
    const auto character = AskedCharacter(id);
    const auto cell =
        character ? ExtensionMethod::ConvertToIndex(character->isoTransform()->Position()) : TileIndexer();
    return ScriptValue::Table({{"x", cell.x}, {"y", cell.y}});
}

ScriptValue GetCurrentWeather(const ScriptArguments&) {
    const auto map = WorldMapManager::Instance();
    return map && map->WeatherManager() ? map->WeatherManager()->GetWeather() : "";
}

ScriptValue GetOpeningAreaID(const ScriptArguments&) { return WorldMapUserFlagDataManager::Instance().OpeningAreaId(); }

ScriptValue GetCurrentBGM(const ScriptArguments&) {
    return WorldMapUserFlagDataManager::Instance().WorldMapBGMClipAtGroup();
}

const ScriptQuery MAP_QUERIES[] = {
    {"OpeningAreaID", GetOpeningAreaID},     ScriptQuery::Named<GetObjectAnimationName>(),
    ScriptQuery::Named<IsObjectActive>(),    ScriptQuery::Named<CheckActorEnabled>(),
    ScriptQuery::Named<CheckActorFixed>(),   ScriptQuery::Named<GetCharacterCurrentPosById>(),
    ScriptQuery::Named<GetCurrentWeather>(), ScriptQuery::Named<GetCurrentBGM>(),
};

}  // namespace
