#pragma once

#include "puzzle/board/BoardTile.h"

// Paint on a cell.
class PaintTile : public BoardTile {};
