#include "engine/drawing/StandInPicture.h"

#include <algorithm>
#include <cmath>

#include "engine/drawing/Font.h"
#include "engine/drawing/FontFace.h"
#include "engine/drawing/TextLayout.h"
#include "engine/drawing/TextureImage.h"
#include "engine/values/Text.h"

namespace {

constexpr float CORNER = 20, EDGE = 4, MARGIN = 6;  // pixels

struct Tone {
    float red, green, blue;
};

Tone ToneOf(std::string_view name) {
    float hue = float(uint32_t(Text::Hash(name)) % 360) / 360 * 6;
    auto part = [&](float shift) { return 0.62f + 0.3f * Clamp01(std::abs(std::fmod(hue + shift, 6.0f) - 3) - 1); };
    return {part(0), part(4), part(2)};
}

void Mix(uint32_t& pixel, Tone tone, float alpha) {
    auto part = [&](int shift, float value) {
        float below = float(pixel >> shift & 255);
        return uint32_t(below + (value * 255 - below) * alpha + 0.5f) << shift;
    };
    pixel = part(0, tone.red) | part(8, tone.green) | part(16, tone.blue) | (pixel & 0xff000000);
}

// With its lower left corner there; what lies outside is left out.
void Stamp(std::vector<uint32_t>& pixels, const Picture& glyph, int x, int y, Tone ink) {
    constexpr int SIDE = StandInPicture::SIDE;
    const auto& source = glyph.image->Pixels();
    for (int row = 0; row < int(glyph.pixels.height); ++row) {
        for (int column = 0; column < int(glyph.pixels.width); ++column) {
            if (x + column < 0 || x + column >= SIDE || y + row < 0 || y + row >= SIDE) continue;
            const auto place = size_t((int(glyph.pixels.y) + row) * glyph.image->width + int(glyph.pixels.x) + column);
            Mix(pixels[size_t((y + row) * SIDE + x + column)], ink, float(source[place] >> 24) / 255);
        }
    }
}

void Write(std::vector<uint32_t>& pixels, std::string_view name, Tone ink) {
    constexpr int SIDE = StandInPicture::SIDE;
    auto font = Font::Load("Title");
    if (!font) return;
    FontFace& face = *font->GetFace();
    TextLayout layout;
    TextLayout::Style style{&face, 30, 1, SIDE - 2 * MARGIN, 1, false};
    std::string text;  // with places to break a long name
    for (char c : name) {
        if (c >= 'A' && c <= 'Z' && !text.empty() && text.back() >= 'a') text += ' ';
        text += c == '_' ? ' ' : c;
    }
    do {
        layout.Arrange(text, style);
        style.size -= 2;
    } while (style.size >= 14 && (layout.BrokeWord() || layout.Size().y > SIDE - 2 * MARGIN));

    for (const auto& line : layout.Lines()) {
        float left = (SIDE - line.width) / 2, baseline = (SIDE + layout.Size().y) / 2 - line.baseline;
        for (size_t i = line.first; i < line.last; ++i) {
            const auto& letter = layout.Letters()[i];
            const auto& glyph = face.GlyphFor(letter.character, letter.size, 0, 0);
            if (glyph.picture)
                Stamp(pixels, glyph.picture, int(left + letter.x + glyph.left + 0.5f),
                      int(baseline + glyph.bottom + 0.5f), ink);
        }
    }
}

}  // namespace

std::shared_ptr<Texture::Image> StandInPicture::Draw(std::string_view name) {
    Tone tone = ToneOf(name), edge{tone.red * 0.7f, tone.green * 0.7f, tone.blue * 0.7f};
    std::vector<uint32_t> pixels(SIDE * SIDE);
    for (int y = 0; y < SIDE; ++y) {
        for (int x = 0; x < SIDE; ++x) {
            auto beyond = [](int at) {
                return std::max(std::abs(float(at) + 0.5f - SIDE / 2.0f) - (SIDE / 2.0f - CORNER), 0.0f);
            };
            float inside = CORNER - std::hypot(beyond(x), beyond(y));
            uint32_t& pixel = pixels[size_t(y * SIDE + x)];
            pixel = uint32_t(Clamp01(inside + 0.5f) * 255) << 24;
            Mix(pixel, edge, 1);
            Mix(pixel, tone, Clamp01(inside - EDGE + 0.5f));
        }
    }
    Write(pixels, name, {0.3f, 0.2f, 0.12f});
    auto image = std::make_shared<Texture::Image>(SIDE, SIDE);
    image->SetPixels(0, 0, SIDE, SIDE, pixels.data());
    return image;
}
