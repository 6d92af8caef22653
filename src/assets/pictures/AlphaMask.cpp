/*
 * Treats pictures as flat lists of 32-bit pixels, row after row. A sprite's rectangle is cut out
 * of its sheet into such a list, which either fills a texture of the same size or lends its top
 * byte, the alpha, to another picture.
 */
#include "assets/pictures/AlphaMask.h"

#include "engine/drawing/Sprite.h"

std::vector<std::uint32_t> AlphaMask::PixelsOf(const Sprite& sprite) {
    const auto sheet = sprite.GetTexture();
    const auto& all = sheet->Pixels();
    const Rect& part = sprite.pixels;
    std::vector<std::uint32_t> own;
    for (int row = 0; row < int(part.height); ++row) {
        // Rows of the sheet lie a whole sheet width apart: in one 100 wide, row 2 of a part at
        // (10, 5) starts at (5 + 2) * 100 + 10 = 710.
        const auto start = all.begin() + (int(part.y) + row) * sheet->Width() + int(part.x);
        own.insert(own.end(), start, start + int(part.width));
    }
    return own;
}

Ref<Texture> AlphaMask::TextureOf(const Sprite& sprite) {
    const auto texture = Texture::Create(int(sprite.pixels.width), int(sprite.pixels.height));
    texture->SetPixels(0, 0, texture->Width(), texture->Height(), PixelsOf(sprite));
    return texture;
}

void AlphaMask::Apply(const std::vector<std::uint32_t>& mask, Texture& picture) {
    constexpr std::uint32_t ALPHA = 0xff000000;
    std::vector<std::uint32_t> pixels = picture.Pixels();
    if (pixels.size() != mask.size()) return;
    for (std::size_t i = 0; i < pixels.size(); ++i) pixels[i] = (pixels[i] & ~ALPHA) | (mask[i] & ALPHA);
    picture.SetPixels(0, 0, picture.Width(), picture.Height(), pixels);
}
