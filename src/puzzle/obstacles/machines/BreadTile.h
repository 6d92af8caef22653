#pragma once

#include "puzzle/board/BoardTile.h"

// A slice of bread that a toaster has thrown onto a cell.
class BreadTile : public BoardTile {};
