#pragma once

#include "engine/drawing/Sprite.h"
#include "engine/interface/Graphic.h"
#include "engine/values/EnumNames.h"

// A picture, or a plain coloured area when it has no sprite.
class Image : public Graphic {
public:
    enum class EMode { SIMPLE, SLICED, TILED, FILLED };
    enum class EFill { HORIZONTAL, VERTICAL, RADIAL };

    Ref<Sprite> sprite;
    EMode mode = EMode::SIMPLE;
    EFill fillBy = EFill::HORIZONTAL;
    bool fillFromEnd = false;  // from the right, from above, or counter-clockwise
    float fill = 1;            // 0 to 1
    bool keepsAspect = false;

    void SetNativeSize();
    Vector2 PreferredSize() const override;

    void Draw(DrawList& list, float alpha) override;
    void Describe(Fields& field) override;

private:
    void DrawFilled(DrawList& list, const Rect& area, Color shown) const;
    Picture _picture;  // what it shows, also after the sprite is gone
};

constexpr EnumNames NamesOf(Image::EMode) { return MembersOf<Image::EMode>(); }

constexpr EnumNames NamesOf(Image::EFill) { return MembersOf<Image::EFill>(); }
