#pragma once

#include <string>

#include "engine/Math.h"
#include "engine/values/OrderedMap.h"
#include "world/map/MapAreaData.h"

class Json;

// Who takes part in the script that a tap on an object starts.
enum class ECharacterType { NONE, PC, NPC };

// What a tap on an object opens while it shows one animation.
struct BaseMapObjectDataScript {
    std::string AnimationName, ScriptName, PopupName, PictureName;
    ECharacterType CharacterType = ECharacterType::NONE;
};

// A thing that stands or lies on the map, as the map file has it. Offsets are in world units.
struct BaseMapObjectData {
    explicit BaseMapObjectData(const Json& node);  // throws MapFile::Violation

    std::string Name;          // of a structure or carpet: the id of its row in world_structure
    std::string ResourceName;  // of its building in the world's bundle
    std::string AssetbundleName;
    TileIndexer Index;
    TileIndexer DepthIndex;  // moves the point by which it is sorted, but not its picture
    Vector2 DetailPosition;  // moves its picture
    Vector3 MissionUIPosition;
    Vector2 DestPosition;  // the cell where a visitor stops
    bool Interactable = false;
    CellLists Areas;  // by animation id: the cells that it blocks, counted from Index
    bool IsIgnoreLandingPoint = false;
    Rect Edge;  // bounds of its picture
    int LoadingPriority = 0;
    OrderedMap<std::string, BaseMapObjectDataScript> ScriptData;  // by animation id
};

// Missions switch structures and carpets on and off; those of the environment are always there.
struct StructureData : BaseMapObjectData {
    using BaseMapObjectData::BaseMapObjectData;
};
struct CarpetData : BaseMapObjectData {
    using BaseMapObjectData::BaseMapObjectData;
};
struct EnvStructureData : BaseMapObjectData {
    using BaseMapObjectData::BaseMapObjectData;
};
struct EnvCarpetData : BaseMapObjectData {
    using BaseMapObjectData::BaseMapObjectData;
};

// Kinds of world objects that can be told by their number.
namespace EWorldObjectUtil {

constexpr bool IsQuestWorldObject(int id) { return id >= 1 && id <= 59; }
constexpr bool IsRoad(int id) { return id == 64001; }

}  // namespace EWorldObjectUtil
