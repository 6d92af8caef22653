#include "engine/interface/RectTransform.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/Guard.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/LayoutGroup.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(RectTransform);

namespace {

constexpr Vector2 Times(Vector2 a, Vector2 b) { return {a.x * b.x, a.y * b.y}; }

bool isSettled = false;  // nobody needs to ask

}  // namespace

RectTransform::RectTransform() {
    transform->_rect = this;
    OnPlaced();
}

RectTransform::~RectTransform() {
    transform->_rect = nullptr;
    if (_canvas || _group) std::erase(Arranging(), this);
}

// Canvases and groups in the order in which they were made, so that outer ones mostly come first.
std::vector<const RectTransform*>& RectTransform::Arranging() {
    static auto* arranging = new std::vector<const RectTransform*>;
    return *arranging;
}

void RectTransform::SettleAll() {
    for (size_t i = 0; i < Arranging().size(); ++i)
        if (Arranging()[i]->gameObject->IsActive()) Arranging()[i]->Settle();
}

RectTransform::Settled::Settled() {
    SettleAll();
    _outer = std::exchange(isSettled, true);
}

RectTransform::Settled::~Settled() { isSettled = _outer; }

void RectTransform::Settle() const {
    if (isSettled) return;
    isSettled = true;  // layout asks for sizes itself
    Guarded(*this, "layout", [&] { Settle(*transform); });
    isSettled = false;
}

bool RectTransform::Settle(const Transform& place) {
    const bool isWithinCanvas = place._parent && Settle(*place._parent);
    const RectTransform* rect = place._rect;
    if (!rect) return isWithinCanvas;
    if (rect->_canvas && !isWithinCanvas) rect->_canvas->Fit();
    if (rect->_group) rect->_group->Arrange();
    return isWithinCanvas || rect->_canvas;
}

Rect RectTransform::OuterRect() const {
    const Transform* parent = transform->_parent;
    return parent && parent->_rect ? parent->_rect->RectNow() : Rect();
}

Vector2 RectTransform::AnchorArea() const {
    return _anchorMin == _anchorMax ? Vector2() : Times(_anchorMax - _anchorMin, OuterRect().Size());
}

Vector2 RectTransform::AnchorPoint() const {
    const Rect outer = OuterRect();
    return Vector2(outer.x, outer.y) + Times(_anchorMin + Times(_anchorMax - _anchorMin, _pivot), outer.Size());
}

Vector2 RectTransform::SizeNow() const { return AnchorArea() + _sizeDelta; }

Rect RectTransform::RectNow() const {
    const Vector2 size = SizeNow();
    return {-_pivot.x * size.x, -_pivot.y * size.y, size.x, size.y};
}

void RectTransform::OnPlaced() { _anchored = Vector2(transform->_position) - AnchorPoint(); }
Vector3 RectTransform::Placed() const { return {AnchorPoint() + _anchored, transform->_position.z}; }

void RectTransform::SetAnchors(Vector2 min, Vector2 max) {
    if (min == _anchorMin && max == _anchorMax) return;
    const Vector2 size = Size();
    _anchorMin = min;
    _anchorMax = max;
    _sizeDelta = size - AnchorArea();
    transform->Invalidate();
}

void RectTransform::SetPivot(Vector2 pivot) {
    _pivot = pivot;
    transform->Invalidate();
}

void RectTransform::SetAnchoredPosition(Vector2 position) {
    if (position == _anchored) return;
    _anchored = position;
    transform->Invalidate();
}

void RectTransform::SetSizeDelta(Vector2 size) {
    if (size == _sizeDelta) return;
    _sizeDelta = size;
    transform->Invalidate();
}

Vector2 RectTransform::AnchoredPosition() const {
    Settle();
    return _anchored;
}

Vector2 RectTransform::OffsetMin() const { return AnchoredPosition() - Times(_sizeDelta, _pivot); }
Vector2 RectTransform::OffsetMax() const { return OffsetMin() + _sizeDelta; }

void RectTransform::SetOffsets(Vector2 min, Vector2 max) {
    SetSizeDelta(max - min);
    SetAnchoredPosition(min + Times(_sizeDelta, _pivot));
}

Vector2 RectTransform::Size() const {
    Settle();
    return SizeNow();
}

void RectTransform::SetSize(Vector2 size) {
    Settle();
    SetSizeDelta(size - AnchorArea());
}

Rect RectTransform::GetRect() const {
    Settle();
    return RectNow();
}

Rect RectTransform::WorldRect() const {
    const Rect rect = GetRect();
    const Matrix& toWorld = transform->ToWorld();
    Vector2 min = toWorld.Point({rect.x, rect.y}), max = min;
    for (Vector2 corner :
         {Vector2(rect.Right(), rect.y), Vector2(rect.x, rect.Top()), Vector2(rect.Right(), rect.Top())}) {
        corner = toWorld.Point(corner);
        min = {std::min(min.x, corner.x), std::min(min.y, corner.y)};
        max = {std::max(max.x, corner.x), std::max(max.y, corner.y)};
    }
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

bool RectTransform::Contains(Vector2 worldPoint) const {
    Settle();
    return ContainsNow(worldPoint);
}

bool RectTransform::ContainsNow(Vector2 worldPoint) const {
    const Matrix& toWorld = transform->ToWorld();
    const Vector2 right = toWorld.right, up = toWorld.up, way = worldPoint - Vector2(toWorld.origin);
    const float area = right.x * up.y - right.y * up.x;
    if (area == 0) return false;  // nobody hits what is flat
    return RectNow().Contains({(way.x * up.y - way.y * up.x) / area, (right.x * way.y - right.y * way.x) / area});
}

void RectTransform::Describe(Fields& field) {
    FIELDS(field, _anchorMin, _anchorMax, _pivot);
    field("anchoredPosition", _anchored);
    FIELDS(field, _sizeDelta);
    transform->Invalidate();
}
