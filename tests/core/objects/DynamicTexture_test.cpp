/*
 * Packs pictures into one sheet with a gap around each and checks both their places and their
 * pixels.
 */
#include "core/objects/DynamicTexture.h"

#include "Headless.h"
#include "engine/drawing/Sprite.h"

namespace {

class Atlases : public Headless {};

TEST_F(Atlases, PackWhatFitsAndKeepItsPixels) {
    const auto plain = [](const char* name, int width, int height, uint32_t color) -> const Texture& {
        const auto picture = Texture::Create(width, height);
        picture->SetPixels(0, 0, width, height, std::vector(width * height, color));
        picture->name = name;
        return *picture;
    };
    // The gap of 2 is added on all sides, so a takes 96 + 4 = 100 pixels each way. Beside it b
    // would need 100 + 200 of 256, so it starts a new row at 100. The wide one would need 220 + 90
    // rows and is left out.
    DynamicTexture atlas(256, 256, 2);
    atlas.SetTexture(plain("a", 96, 96, 0xff0000ff));
    atlas.SetTexture(plain("b", 196, 116, 0xff00ff00));
    atlas.SetTexture(plain("wide", 246, 86, 0xffff0000));
    // The name is already taken, so the first picture stays.
    atlas.SetTexture(plain("a", 4, 4, 0xffffffff));
    EXPECT_EQ(atlas.GetSprite("a")->pixels, Rect(0, 0, 100, 100));
    EXPECT_EQ(atlas.GetSprite("b")->pixels, Rect(0, 100, 200, 120));
    EXPECT_FALSE(atlas.GetSprite("wide"));

    const auto& pixels = atlas.sheet()->GetTexture()->Pixels();
    EXPECT_EQ(pixels[2 * 256 + 2], 0xff0000ff);
    EXPECT_EQ(pixels[101 * 256 + 2] >> 24, 0u);
    // The last pixel of b: row 100 + 2 + 115, column 2 + 195. One column further the gap begins,
    // which is transparent.
    EXPECT_EQ(pixels[217 * 256 + 197], 0xff00ff00);
    EXPECT_EQ(pixels[217 * 256 + 198] >> 24, 0u);
}

}  // namespace
