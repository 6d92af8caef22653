/*
 * Places a picture around its pivot and copies a sprite's look into it, so that drawing can go on
 * without the sprite.
 */
#include "engine/drawing/Picture.h"

#include "engine/drawing/Sprite.h"

Rect Picture::Area() const {
    Vector2 size = Size();
    return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

void Picture::Follow(const Ref<Sprite>& sprite) {
    if (const Sprite* shown = sprite.Get()) {
        if (image != shown->image) image = shown->image;
        pixels = shown->pixels;
        pivot = shown->pivot;
        pixelsPerUnit = shown->pixelsPerUnit;
        border = shown->border;
    } else if (!sprite.WasDestroyed()) {
        // The image alone decides whether there is a picture, so the other fields may stay.
        image = nullptr;
    }
}
