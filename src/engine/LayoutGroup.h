#pragma once

#include "engine/Component.h"
#include "engine/Math.h"

// Lays its active children out in a row, a column or a grid. Sizes are right within the call that asks.
class LayoutGroup : public Component {
public:
    enum class EKind { HORIZONTAL, VERTICAL, GRID };

    EKind kind = EKind::VERTICAL;
    Vector2 spacing;
    float left = 0, right = 0, top = 0, bottom = 0;
    Vector2 align{0.5f, 1};              // of the whole within the rectangle, 0 to 1 from the lower left
    Vector2 cell{100, 100};              // of a grid
    int columns = 0;                     // of a grid; 0 fills the width
    bool sizesChildren = false;          // children take their preferred size
    bool stretchesChildren = false;      // children fill what is left
    bool fitsItself = false;             // takes the size its children need

    void Layout();
    Vector2 PreferredSize() const;

    void Describe(Fields& field) override;

protected:
    void OnEnable() override;
    void LateUpdate() override;
};
