/*
 * Reads one tile; a missing index becomes cell (0, 0).
 */
#include "world/map/Tile.h"

#include "world/map/MapFile.h"

Tile::Tile(const Json& record) : Index(MapFile::ReadCell(record["index"])), Name(MapFile::ReadName(record["name"])) {}
