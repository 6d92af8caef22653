#pragma once

#include <vector>

#include "engine/objects/Object.h"

class IStaticWayDrawable;

// Draws paint and sea, whose pieces depend on their neighbours of the same type.
class StaticWayPainter {
public:
    // The tiles are those of all cells, none where there is none. Their shapes count from 0.
    void DrawStaticWay(const std::vector<Ref<IStaticWayDrawable>>& tiles, int cell, int type, bool redrawsNeighbours);
};
