#pragma once

#include <vector>

#include "world/TileIndexer.h"
#include "world/animals/EWalkingAnimal.h"

class Json;

// Where the walking animals of one kind may appear.
struct AnimalData {
    struct Position {
        TileIndexer startingPos;
        EWalkingAnimalDirection direction = EWalkingAnimalDirection::NONE;
        bool operator==(const Position&) const = default;
    };

    AnimalData() = default;
    explicit AnimalData(const Json& node);  // throws MapFile::Violation

    // One of the places of that kind in the open areas of the map that is shown; Position() when there is none.
    static Position GetRandomPosition(EWalkingAnimalType type);

    EWalkingAnimalType type = EWalkingAnimalType::UNKNOWN;
    std::vector<Position> positionList;
};
