#pragma once

#include "world/TileIndexer.h"

struct GridNode;

// The node of the world map's walk grid. Null where there is no map, and beside it.
const GridNode* NodeAtCell(TileIndexer cell);
