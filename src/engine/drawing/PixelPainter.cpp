/*
 * Paints textured, coloured triangles into memory without a graphics card. Draw limits the work to
 * the target and takes the indices in threes; each triangle is then filled line by line, where
 * colour and texture place are interpolated, the texel is mixed and tinted, and the result is
 * blended in. Lay afterwards puts a finished layer over a target. Pixels hold red in the lowest
 * byte and alpha in the highest, and blending leaves colours in the target already multiplied by
 * their alpha.
 */
#include "engine/drawing/PixelPainter.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

namespace {

using EBlend = Material::EBlend;
using Corners = std::array<DrawList::Point, 3>;

constexpr uint32_t EVEN_PARTS = 0xff00ff;  // red and blue; two parts of a colour are reckoned at a time

// Both parts of a product of bytes, back to bytes.
uint32_t DividedBy255(uint32_t parts) {
    // Adding 128 rounds to the nearest, and adding the shifted sum makes up for dividing by 256:
    // 255 * 255 = 65025 becomes 65153, then 65407, and so 255. That still fits into 16 bits, so
    // the lower part never carries into the upper.
    parts += 0x800080;
    return (parts + (parts >> 8 & EVEN_PARTS)) >> 8 & EVEN_PARTS;
}

// The four parts of a colour, with room between them to reckon with all at a time.
constexpr uint64_t SPREAD_PARTS = 0xff00ff00ff00ff;
// Moves green and alpha up by 24 bits, so each part has 16 bits to itself; the order from below is
// red, blue, green, alpha.
uint64_t SpreadPixel(uint32_t pixel) { return (pixel | uint64_t(pixel) << 24) & SPREAD_PARTS; }

// The second one counts with so many of 256.
uint64_t MixedPixel(uint64_t a, uint64_t b, uint32_t share) {
    // A part reaches at most 255 * 256 + 128 = 65408, so none runs over into its neighbour. From 0
    // to 255 with a share of 64 comes 64.
    return (a * (256 - share) + b * share + 0x80008000800080) >> 8 & SPREAD_PARTS;
}

uint32_t PixelProduct(uint32_t a, uint32_t b) {
    auto part = [&](int shift) { return DividedBy255((a >> shift & 255) * (b >> shift & 255)) << shift; };
    return part(0) | part(8) | part(16) | part(24);
}

void BlendPixel(uint32_t& below, uint32_t color, EBlend blend) {
    uint32_t alpha = color >> 24, rest = 255 - alpha;
    if (blend == EBlend::MULTIPLY) {
        auto part = [&](int shift) {
            // The rest lifts a transparent colour towards white: at alpha 0 the factor is 255, and
            // what lies below stays as it is.
            return DividedBy255((below >> shift & 255) * std::min((color >> shift & 255) + rest, 255u)) << shift;
        };
        below = part(0) | part(8) | part(16) | (below & 0xff000000);
    } else if (alpha == 0) {
        return;
    } else if (blend == EBlend::ADDITIVE) {
        auto part = [&](int shift) {
            return std::min((below >> shift & 255) + DividedBy255((color >> shift & 255) * alpha), 255u) << shift;
        };
        below = part(0) | part(8) | part(16) | (below & 0xff000000);
    } else if (blend == EBlend::CUT_OUT) {
        // The multiplication copies the byte into all four parts, so colour and alpha fade alike
        // and stay in proportion.
        below = PixelProduct(below, rest * 0x01010101);
    } else if (alpha == 255) {
        below = color;
    } else {
        uint32_t even = (color & EVEN_PARTS) * alpha + (below & EVEN_PARTS) * rest;
        // The colour's own alpha is replaced by 255 before it is weighted, so it isn't counted
        // twice: alpha 128 over an empty pixel gives 128, not 64.
        uint32_t odd = ((color >> 8 & 255) | 0xff0000) * alpha + (below >> 8 & EVEN_PARTS) * rest;
        below = DividedBy255(even) | DividedBy255(odd) << 8;
    }
}

// Mixed from the four pixels around a place, which counts in pixels from the middle of the first one.
uint32_t MixedTexel(const PixelPainter::Pixels& texture, float x, float y) {
    // The order of the arguments matters: max with the 0 first turns a NaN into 0, which can be
    // converted to a whole number.
    x = std::min(std::max(0.0f, x), float(texture.width - 1));
    y = std::min(std::max(0.0f, y), float(texture.height - 1));
    int column = int(x), row = int(y);
    uint32_t right = uint32_t((x - float(column)) * 256), down = uint32_t((y - float(row)) * 256);
    const uint32_t* upper = texture.data + size_t(row) * size_t(texture.width) + column;
    // A neighbour is read only when it has a share. At the last row or column the fraction is 0,
    // so nothing beyond the texture is touched.
    const uint32_t* lower = down ? upper + texture.width : upper;
    int next = right ? 1 : 0;
    uint32_t a = upper[0], b = upper[next], c = lower[0], d = lower[next];
    if (a == b && a == c && a == d) return a;
    if ((a | b | c | d) >> 24 == 0) return 0;
    uint64_t mixed = MixedPixel(MixedPixel(SpreadPixel(a), SpreadPixel(b), right),
                                MixedPixel(SpreadPixel(c), SpreadPixel(d), right), down);
    // Brings green and alpha back down between red and blue, undoing SpreadPixel.
    return uint32_t(mixed | mixed >> 24);
}

// A value that changes evenly over a triangle.
struct TriangleSlope {
    float start, perColumn, perRow;

    // Solves for the plane through the three values. The area is twice the triangle's and has a
    // sign, which cancels out, so both directions of winding work. With corners (0,0), (4,0),
    // (0,4) and values 0, 8, 0 the area is 16 and the value grows by 2 per column.
    TriangleSlope(const Corners& corners, float area, const std::array<float, 3>& values) {
        const auto& [a, b, c] = corners;
        float toB = values[1] - values[0], toC = values[2] - values[0];
        perColumn = (toB * (c.y - a.y) - toC * (b.y - a.y)) / area;
        perRow = (toC * (b.x - a.x) - toB * (c.x - a.x)) / area;
        start = values[0] - a.x * perColumn - a.y * perRow;
    }
    float At(float x, float y) const { return start + x * perColumn + y * perRow; }
};

// The columns whose middles lie within the triangle. Triangles that share an edge find the same place on it, so
// none of its pixels is left out or painted twice.
std::pair<int, int> ColumnsOf(const Corners& corners, float y, const DrawList::PixelRect& clip) {
    // When no edge crosses the line, these turn into the right and left bounds of the clip, which
    // makes an empty range.
    float from = INFINITY, to = -INFINITY;
    for (size_t i = 0; i < 3; ++i) {
        const DrawList::Point *upper = &corners[i], *lower = &corners[(i + 1) % 3];
        // Reckoning each edge from its upper end gives both neighbours the very same numbers,
        // whichever way round they list it.
        if (upper->y > lower->y) std::swap(upper, lower);
        // The upper end counts and the lower doesn't, so a corner on the line isn't met twice on
        // its way down, and level edges drop out before they could divide by zero.
        if (!(upper->y <= y && y < lower->y)) continue;
        float x = upper->x + (lower->x - upper->x) * ((y - upper->y) / (lower->y - upper->y));
        from = std::min(from, x), to = std::max(to, x);
    }
    auto column = [&](float x) {
        // Takes the first column whose middle isn't left of x. An edge at 1.2 and one at 3.7 give
        // 1 and 4, which paints the columns 1, 2 and 3.
        return int(std::min(std::max(float(clip.left), std::ceil(x - 0.5f)), float(clip.right)));
    };
    return {column(from), column(to)};
}

void DrawTriangle(PixelPainter::Pixels target, const DrawList::PixelRect& clip, const PixelPainter::Pixels& texture,
                  EBlend blend, const Corners& corners) {
    const auto& [a, b, c] = corners;
    float area = (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y);
    // Written as a negation so that it also refuses a NaN; the slopes divide by this area.
    if (!(std::abs(area) > 0) || !std::isfinite(area)) return;

    float width = float(texture.width), height = float(texture.height);
    // MixedTexel counts from the middle of the first texel, hence the half: in a width of 4, u =
    // 0.125 gives 0, exactly that texel.
    TriangleSlope u(corners, area, {a.u * width - 0.5f, b.u * width - 0.5f, c.u * width - 0.5f});
    TriangleSlope v(corners, area, {a.v * height - 0.5f, b.v * height - 0.5f, c.v * height - 0.5f});
    auto shade = [&](int shift) {
        auto part = [&](const DrawList::Point& point) { return float(point.color >> shift & 255); };
        return TriangleSlope(corners, area, {part(a), part(b), part(c)});
    };
    const std::array shades{shade(0), shade(8), shade(16), shade(24)};
    bool isEven = a.color == b.color && b.color == c.color;

    auto row = [&](float y) {
        return int(std::min(std::max(float(clip.top), std::ceil(y - 0.5f)), float(clip.bottom)));
    };
    int end = row(std::max({a.y, b.y, c.y}));
    for (int line = row(std::min({a.y, b.y, c.y})); line < end; ++line) {
        float y = float(line) + 0.5f;
        auto [from, to] = ColumnsOf(corners, y, clip);
        uint32_t* pixels = target.data + size_t(line) * size_t(target.width);
        for (int column = from; column < to; ++column) {
            float x = float(column) + 0.5f;
            uint32_t color = a.color;
            if (!isEven) {
                color = 0;
                for (size_t i = 0; i < 4; ++i)
                    color |= uint32_t(std::min(std::max(0.0f, shades[i].At(x, y) + 0.5f), 255.0f)) << 8 * i;
            }
            if (texture.data) {
                uint32_t texel = MixedTexel(texture, u.At(x, y), v.At(x, y));
                // A transparent texel changes nothing in any of the blends.
                if (texel >> 24 == 0) continue;
                // A white tint would leave the texel as it is, so the product is spared.
                color = color == 0xffffffff ? texel : PixelProduct(texel, color);
            }
            BlendPixel(pixels[column], color, blend);
        }
    }
}

}  // namespace

void PixelPainter::Draw(Pixels target, const DrawList::PixelRect& clip, Pixels texture, Material::EBlend blend,
                        const DrawList::Point* points, std::span<const int> indices) {
    // This is what keeps all writes within the target, as the steps below only hold to the clip.
    const DrawList::PixelRect seen = clip.Within({0, 0, target.width, target.height});
    if (seen.IsEmpty()) return;
    // One or two indices left over at the end are ignored.
    for (size_t i = 0; i + 2 < indices.size(); i += 3)
        DrawTriangle(target, seen, texture, blend,
                     {points[indices[i]], points[indices[i + 1]], points[indices[i + 2]]});
}

// One index serves both pictures, so the layer must be as wide as the target, and the clip must
// lie within both.
void PixelPainter::Lay(Pixels target, Pixels layer, const DrawList::PixelRect& clip) {
    for (int row = clip.top; row < clip.bottom; ++row) {
        for (size_t i = size_t(row) * size_t(target.width) + size_t(clip.left),
                    end = i + size_t(clip.right - clip.left);
             i < end; ++i) {
            const uint32_t color = layer.data[i];
            const uint32_t left = PixelProduct(target.data[i], (255 - (color >> 24)) * 0x01010101);
            auto part = [&](int shift) {
                // The layer's colour is added without its alpha, since it is already multiplied:
                // red 128 at alpha 128 over red 255 gives 127 + 128 = 255. The limit catches
                // additive light, which adds colour but no alpha.
                return std::min((left >> shift & 255) + (color >> shift & 255), 255u) << shift;
            };
            target.data[i] = part(0) | part(8) | part(16) | part(24);
        }
    }
}
