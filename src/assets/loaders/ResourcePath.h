#pragma once

#include <string>
#include <string_view>

// Paths in the built-in content: GetPath(PREFAB, WORLD_MAP, "TileSet") is "Prefabs/WorldMap/TileSet".
namespace ResourcePath {

enum class EResourceType { PREFAB, IMAGE, FONT, SPINE };
enum class ESceneType { NONE, UI, IN_GAME, WORLD_MAP, WORLD_MAP_CHARACTER };

// Folders end with "/"; "" for an unknown number.
std::string GetTypePath(EResourceType type);
std::string GetSceneTypePath(ESceneType type);
std::string GetPath(EResourceType resourceType, ESceneType sceneType, std::string_view fileName);

}  // namespace ResourcePath
