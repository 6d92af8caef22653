#pragma once

#include <memory>

#include "engine/Asset.h"
#include "engine/Math.h"
#include "engine/Texture.h"

// A part of a texture that is drawn as one picture.
class Sprite : public Asset {
public:
    struct Border {
        float left = 0, bottom = 0, right = 0, top = 0;
    };

    static Ref<Sprite> Create(Ref<Texture> texture, Rect pixels, Vector2 pivot = {0.5f, 0.5f}, float pixelsPerUnit = 1);

    Rect pixels;                         // in the texture, from its lower left corner
    Vector2 pivot{0.5f, 0.5f};           // 0 to 1 within the picture
    float pixelsPerUnit = 1;
    Border border;                       // pixels that keep their size when the sprite is drawn sliced

    Vector2 Size() const { return pixels.Size() / pixelsPerUnit; }      // in units
    const std::shared_ptr<Texture::Image>& GetImage() const { return _image; }

private:
    std::shared_ptr<Texture::Image> _image;
};
