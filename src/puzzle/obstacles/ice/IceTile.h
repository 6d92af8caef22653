#pragma once

#include "puzzle/board/BoardTile.h"

// Ice on a cell, one to five levels thick.
class IceTile : public BoardTile {};
