/*
 * Draws a grid of long thin rectangles, either evenly spaced or at listed offsets. Lines works out
 * a point and a direction for each line in the object's own space, and Draw turns these into
 * rectangles in the world.
 */
#include "tools/mapeditor/GizmoGrid.h"

#include <cmath>

#include "engine/drawing/DrawList.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(GizmoGrid);

void GizmoGrid::Describe(Fields& field) {
    Renderer::Describe(field);
    FIELDS(field, _gridType, _z, _lineColor, _pivotX, _pivotY, _angle, _verticalLine, _horiziontalLine, _spaceWidth,
           _spaceHeight, _verticalLineCount, _horizontalLineCount);
}

std::vector<GizmoGrid::Line> GizmoGrid::Lines() const {
    const float angle = ToRadians(_angle);
    // At angle 0 along is (1, 0) and across is (0, 1), so vertical lines are spread along x and
    // run along y.
    const Vector2 along{std::cos(angle), std::sin(angle)}, across{-along.y, along.x};
    std::vector<Line> lines;
    const auto addEvenly = [&](Vector2 way, Vector2 direction, float pivot, float space, unsigned count) {
        // Goes outwards from the pivot: a count of 5 gives 0, then one and two spaces to either
        // side.
        for (unsigned i = 0; i < (count + 1) / 2; ++i) {
            lines.push_back({way * (pivot + float(i) * space), direction});
            if (i > 0) lines.push_back({way * (pivot - float(i) * space), direction});
        }
    };
    if (_gridType == EGridType::SPACE) {
        addEvenly(along, across, _pivotX, _spaceWidth, _verticalLineCount);
        addEvenly(across, along, _pivotY, _spaceHeight, _horizontalLineCount);
    } else if (_gridType == EGridType::CUSTUME) {
        for (const float offset : _verticalLine) lines.push_back({along * (offset + _pivotX), across});
        for (const float offset : _horiziontalLine) lines.push_back({across * (offset + _pivotY), along});
    }
    return lines;
}

void GizmoGrid::Draw(DrawList& list) {
    for (const Line& line : Lines()) {
        // Lays the rectangle's x axis along the line, so it reaches equally far both ways from the
        // point.
        const Matrix place{line.direction, Vector2(-line.direction.y, line.direction.x), {0, 0, 1}, {line.point, _z}};
        list.AddRectangle(transform->ToWorld() * place, {-REACH, -WIDTH / 2, 2 * REACH, WIDTH}, _lineColor);
    }
}
