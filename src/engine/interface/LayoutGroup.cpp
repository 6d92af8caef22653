#include "engine/interface/LayoutGroup.h"

#include <algorithm>

#include "engine/interface/Graphic.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(LayoutGroup);

LayoutGroup::LayoutGroup() : _rect(gameObject->GetOrAddComponent<RectTransform>().Get()) {
    _rect->_group = this;
    RectTransform::Arranging().push_back(_rect);
}

LayoutGroup::~LayoutGroup() {
    if (!transform->_rect) return;  // that went first
    _rect->_group = nullptr;
    if (!_rect->_canvas) std::erase(RectTransform::Arranging(), _rect);
}

template <class Visit> void LayoutGroup::ForEachControl(const Visit& visit) const {
    for (int i = 0; i < transform->ChildCount(); ++i) {
        const Transform& child = *transform->Child(i);
        if (child._rect && child.gameObject->IsActiveSelf()) visit(*child._rect);
    }
}

// The size that a child wants in the layout.
Vector2 LayoutGroup::SizeOf(const RectTransform& control) const {
    if (kind == EKind::GRID) return cell;
    const LayoutGroup* group = control._group;
    if (sizesChildren) {
        if (group) return group->PreferredSize();
        if (const auto graphic = control.gameObject->GetComponent<Graphic>()) return graphic->PreferredSize();
    }
    Vector2 size = control.SizeNow();
    if (group && group->fitsItself) {
        if (group->kind == EKind::HORIZONTAL) size.x = group->PreferredSize().x;
        else size.y = group->PreferredSize().y;
    }
    return size;
}

int LayoutGroup::Columns() const {
    if (columns > 0) return columns;
    const float width = _rect->SizeNow().x - left - right;
    return std::max(1, int((width + spacing.x + 0.01f) / (cell.x + spacing.x)));
}

Vector2 LayoutGroup::PreferredSize() const {
    Vector2 sum, largest;
    int count = 0;
    ForEachControl([&](const RectTransform& control) {
        const Vector2 size = SizeOf(control);
        if (count++) sum += spacing;
        sum += size;
        largest = {std::max(largest.x, size.x), std::max(largest.y, size.y)};
    });
    const Vector2 border(left + right, top + bottom);
    if (kind == EKind::HORIZONTAL) return border + Vector2(sum.x, largest.y);
    if (kind == EKind::VERTICAL) return border + Vector2(largest.x, sum.y);
    if (count == 0) return border;
    const int across = std::min(Columns(), count), down = (count + Columns() - 1) / Columns();
    return border + Vector2(across * (cell.x + spacing.x), down * (cell.y + spacing.y)) - spacing;
}

void LayoutGroup::Layout() {
    _placements.clear();
    _rect->Settle();
}

void LayoutGroup::Arrange() {
    if (!IsEnabled()) return;
    if (fitsItself) {
        Vector2 size = _rect->SizeNow();
        if (kind == EKind::HORIZONTAL) size.x = PreferredSize().x;
        else size.y = PreferredSize().y;
        _rect->SetSizeDelta(size - _rect->AnchorArea());
    }
    const Rect whole = _rect->RectNow();
    if (whole != _whole) _placements.clear();
    _whole = whole;
    _count = 0;
    const Rect area{whole.x + left, whole.y + bottom, whole.width - left - right, whole.height - top - bottom};
    if (kind == EKind::GRID) ArrangeGrid(area);
    else ArrangeLine(area);
    _placements.resize(_count);
}

// In a row from the left, in a column from above.
void LayoutGroup::ArrangeLine(const Rect& area) {
    const bool isRow = kind == EKind::HORIZONTAL;
    const auto along = [isRow](Vector2 size) { return isRow ? size.x : size.y; };

    int count = 0;
    float needed = 0;
    ForEachControl([&](const RectTransform& control) {
        needed += (count++ ? along(spacing) : 0) + (stretchesChildren && !sizesChildren ? 0 : along(SizeOf(control)));
    });
    const float unused = along(area.Size()) - needed;
    const float share = stretchesChildren ? unused / float(count) : 0;  // what each is made longer

    float start = stretchesChildren ? 0 : unused * (isRow ? align.x : 1 - align.y);
    ForEachControl([&](RectTransform& control) {
        Vector2 size = SizeOf(control);
        const float length = share + (stretchesChildren && !sizesChildren ? 0 : along(size));
        if (stretchesChildren) size = area.Size();
        if (isRow) Place(control, {area.x + start, area.y + (area.height - size.y) * align.y, length, size.y});
        else Place(control, {area.x + (area.width - size.x) * align.x, area.Top() - start - length, size.x, length});
        start += length + along(spacing);
    });
}

// Row by row from the upper left.
void LayoutGroup::ArrangeGrid(const Rect& area) {
    const Vector2 size = PreferredSize() - Vector2(left + right, top + bottom);
    const float x = area.x + (area.width - size.x) * align.x, y = area.y + (area.height - size.y) * align.y + size.y;
    const int across = Columns();
    int index = 0;
    ForEachControl([&](RectTransform& control) {
        const float column = float(index % across), row = float(index / across);
        Place(control, {x + column * (cell.x + spacing.x), y - row * (cell.y + spacing.y) - cell.y, cell.x, cell.y});
        ++index;
    });
}

void LayoutGroup::Place(RectTransform& control, const Rect& area) {
    const Placement placement{&control, area};
    if (_count == _placements.size()) _placements.emplace_back();
    Placement& last = _placements[_count++];
    if (last == placement) return;
    last = placement;
    control.SetSizeDelta(area.Size() - control.AnchorArea());
    const Vector2 pivot = control.Pivot();
    control.transform->SetLocalPosition(
        {area.x + area.width * pivot.x, area.y + area.height * pivot.y, control.transform->LocalPosition().z});
}

void LayoutGroup::Describe(Fields& field) {
    FIELDS(field, kind, spacing, left, right, top, bottom, align, cell, columns, sizesChildren, stretchesChildren,
           fitsItself);
}
