#pragma once

#include "puzzle/board/WayShapePainter.h"

// A tile whose picture depends on which of its neighbours are of its kind: sea, paint.
class IStaticWayDrawable {
public:
    virtual ~IStaticWayDrawable() = default;
    virtual void Draw(const WayShapePainter::StaticWayShapeResult& shape) = 0;
};
