#pragma once

#include <vector>

#include "engine/Math.h"
#include "engine/objects/Component.h"

class Canvas;
class CanvasScaler;
class LayoutGroup;

// The rectangle of an interface control within its parent's. Anchors are parts (0 to 1) of the parent's
// rectangle; the pivot is a part of the own one and stands where the Transform is. Whatever changed before, sizes and
// places are right within the call that asks.
class RectTransform : public Component {
public:
    RectTransform();
    ~RectTransform() override;

    Vector2 AnchorMin() const { return _anchorMin; }
    Vector2 AnchorMax() const { return _anchorMax; }
    Vector2 Pivot() const { return _pivot; }
    void SetAnchors(Vector2 min, Vector2 max);  // keeps anchored position and size
    void SetAnchors(Vector2 point) { SetAnchors(point, point); }
    void SetPivot(Vector2 pivot);

    Vector2 AnchoredPosition() const;  // from the anchors to the pivot
    void SetAnchoredPosition(Vector2 position);
    Vector2 SizeDelta() const { return _sizeDelta; }  // the size, beyond that of the anchors' rectangle
    void SetSizeDelta(Vector2 size);
    Vector2 OffsetMin() const;  // of the lower left and upper right corner from their anchors
    Vector2 OffsetMax() const;
    void SetOffsets(Vector2 min, Vector2 max);

    Vector2 Size() const;
    void SetSize(Vector2 size);  // whatever the anchors are
    Rect GetRect() const;        // around the pivot, in own units
    Rect WorldRect() const;      // the upright box around its corners
    bool Contains(Vector2 worldPoint) const;

    void Describe(Fields& field) override;

    // All canvases fill their views, all layout groups lay their controls out.
    static void SettleAll();
    // The same, and as long as this lives nothing asks whether the layout is still right: for drawing.
    class Settled {
    public:
        Settled();
        ~Settled();

    private:
        bool _outer;
    };

private:
    friend class Canvas;
    friend class CanvasScaler;
    friend class ControlSearch;
    friend class LayoutGroup;
    friend class Transform;

    void OnPlaced();         // the game wrote the transform's position
    Vector3 Placed() const;  // the transform's position after layout

    static std::vector<const RectTransform*>& Arranging();  // those with a canvas or a group

    // Brings all that its place and size depend on up to date. What follows takes things as they are.
    void Settle() const;
    static bool Settle(const Transform& place);  // true when the transform lies within a canvas
    Vector2 SizeNow() const;
    Rect RectNow() const;
    bool ContainsNow(Vector2 worldPoint) const;
    Rect OuterRect() const;  // the parent's rectangle; empty without a parent
    Vector2 AnchorArea() const;
    Vector2 AnchorPoint() const;  // the origin of the anchored position

    Vector2 _anchorMin{0.5f, 0.5f}, _anchorMax{0.5f, 0.5f}, _pivot{0.5f, 0.5f};
    Vector2 _anchored, _sizeDelta{100, 100};
    Canvas* _canvas = nullptr;  // these three are on the same object
    const CanvasScaler* _scaler = nullptr;
    LayoutGroup* _group = nullptr;
};
