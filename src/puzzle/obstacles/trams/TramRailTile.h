#pragma once

#include "engine/objects/ComponentClasses.h"
#include "puzzle/board/BoardTile.h"

// The rails of a tram.
// Not built: trams
class TramRailTile : public BoardTile {};

inline const bool knowsTramRailTile = ComponentClasses::Add<TramRailTile>("TramRailTile");
