/*
 * Turns pictures, rectangles and triangles into points in pixels and indices, gathered in batches
 * that a device can draw one after the other. Each Add method projects its corners through a
 * Place, packs the colour with the current tint and blend, and appends to the batch that BatchFor
 * returns. Indices count from the first point of their batch, not of the list. Clear has to come
 * first, since it sets the view on which projection and clipping rest.
 */
#include "engine/DrawList.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/TextureImage.h"

// A space as it lies in the picture.
struct DrawList::Place {
    Matrix toPixels;
    bool perspective;
    Vector2 middle;

    // In perspective, x and y are divided by the depth and counted from the middle: (200, 100) at
    // depth 4 around a middle of (400, 300) lands at (450, 325).
    Vector2 At(float x, float y, float z = 0) const {
        Vector3 point = toPixels.origin + toPixels.right * x + toPixels.up * y + toPixels.forward * z;
        if (!perspective) return point;
        return middle + Vector2(point) / std::max(point.z, NEAREST);
    }
    // With no depth in either direction the whole rectangle lies at one distance, and four corners
    // are exact. Otherwise the texture has to be bent to the perspective in small pieces.
    bool IsTurnedAway() const { return perspective && (toPixels.right.z != 0 || toPixels.up.z != 0); }

    static constexpr float NEAREST = 1;      // units from a perspective camera; what is nearer doesn't grow any more
};

namespace {

constexpr int MOST_TILES = 4096;             // a tile of nearly no size must not fill the memory
constexpr int PERSPECTIVE_STEPS = 8;         // a turned picture is drawn in so many strips, or it would look bent

// Clamped first, so that a value above 1 can't spill into the neighbouring byte of a packed
// colour. The half rounds: 0.5 gives 128.
uint32_t ToByte(float value) { return uint32_t(Clamp01(value) * 255 + 0.5f); }

// Where a picture lies in its texture: 0 to 1, from the upper left corner as drawing devices count.
Rect TexturePlace(const Picture& picture) {
    // The height comes out negative because the texture counts downwards. Pixels (10, 20, 30, 40)
    // of a 100 x 200 image give x 0.1, y 0.9, width 0.3 and height -0.2, so the lower edge reads
    // at 0.9 and the upper at 0.7.
    float width = float(picture.image->width), height = float(picture.image->height);
    return {picture.pixels.x / width, 1 - picture.pixels.y / height, picture.pixels.width / width,
            -picture.pixels.height / height};
}

}

void DrawList::Clear(const View& view) {
    _view = view;
    _tint = {};
    _blend = Material::EBlend::NORMAL;
    _clips.clear();
    _points.clear();
    _indices.clear();
    _batches.clear();
}

DrawList::Place DrawList::Within(const Matrix& toWorld) const {
    // The product applies toWorld first and the view's matrix after it.
    return {_view.toPixels * toWorld, _view.perspective, _view.middle};
}

uint32_t DrawList::Packed(Color color) const {
    color = color * _tint;
    // Multiplying blends the picture with colour + (1 - alpha), so the colour must already contain
    // its alpha. At alpha 0 this leaves the picture unchanged.
    if (_blend == Material::EBlend::MULTIPLY) color = {color.r * color.a, color.g * color.a, color.b * color.a, color.a};
    // Red lies in the lowest byte and alpha in the highest. DrawingDevice reads these four bytes
    // as an SDL colour.
    return ToByte(color.r) | ToByte(color.g) << 8 | ToByte(color.b) << 16 | ToByte(color.a) << 24;
}

DrawList::Batch& DrawList::BatchFor(Texture::Image* image) {
    PixelRect clip = _clips.empty() ? PixelRect{0, 0, _view.width, _view.height} : _clips.back();
    if (!_batches.empty()) {
        Batch& last = _batches.back();
        // Only the last batch may be continued. Adding to an earlier one would paint the new shape
        // beneath what was added since.
        if (last.image == image && last.blend == _blend && last.clip == clip) return last;
    }
    // A new batch starts empty at the present ends of both lists; whoever appends must raise its
    // two counts by as much. The returned reference holds until the next call, which may move the
    // batches.
    return _batches.emplace_back(Batch{image, _blend, clip, int(_points.size()), 0, int(_indices.size()), 0});
}

void DrawList::AddQuad(const Place& place, const Rect& area, const Rect& texture, Texture::Image* image, uint32_t color) {
    if (place.IsTurnedAway()) {
        int steps = PERSPECTIVE_STEPS;
        Place flat = place;
        Batch& batch = BatchFor(image);
        // The batch may already hold other shapes, so new indices start behind its points.
        int first = batch.pointCount;
        for (int row = 0; row <= steps; ++row) {
            for (int column = 0; column <= steps; ++column) {
                float x = float(column) / float(steps), y = float(row) / float(steps);
                Vector2 at = flat.At(area.x + area.width * x, area.y + area.height * y);
                _points.push_back({at.x, at.y, color, texture.x + texture.width * x, texture.y + texture.height * y});
                // Points on the upper and right edge close the squares before them but begin none
                // of their own.
                if (row == steps || column == steps) continue;
                // With 8 steps a row has 9 points: row 1, column 2 is corner 11, and the point
                // above it is 20. In all 81 points and 384 indices are added.
                int corner = first + row * (steps + 1) + column, above = corner + steps + 1;
                for (int index : {corner, corner + 1, above + 1, corner, above + 1, above}) _indices.push_back(index);
            }
        }
        batch.pointCount += (steps + 1) * (steps + 1);
        batch.indexCount += steps * steps * 6;
        return;
    }

    Batch& batch = BatchFor(image);
    int first = batch.pointCount;
    float u = texture.x, v = texture.y, u2 = texture.Right(), v2 = texture.Top();
    Vector2 a = place.At(area.x, area.y), b = place.At(area.Right(), area.y);
    Vector2 c = place.At(area.Right(), area.Top()), d = place.At(area.x, area.Top());
    _points.insert(_points.end(), {{a.x, a.y, color, u, v}, {b.x, b.y, color, u2, v}, {c.x, c.y, color, u2, v2},
                                   {d.x, d.y, color, u, v2}});
    // The corners run from the lower left by way of the lower right and upper right to the upper
    // left, and the two triangles share the diagonal from the first to the third.
    _indices.insert(_indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    batch.pointCount += 4;
    batch.indexCount += 6;
}

void DrawList::AddPicture(const Matrix& toWorld, const Picture& picture, Color color) {
    AddPicture(toWorld, picture.Area(), picture, color);
}

void DrawList::AddPicture(const Matrix& toWorld, const Rect& area, const Picture& picture, Color color) {
    if (picture) AddQuad(Within(toWorld), area, TexturePlace(picture), picture.image.get(), Packed(color));
}

void DrawList::AddRectangle(const Matrix& toWorld, const Rect& area, Color color) {
    // Without an image the texture place is of no use and stays zero.
    AddQuad(Within(toWorld), area, {}, nullptr, Packed(color));
}

void DrawList::AddSliced(const Matrix& toWorld, const Rect& area, const Picture& picture, Color color) {
    if (!picture) return;
    const auto& border = picture.border;
    // Without borders one quad does the work of nine.
    if (border == Picture::Border()) return AddPicture(toWorld, area, picture, color);

    // Where the three columns and rows begin and end, in the rectangle and in the texture. A rectangle that is too
    // small for the borders makes them smaller.
    auto lines = [&](float from, float length, float first, float last, float texture, float textureLength, float pixels) {
        float scale = 1 / picture.pixelsPerUnit;
        // Borders of 20 and 20 pixels at 10 pixels per unit need 4 units. In a length of 3 the
        // scale becomes 3 / 40, so each gets 1.5 and nothing is left for the middle. The lines in
        // the texture stay where they are. Each axis shrinks by itself.
        if ((first + last) * scale > length && first + last > 0) scale = std::max(length, 0.0f) / (first + last);
        std::array<std::array<float, 4>, 2> found{{
            {from, from + first * scale, from + length - last * scale, from + length},
            {texture, texture + textureLength * first / pixels, texture + textureLength * (1 - last / pixels),
             texture + textureLength}}};
        return found;
    };
    Rect texture = TexturePlace(picture);
    auto [x, u] = lines(area.x, area.width, border.left, border.right, texture.x, texture.width, picture.pixels.width);
    auto [y, v] = lines(area.y, area.height, border.bottom, border.top, texture.y, texture.height, picture.pixels.height);
    Place place = Within(toWorld);
    uint32_t packed = Packed(color);
    for (size_t row = 0; row < 3; ++row) {
        for (size_t column = 0; column < 3; ++column) {
            Rect part{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
            // Drops the columns and rows that have no room, such as the middle of a shrunken
            // rectangle.
            if (part.width <= 0 || part.height <= 0) continue;
            AddQuad(place, part, {u[column], v[row], u[column + 1] - u[column], v[row + 1] - v[row]},
                    picture.image.get(), packed);
        }
    }
}

void DrawList::AddTiled(const Matrix& toWorld, const Rect& area, const Picture& picture, Color color) {
    if (!picture) return;
    Vector2 tile = picture.Size();
    // The small deduction keeps a rounding error from adding a sliver: 3.0001 tiles count as 3,
    // while 2.5 still need 3.
    float columns = std::ceil(area.width / tile.x - 0.001f), rows = std::ceil(area.height / tile.y - 0.001f);
    // Written as a negation so that NaN from a tile without size also ends here. 64 x 64 tiles are
    // still laid; 65 x 64 are too many, and the picture is stretched once instead.
    if (!(columns * rows <= MOST_TILES)) return AddPicture(toWorld, area, picture, color);

    Rect texture = TexturePlace(picture);
    Place place = Within(toWorld);
    uint32_t packed = Packed(color);
    for (float row = 0; row < rows; ++row) {
        for (float column = 0; column < columns; ++column) {
            float x = column * tile.x, y = row * tile.y;
            // The last tile of a row or column is cut, not squeezed: with half a tile of room it
            // shows half of the texture.
            float width = std::min(tile.x, area.width - x), height = std::min(tile.y, area.height - y);
            AddQuad(place, {area.x + x, area.y + y, width, height},
                    {texture.x, texture.y, texture.width * width / tile.x, texture.height * height / tile.y},
                    picture.image.get(), packed);
        }
    }
}

// The outline is given in parts of the area, 0 to 1, and the same numbers pick the place in the
// texture. It is filled as a fan from its first point, so it should be convex.
void DrawList::AddPiece(const Matrix& toWorld, const Rect& area, const Picture& picture, std::span<const Vector2> outline,
                        Color color) {
    if (outline.size() < 3) return;
    Rect texture = picture ? TexturePlace(picture) : Rect();
    Place place = Within(toWorld);
    uint32_t packed = Packed(color);
    Batch& batch = BatchFor(picture.image.get());
    int first = batch.pointCount, count = int(outline.size());
    for (Vector2 point : outline) {
        Vector2 at = place.At(area.x + area.width * point.x, area.y + area.height * point.y);
        _points.push_back({at.x, at.y, packed, texture.x + texture.width * point.x, texture.y + texture.height * point.y});
    }
    // Five points give the triangles 0 1 2, 0 2 3 and 0 3 4.
    for (int i = 2; i < count; ++i)
        for (int index : {first, first + i - 1, first + i}) _indices.push_back(index);
    batch.pointCount += count;
    batch.indexCount += (count - 2) * 3;
}

void DrawList::AddTriangles(const Matrix& toWorld, std::span<const Corner> corners, std::span<const int> triangles,
                            const std::shared_ptr<Texture::Image>& image) {
    Place place = Within(toWorld);
    Batch& batch = BatchFor(image.get());
    int first = batch.pointCount, count = int(corners.size());
    for (const Corner& corner : corners) {
        Vector2 at = place.At(corner.position.x, corner.position.y, corner.position.z);
        _points.push_back({at.x, at.y, Packed(corner.color), corner.texture.x, 1 - corner.texture.y});
    }
    // Adding 2 to i, instead of taking it from the size, keeps an empty list from wrapping around.
    // One or two indices left over at the end are ignored.
    for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
        auto isCorner = [&](int index) { return index >= 0 && index < count; };
        // A triangle with a wrong index is dropped whole, since that index would reach into other
        // shapes of the batch.
        if (!std::all_of(&triangles[i], &triangles[i] + 3, isCorner)) continue;
        for (size_t k = i; k < i + 3; ++k) _indices.push_back(first + triangles[k]);
        batch.indexCount += 3;
    }
    batch.pointCount += count;
}

// Clips are upright rectangles of pixels, so a turned area clips to the box around its four
// corners.
void DrawList::PushClip(const Matrix& toWorld, const Rect& area) {
    Place place = Within(toWorld);
    float left = INFINITY, top = INFINITY, right = -INFINITY, bottom = -INFINITY;
    for (Vector2 corner : {place.At(area.x, area.y), place.At(area.Right(), area.y), place.At(area.x, area.Top()),
                           place.At(area.Right(), area.Top())}) {
        left = std::min(left, corner.x), right = std::max(right, corner.x);
        top = std::min(top, corner.y), bottom = std::max(bottom, corner.y);
    }
    PixelRect outer = _clips.empty() ? PixelRect{0, 0, _view.width, _view.height} : _clips.back();
    // Clamping to the outer clip keeps an inner one within it and right never less than left. An
    // area at 120 to 150 inside 0 to 100 becomes 100 to 100, which is empty. It comes before
    // rounding, so that huge values still fit an int.
    auto pixel = [](float at, int from, int to) { return int(std::lround(std::clamp(at, float(from), float(to)))); };
    _clips.push_back({pixel(left, outer.left, outer.right), pixel(top, outer.top, outer.bottom),
                      pixel(right, outer.left, outer.right), pixel(bottom, outer.top, outer.bottom)});
}

void DrawList::PopClip() {
    // Each PushClip needs one of these, or what is added later stays clipped until Clear.
    if (!_clips.empty()) _clips.pop_back();
}
