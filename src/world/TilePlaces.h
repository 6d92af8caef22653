#pragma once

#include "engine/Math.h"
#include "world/TileIndexer.h"

namespace ExtensionMethod {

// Tiles of the world map and places on its ground, which lies in x and z; halves go to the even tile.
Vector3 ConvertToIsoPosition(Vector2 tile);
Vector3 ConvertToIsoPosition(TileIndexer tile);
TileIndexer ConvertToIndex(Vector3 isoPosition);
TileIndexer ConvertToIndex(Vector2 tile);
Vector3 ConvertToWorldPosition(TileIndexer tile, float height = 0);  // where it is drawn, with its depth

}  // namespace ExtensionMethod
