#pragma once

#include "engine/Component.h"
#include "engine/Math.h"

// The rectangle of an interface control within its parent's. Anchors are parts (0 to 1) of the parent's
// rectangle; the pivot is a part of the own one and stands where the Transform is.
class RectTransform : public Component {
public:
    RectTransform();
    ~RectTransform() override;

    Vector2 AnchorMin() const { return _anchorMin; }
    Vector2 AnchorMax() const { return _anchorMax; }
    Vector2 Pivot() const { return _pivot; }
    void SetAnchors(Vector2 min, Vector2 max);       // keeps anchored position and size
    void SetPivot(Vector2 pivot);

    Vector2 AnchoredPosition() const;                // from the anchors to the pivot
    void SetAnchoredPosition(Vector2 position);
    Vector2 SizeDelta() const { return _sizeDelta; } // the size, beyond that of the anchors' rectangle
    void SetSizeDelta(Vector2 size);
    Vector2 OffsetMin() const;                       // of the lower left and upper right corner from their anchors
    Vector2 OffsetMax() const;
    void SetOffsets(Vector2 min, Vector2 max);

    Vector2 Size() const;
    void SetSize(Vector2 size);                      // whatever the anchors are
    Rect GetRect() const;                            // around the pivot, in own units
    Rect WorldRect() const;                          // that encloses its corners
    bool Contains(Vector2 worldPoint) const;

    void Describe(Fields& field) override;

private:
    friend class Transform;
    void OnPlaced();                                 // the game wrote the transform's position
    Vector3 Placed() const;                          // the transform's position after layout

    Vector2 _anchorMin{0.5f, 0.5f}, _anchorMax{0.5f, 0.5f}, _pivot{0.5f, 0.5f};
    Vector2 _anchored, _sizeDelta{100, 100};
};
