#pragma once

#include <vector>

#include "core/QORBehaviour.h"
#include "engine/ComponentClasses.h"

// Shows what happens to the floor of the board.
class BoardEffector : public QORBehaviour {
public:
    void DisplayTileEdgeEffect(const std::vector<int>& /*cells*/, int /*look*/) {}       // around the cells
    void DisplayTileExplosionEffect(int /*cell*/) {}
};

inline const bool knowsBoardEffector = ComponentClasses::Add<BoardEffector>("BoardEffector");
