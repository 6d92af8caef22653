#pragma once

#include "engine/Graphic.h"
#include "engine/Sprite.h"

// A picture, or a plain coloured area when it has no sprite.
class Image : public Graphic {
public:
    enum class EMode { SIMPLE, SLICED, TILED, FILLED };
    enum class EFill { HORIZONTAL, VERTICAL, RADIAL };

    Ref<Sprite> sprite;
    EMode mode = EMode::SIMPLE;
    EFill fillBy = EFill::HORIZONTAL;
    bool fillFromEnd = false;            // from the right, from above, or counter-clockwise
    float fill = 1;                      // 0 to 1
    bool keepsAspect = false;

    void SetNativeSize();
    Vector2 PreferredSize() const override;

    void Draw(DrawList& list, float alpha) override;
    void Describe(Fields& field) override;
};
