#include "world/map/AnimalData.h"

#include "world/map/MapFile.h"

AnimalData::AnimalData(const Json& node) {
    const int kind = node["type"].AsInt();
    if (node.Has("type") && kind >= 0 && kind < int(EWalkingAnimalType::UNKNOWN)) type = EWalkingAnimalType(kind);

    for (const Json path : MapFile::ReadList(node, "paths", MapFile::MAX_CELLS).Items()) {
        if (!path.IsObject()) throw MapFile::Violation("an animal's path is not an object");
        positionList.push_back({MapFile::ReadCell(path["index"]), EWalkingAnimalDirection(path["direction"].AsInt())});
    }
}
