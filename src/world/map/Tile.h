#pragma once

#include <string>
#include <utility>

#include "world/TileIndexer.h"

class Json;

// One cell of the ground or of a cover, as the map file has it.
struct Tile {
    Tile(int x, int y, std::string name) : Index{x, y}, Name(std::move(name)) {}
    explicit Tile(const Json& record);

    TileIndexer Index;
    std::string Name;  // of its sprite; empty for a hole, where nothing is drawn and nobody walks
};
