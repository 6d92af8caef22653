/*
 * Builds a path from the folder of the kind, the folder of the scene and the file name. The tables
 * are indexed by the enum values, so their entries must keep the order of the enums.
 */
#include "assets/loaders/ResourcePath.h"

std::string ResourcePath::GetTypePath(EResourceType type) {
    constexpr const char* FOLDERS[] = {"Prefabs/", "Image/", "Fonts/", "Spines/"};
    // A negative number becomes a huge size_t and so gives "" as well.
    return size_t(type) < std::size(FOLDERS) ? FOLDERS[size_t(type)] : "";
}

std::string ResourcePath::GetSceneTypePath(ESceneType type) {
    constexpr const char* FOLDERS[] = {"", "UI/", "Ingame/", "WorldMap/", "WorldMap/Characters/"};
    return size_t(type) < std::size(FOLDERS) ? FOLDERS[size_t(type)] : "";
}

std::string ResourcePath::GetPath(EResourceType resourceType, ESceneType sceneType, std::string_view fileName) {
    return GetTypePath(resourceType) + GetSceneTypePath(sceneType) + std::string(fileName);
}
