/*
 * Loads the sprite sheets of a stage ahead of play, a fixed set and those that StageSheets picks
 * from the stage data, and finds single sprites by name. The stage data must therefore be set
 * before LoadResources.
 */
#include "puzzle/InGameResourceManager.h"

#include "core/GameConfig.h"
#include "engine/Log.h"
#include "engine/files/Resources.h"
#include "puzzle/stage/StageDataManager.h"
#include "puzzle/stage/StageSheets.h"

void InGameResourceManager::LoadResources() const {
    for (const char* sheet :
         {"blocks", "boardTile_default", "effects", "interface", "goals", "character", "environment"})
        Resources::LoadAll<Sprite>(sheet);
    for (const std::string& sheet : StageSheets::Of(StageDataManager::it().stageData))
        Resources::LoadAll<Sprite>(sheet);
}

Ref<Sprite> InGameResourceManager::GetSprite(std::string_view name, std::string_view prefix) const {
    // The null data pointer marks an omitted prefix. With prefix "a" and name "b" the key is
    // "a_b", without a prefix just "b".
    const std::string key = prefix.data() ? std::string(prefix) + "_" + std::string(name) : std::string(name);
    const Ref<Sprite> sprite = Resources::Has(key) ? Resources::Load<Sprite>(key) : nullptr;
    if (!sprite && !GameConfig::INGAME_MAP_EDITOR) Log::Error("(" + key + ") sprite name not exist");
    return sprite;
}
