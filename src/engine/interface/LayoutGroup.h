#pragma once

#include <vector>

#include "engine/interface/RectTransform.h"
#include "engine/objects/Component.h"
#include "engine/values/EnumNames.h"

// Lays its active children out in a row, a column or a grid. A child is placed when its place in the layout has
// changed; until then it may move as it likes.
class LayoutGroup : public Component {
public:
    enum class EKind { HORIZONTAL, VERTICAL, GRID };

    LayoutGroup();
    ~LayoutGroup() override;

    EKind kind = EKind::VERTICAL;
    Vector2 spacing;
    float left = 0, right = 0, top = 0, bottom = 0;
    Vector2 align{0.5f, 1};          // the children's alignment as a block, 0 to 1 from the lower left
    Vector2 cell{100, 100};          // a grid's cell size
    int columns = 0;                 // of a grid; 0 fills the width
    bool sizesChildren = false;      // children take their preferred size
    bool stretchesChildren = false;  // children share the spare length, and fill the other axis
    bool fitsItself = false;         // resizes itself to its children: a row's width, else the height

    void Layout();  // places every child anew
    Vector2 PreferredSize() const;

    void Describe(Fields& field) override;

private:
    friend class RectTransform;
    struct Placement {
        Ref<RectTransform> control;
        Rect area;  // within the group
        bool operator==(const Placement&) const = default;
    };

    void Arrange();
    void ArrangeLine(const Rect& area);
    void ArrangeGrid(const Rect& area);
    void Place(RectTransform& control, const Rect& area);
    Vector2 SizeOf(const RectTransform& control) const;
    int Columns() const;
    template <class Visit> void ForEachControl(const Visit& visit) const;

    RectTransform* _rect;
    Rect _whole;                         // the group's rectangle when it was laid out last
    std::vector<Placement> _placements;  // the result of the last layout
    size_t _count = 0;                   // the placements made in this layout pass
};

constexpr EnumNames NamesOf(LayoutGroup::EKind) { return MembersOf<LayoutGroup::EKind>(); }
