/*
 * Turns an animal record of the map file into a kind with its list of places, and draws a random
 * place for a kind from those that the object manager's area check accepts at that moment.
 */
#include "world/map/AnimalData.h"

#include "engine/values/Random.h"
#include "world/WorldMapManager.h"
#include "world/map/MapData.h"
#include "world/map/MapFile.h"
#include "world/objects/WorldObjectManager.h"

AnimalData::AnimalData(const Json& node) {
    const int kind = node["type"].AsInt();
    // A missing type would read as 0, which passes the range check, so the key itself must be
    // present; otherwise the kind stays UNKNOWN.
    if (node.Has("type") && kind >= 0 && kind < int(EWalkingAnimalType::UNKNOWN)) type = EWalkingAnimalType(kind);

    for (const Json path : MapFile::ReadList(node, "paths", MapFile::MAX_CELLS).Items()) {
        if (!path.IsObject()) throw MapFile::Violation("an animal's path is not an object");
        positionList.push_back({MapFile::ReadCell(path["index"]), EWalkingAnimalDirection(path["direction"].AsInt())});
    }
}

AnimalData::Position AnimalData::GetRandomPosition(EWalkingAnimalType type) {
    const auto map = WorldMapManager::Instance();
    const AnimalData* kind = map->Map()->AnimalData().Find(type);
    if (!kind) return {};
    std::vector<Position> open;
    for (const Position& place : kind->positionList)
        if (map->ObjectManager()->CheckArea(place.startingPos)) open.push_back(place);
    return open.empty() ? Position() : open[size_t(Random::Int(0, int(open.size())))];
}
