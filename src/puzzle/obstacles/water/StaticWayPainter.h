#pragma once

#include <vector>

#include "engine/objects/Object.h"

class IStaticWayDrawable;

// Draws paint and sea, whose pieces depend on their neighbours of the same type.
// Not built: water on the board
class StaticWayPainter {
public:
    void DrawStaticWay(const std::vector<Ref<IStaticWayDrawable>>& /*tiles*/, int /*cell*/, int /*type*/,
                       bool /*redrawsNeighbours*/) {}
};
