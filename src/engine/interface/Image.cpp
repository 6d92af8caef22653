#include "engine/interface/Image.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "engine/drawing/DrawList.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(Image);

void Image::SetNativeSize() {
    if (sprite) GetRect().SetSize(sprite->Size());
}

Vector2 Image::PreferredSize() const {
    if (!sprite) return Graphic::PreferredSize();
    if (mode != EMode::SLICED) return sprite->Size();
    const auto& border = sprite->border;  // the middle can shrink to nothing
    return Vector2{border.left + border.right, border.bottom + border.top} / sprite->pixelsPerUnit;
}

void Image::Draw(DrawList& list, float alpha) {
    _picture.Follow(sprite);
    const Matrix& place = transform->ToWorld();
    Rect area = GetRect().GetRect();
    Color shown = color.WithAlpha(color.a * alpha);
    if (_picture && keepsAspect && (mode == EMode::SIMPLE || mode == EMode::FILLED)) {
        Vector2 own = _picture.Size(), middle = area.Center();
        float scale = std::min(area.width / own.x, area.height / own.y);
        area = {middle.x - own.x * scale / 2, middle.y - own.y * scale / 2, own.x * scale, own.y * scale};
    }
    if (mode == EMode::FILLED) return DrawFilled(list, area, shown);
    if (!_picture) return list.AddRectangle(place, area, shown);
    if (mode == EMode::SLICED) return list.AddSliced(place, area, _picture, shown);
    if (mode == EMode::TILED) return list.AddTiled(place, area, _picture, shown);
    list.AddPicture(place, area, _picture, shown);
}

void Image::DrawFilled(DrawList& list, const Rect& area, Color shown) const {
    float part = Clamp01(fill), from = fillFromEnd ? 1 - part : 0, to = from + part;
    std::array<Vector2, 7> outline;
    size_t count = 0;
    if (part <= 0) return;
    if (fillBy != EFill::RADIAL || part >= 1) {
        Vector2 low, high{1, 1};
        if (fillBy == EFill::HORIZONTAL) low.x = from, high.x = to;
        if (fillBy == EFill::VERTICAL) low.y = from, high.y = to;
        for (Vector2 corner : {low, Vector2{high.x, low.y}, high, Vector2{low.x, high.y}}) outline[count++] = corner;
    } else {
        // A hand sweeps over the corners of the rectangle, clockwise from the top.
        constexpr Vector2 CORNERS[] = {{1, 1}, {1, 0}, {0, 0}, {0, 1}};
        float angle = part * 2 * std::numbers::pi_v<float>;
        Vector2 hand{std::sin(angle), std::cos(angle)};
        hand = hand / std::max(std::abs(hand.x), std::abs(hand.y));
        outline[count++] = {0.5f, 0.5f};
        outline[count++] = {0.5f, 1};
        for (int corner = 0; corner < 4 && part > 0.125f + 0.25f * float(corner); ++corner)
            outline[count++] = CORNERS[corner];
        outline[count++] = Vector2{0.5f, 0.5f} + hand / 2;
        if (fillFromEnd)
            for (Vector2& point : outline) point.x = 1 - point.x;
    }
    list.AddPiece(transform->ToWorld(), area, _picture, std::span(outline).first(count), shown);
}

void Image::Describe(Fields& field) {
    Graphic::Describe(field);
    FIELDS(field, sprite, mode, fillBy, fillFromEnd, fill, keepsAspect);
}
