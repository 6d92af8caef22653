#pragma once

#include "engine/objects/ComponentClasses.h"
#include "puzzle/board/BoardTile.h"

// A slice of bread that a toaster has thrown onto a cell.
// Not built: bread
class BreadTile : public BoardTile {};

inline const bool knowsBreadTile = ComponentClasses::Add<BreadTile>("BreadTile");
