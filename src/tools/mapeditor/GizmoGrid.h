#pragma once

#include <vector>

#include "engine/drawing/Renderer.h"
#include "engine/values/EnumNames.h"

// Lines across the whole view, in two directions at a right angle. Under a squashed parent they are those of the map's
// cells.
class GizmoGrid : public Renderer {
public:
    enum class EGridType { CUSTUME, SPACE };  // at listed offsets, or evenly spaced

    struct Line {
        Vector2 point, direction;  // of length 1
    };
    std::vector<Line> Lines() const;

    void Draw(DrawList& list) override;
    void Describe(Fields& field) override;

    EGridType _gridType = EGridType::CUSTUME;
    float _z = 0;
    Color _lineColor;
    float _pivotX = 0, _pivotY = 0;
    float _angle = 0;                                    // degrees
    std::vector<float> _verticalLine, _horiziontalLine;  // offsets
    float _spaceWidth = 100, _spaceHeight = 100;
    unsigned _verticalLineCount = 100, _horizontalLineCount = 100;  // an even one gives one line less

private:
    static constexpr float REACH = 16384;  // units that a line goes on in both directions: farther than any map
    static constexpr float WIDTH = 2;
};

constexpr EnumNames NamesOf(GizmoGrid::EGridType) { return MembersOf<GizmoGrid::EGridType>(); }
