#pragma once

#include "engine/ComponentClasses.h"
#include "puzzle/board/BoardTile.h"

// Ice on a cell, one to five levels thick.
class IceTile : public BoardTile {};

inline const bool knowsIceTile = ComponentClasses::Add<IceTile>("IceTile");
