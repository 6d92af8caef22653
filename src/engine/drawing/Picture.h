#pragma once

#include <memory>

#include "engine/Math.h"
#include "engine/drawing/Texture.h"
#include "engine/objects/Object.h"

class Sprite;

// What a sprite looks like: a part of a texture. Copies share the texture's memory, so whoever draws a sprite
// keeps its picture, and goes on showing it when the asset is gone.
struct Picture {
    struct Border {
        float left = 0, bottom = 0, right = 0, top = 0;
        friend constexpr bool operator==(const Border&, const Border&) = default;
    };

    std::shared_ptr<Texture::Image> image;
    Rect pixels;                // in the texture, from its lower left corner
    Vector2 pivot{0.5f, 0.5f};  // 0 to 1 within the picture
    float pixelsPerUnit = 1;
    Border border;  // pixels that keep their size when the sprite is drawn sliced

    Vector2 Size() const { return pixels.Size() / pixelsPerUnit; }  // in units
    Rect Area() const;                                              // around the pivot, in units

    // For the field of a renderer: takes the sprite's picture as it is now, keeps the last one of a destroyed
    // sprite, and is empty for none.
    void Follow(const Ref<Sprite>& sprite);
    explicit operator bool() const { return image != nullptr; }
};
