#pragma once

#include "engine/drawing/Picture.h"
#include "engine/files/Asset.h"

// A part of a texture that is drawn as one picture.
class Sprite : public Asset, public Picture {
public:
    explicit Sprite(Picture picture) : Picture(std::move(picture)) {}
    static Ref<Sprite> Create(Ref<Texture> texture, Rect pixels, Vector2 pivot = {0.5f, 0.5f}, float pixelsPerUnit = 1);

    const std::shared_ptr<Texture::Image>& GetImage() const { return image; }
    Ref<Texture> GetTexture() const;  // all of it, with the other sprites of the sheet
};
