#pragma once

#include <vector>

// Which picture piece a cell of a way shows (waterways, gullies, sea, shorelines, paint), and how far it is turned
// (degrees, counter-clockwise). Unturned, an end opens to the right, a curve joins bottom and left, a straight
// runs from left to right, and a straight with one open side is closed at the bottom.
namespace WayShapePainter {

struct WayShapeResult {
    int type = -1;  // of the piece; -1 for none
    float rotation = 0;
};

struct StaticWayShapeResult : WayShapeResult {
    bool leftTop = false, rightTop = false, leftBottom = false, rightBottom = false;  // inner corners to fill
};

// A path: the piece depends on the cells before and after. `position` is the cell's place in the path.
WayShapeResult DrawFlowingWay(int position, const std::vector<int>& way, int tileType, bool isCircular);

// A set of cells: the piece depends on which neighbours belong to it.
StaticWayShapeResult DrawStaticWay(int index, const std::vector<int>& way, int tileType);

}  // namespace WayShapePainter
