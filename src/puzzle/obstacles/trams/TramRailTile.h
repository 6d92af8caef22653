#pragma once

#include "puzzle/board/BoardTile.h"

// The rails of a tram.
class TramRailTile : public BoardTile {};
