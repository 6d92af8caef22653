#pragma once

#include "engine/objects/ComponentClasses.h"
#include "puzzle/board/BoardTile.h"

// Paint on a cell.
// Not built: paint
class PaintTile : public BoardTile {};

inline const bool knowsPaintTile = ComponentClasses::Add<PaintTile>("PaintTile");
