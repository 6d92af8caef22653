#include "engine/drawing/DrawList.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/drawing/TextureImage.h"

namespace {

constexpr int MOST_TILES = 4096;  // a tile of nearly no size must not fill the memory
constexpr float NEAREST = 1;      // units from a perspective camera; what is nearer doesn't grow any more
constexpr int SLANTED_STEPS = 8;

uint32_t ToByte(float value) { return uint32_t(Clamp01(value) * 255 + 0.5f); }

float Cross(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; }

// Which of a texture's smaller copies comes nearest to the pixels, by an area in both.
int LevelFor(const Texture::Image* image, float texels, float pixels) {
    if (!image || image->IsMask() || image->isTarget) return 0;
    return Texture::Image::LevelFor(std::abs(texels / pixels));
}

int LevelFor(const Picture& picture, const DrawList::View& place, const Rect& area) {
    Vector2 corner = place.At({area.x, area.y});
    return LevelFor(picture.image.get(), picture.pixels.width * picture.pixels.height,
                    Cross(place.At({area.Right(), area.y}) - corner, place.At({area.x, area.Top()}) - corner));
}

// Where a picture lies in its texture: 0 to 1, from the upper left corner as drawing devices count.
Rect TexturePlace(const Picture& picture) {
    float width = float(picture.image->width), height = float(picture.image->height);
    return {picture.pixels.x / width, 1 - picture.pixels.y / height, picture.pixels.width / width,
            -picture.pixels.height / height};
}

}  // namespace

// A new list, and places in its picture

Vector2 DrawList::View::At(Vector3 point) const {
    point = toPixels.Point(point);
    if (!perspective) return point;
    return middle + Vector2(point) / std::max(point.z, NEAREST);
}

DrawList::PixelRect DrawList::PixelRect::Within(const PixelRect& outer) const {
    return {std::max(left, outer.left), std::max(top, outer.top), std::min(right, outer.right),
            std::min(bottom, outer.bottom)};
}

void DrawList::Clear(const View& view) {
    _view = view;
    _points.clear();
    _indices.clear();
    _batches.clear();
    _canvasStart = 0;
    _veil = NONE;
    _cutCanvases = 0;
    Start(nullptr, 1, WholePicture());
}

DrawList::View DrawList::Within(const Matrix& toWorld) const {
    View place = _view;
    place.toPixels = _view.toPixels * toWorld;
    return place;
}

// Batches

uint32_t DrawList::Packed(Color color) const {
    color = color * _tint;
    if (_isGray) color.r = color.g = color.b = Texture::Image::Brightness(color.r, color.g, color.b);
    if (_blend == Material::EBlend::MULTIPLY)
        color = {color.r * color.a, color.g * color.a, color.b * color.a, color.a};
    return ToByte(color.r) | ToByte(color.g) << 8 | ToByte(color.b) << 16 | ToByte(color.a) << 24;
}

// For points from the given one on.
DrawList::Batch& DrawList::BatchFor(Texture::Image* image, int level, size_t firstPoint) {
    if (_batches.size() > _canvasStart) {
        Batch& last = _batches.back();
        if (last.image == image && last.level == level && last.blend == _blend && last.isGray == _isGray &&
            last.clip == _clip)
            return last;
    }
    return _batches.emplace_back(
        Batch{image, level, _blend, _isGray, 0, _clip, int(firstPoint), 0, int(_indices.size()), 0});
}

void DrawList::AddQuad(const View& place, const Rect& area, const Rect& texture, Texture::Image* image, int level,
                       uint32_t color) {
    if (color >> 24 == 0) return;  // each block has a glow that is mostly out
    Vector2 a = place.At({area.x, area.y}), b = place.At({area.Right(), area.y});
    Vector2 c = place.At({area.Right(), area.Top()}), d = place.At({area.x, area.Top()});
    auto isOutside = [&](float Vector2::*axis, float end) {
        return (a.*axis < 0 && b.*axis < 0 && c.*axis < 0 && d.*axis < 0) ||
               (a.*axis > end && b.*axis > end && c.*axis > end && d.*axis > end);
    };
    if (isOutside(&Vector2::x, float(_view.width)) || isOutside(&Vector2::y, float(_view.height))) return;

    // Seen at a slant, a picture is drawn in pieces, or it would look bent.
    bool isSlanted = place.perspective && (place.toPixels.right.z != 0 || place.toPixels.up.z != 0);
    int steps = isSlanted ? SLANTED_STEPS : 1;
    Batch& batch = BatchFor(image, level, _points.size());
    for (int row = 0; row <= steps; ++row) {
        for (int column = 0; column <= steps; ++column) {
            float x = float(column) / float(steps), y = float(row) / float(steps);
            Vector2 at = isSlanted ? place.At({area.x + area.width * x, area.y + area.height * y})
                         : row     ? (column ? c : d)
                         : column  ? b
                                   : a;
            _points.push_back({at.x, at.y, color, texture.x + texture.width * x, texture.y + texture.height * y});
            if (row == steps || column == steps) continue;
            int corner = batch.pointCount + row * (steps + 1) + column, above = corner + steps + 1;
            _indices.insert(_indices.end(), {corner, corner + 1, above + 1, corner, above + 1, above});
        }
    }
    batch.pointCount += (steps + 1) * (steps + 1);
    batch.indexCount += steps * steps * 6;
}

// Pictures

void DrawList::AddPicture(const Matrix& toWorld, const Picture& picture, Color color) {
    AddPicture(toWorld, picture.Area(), picture, color);
}

void DrawList::AddPicture(const Matrix& toWorld, const Rect& area, const Picture& picture, Color color) {
    if (!picture) return;
    View place = Within(toWorld);
    AddQuad(place, area, TexturePlace(picture), picture.image.get(), LevelFor(picture, place, area), Packed(color));
}

void DrawList::AddRectangle(const Matrix& toWorld, const Rect& area, Color color) {
    AddQuad(Within(toWorld), area, {}, nullptr, 0, Packed(color));
}

void DrawList::AddSliced(const Matrix& toWorld, const Rect& area, const Picture& picture, Color color) {
    if (!picture) return;
    const auto& border = picture.border;
    if (border == Picture::Border()) return AddPicture(toWorld, area, picture, color);

    // Where the three columns and rows begin and end, in the rectangle and in the texture. A rectangle that is too
    // small for the borders makes them smaller.
    auto lines = [&](float from, float length, float first, float last, float texture, float textureLength,
                     float pixels) {
        float scale = 1 / picture.pixelsPerUnit;
        if ((first + last) * scale > length && first + last > 0) scale = std::max(length, 0.0f) / (first + last);
        std::array<std::array<float, 4>, 2> found{
            {{from, from + first * scale, from + length - last * scale, from + length},
             {texture, texture + textureLength * first / pixels, texture + textureLength * (1 - last / pixels),
              texture + textureLength}}};
        return found;
    };
    Rect texture = TexturePlace(picture);
    auto [x, u] = lines(area.x, area.width, border.left, border.right, texture.x, texture.width, picture.pixels.width);
    auto [y, v] =
        lines(area.y, area.height, border.bottom, border.top, texture.y, texture.height, picture.pixels.height);
    View place = Within(toWorld);
    int level = LevelFor(picture, place, picture.Area());
    uint32_t packed = Packed(color);
    for (size_t row = 0; row < 3; ++row) {
        for (size_t column = 0; column < 3; ++column) {
            Rect part{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
            if (part.width <= 0 || part.height <= 0) continue;
            AddQuad(place, part, {u[column], v[row], u[column + 1] - u[column], v[row + 1] - v[row]},
                    picture.image.get(), level, packed);
        }
    }
}

void DrawList::AddTiled(const Matrix& toWorld, const Rect& area, const Picture& picture, Color color) {
    if (!picture) return;
    Vector2 tile = picture.Size();
    float columns = std::ceil(area.width / tile.x - 0.001f), rows = std::ceil(area.height / tile.y - 0.001f);
    if (!(columns * rows <= MOST_TILES)) return AddPicture(toWorld, area, picture, color);

    Rect texture = TexturePlace(picture);
    View place = Within(toWorld);
    int level = LevelFor(picture, place, picture.Area());
    uint32_t packed = Packed(color);
    for (float row = 0; row < rows; ++row) {
        for (float column = 0; column < columns; ++column) {
            float x = column * tile.x, y = row * tile.y;
            float width = std::min(tile.x, area.width - x), height = std::min(tile.y, area.height - y);
            AddQuad(place, {area.x + x, area.y + y, width, height},
                    {texture.x, texture.y, texture.width * width / tile.x, texture.height * height / tile.y},
                    picture.image.get(), level, packed);
        }
    }
}

void DrawList::AddPiece(const Matrix& toWorld, const Rect& area, const Picture& picture,
                        std::span<const Vector2> outline, Color color) {
    if (outline.size() < 3) return;
    Rect texture = picture ? TexturePlace(picture) : Rect();
    View place = Within(toWorld);
    uint32_t packed = Packed(color);
    Batch& batch = BatchFor(picture.image.get(), LevelFor(picture, place, area), _points.size());
    int first = batch.pointCount, count = int(outline.size());
    for (Vector2 point : outline) {
        Vector2 at = place.At({area.x + area.width * point.x, area.y + area.height * point.y});
        _points.push_back(
            {at.x, at.y, packed, texture.x + texture.width * point.x, texture.y + texture.height * point.y});
    }
    for (int i = 2; i < count; ++i)
        for (int index : {first, first + i - 1, first + i}) _indices.push_back(index);
    batch.pointCount += count;
    batch.indexCount += (count - 2) * 3;
}

// Meshes

void DrawList::AddTriangles(const Matrix& toWorld, std::span<const Corner> corners, std::span<const int> triangles,
                            const std::shared_ptr<Texture::Image>& image, Color color) {
    const Rect whole = image ? Rect{0, 0, float(image->width), float(image->height)} : Rect();
    AddMesh(toWorld, corners, triangles, {image, whole, {}, 1, {}}, color);
}

void DrawList::AddMesh(const Matrix& toWorld, std::span<const Corner> corners, std::span<const int> triangles,
                       const Picture& picture, Color color) {
    if (triangles.empty()) return;
    const auto& image = picture.image;
    const Rect texture = picture ? TexturePlace(picture) : Rect();
    View place = Within(toWorld);
    size_t start = _points.size();
    for (const Corner& corner : corners) {
        Vector2 at = place.At(corner.position);
        _points.push_back({at.x, at.y, Packed(corner.color * color),
                           texture.x + texture.width * Clamp01(corner.texture.x),
                           texture.y + texture.height * Clamp01(corner.texture.y)});
    }

    const Point* own = _points.data() + start;
    auto isWhole = [&](size_t i) {
        return std::all_of(&triangles[i], &triangles[i] + 3,
                           [&](int index) { return index >= 0 && index < int(corners.size()); });
    };
    float texels = 0, pixels = 0;
    for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
        if (!isWhole(i)) continue;
        const Point &a = own[triangles[i]], &b = own[triangles[i + 1]], &c = own[triangles[i + 2]];
        pixels += std::abs(Cross({b.x - a.x, b.y - a.y}, {c.x - a.x, c.y - a.y}));
        texels += std::abs(Cross({b.u - a.u, b.v - a.v}, {c.u - a.u, c.v - a.v}));
    }
    const auto isBeyond = [&](float Point::*axis, float end) {
        return std::all_of(own, own + corners.size(), [&](const Point& point) { return point.*axis < 0; }) ||
               std::all_of(own, own + corners.size(), [&](const Point& point) { return point.*axis > end; });
    };
    const bool isCollapsed = !(pixels > 0);
    if (isCollapsed || isBeyond(&Point::x, float(_view.width)) || isBeyond(&Point::y, float(_view.height)))
        return _points.resize(start);

    if (image) texels *= float(image->width) * float(image->height);
    Batch& batch = BatchFor(image.get(), LevelFor(image.get(), texels, pixels), start);
    for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
        if (!isWhole(i)) continue;
        for (size_t k = i; k < i + 3; ++k) _indices.push_back(batch.pointCount + triangles[k]);
        batch.indexCount += 3;
    }
    batch.pointCount += int(corners.size());
}

// Clipping, materials and canvases

DrawList::PixelRect DrawList::ClipWithin(const PixelRect& outer, const Matrix& toWorld, const Rect& area) const {
    View place = Within(toWorld);
    Vector2 low(INFINITY, INFINITY), high = -low;
    for (Vector2 corner : {Vector2{area.x, area.y}, Vector2{area.Right(), area.y}, Vector2{area.x, area.Top()},
                           Vector2{area.Right(), area.Top()}}) {
        Vector2 at = place.At(corner);
        low = {std::min(low.x, at.x), std::min(low.y, at.y)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    auto pixel = [](float at, int from, int to) { return int(std::lround(std::clamp(at, float(from), float(to)))); };
    return {pixel(low.x, outer.left, outer.right), pixel(low.y, outer.top, outer.bottom),
            pixel(high.x, outer.left, outer.right), pixel(high.y, outer.top, outer.bottom)};
}

void DrawList::Start(const Material* material, float alpha, const PixelRect& clip) {
    _alpha = alpha;
    SetMaterial(material);
    _clip = clip;
}

void DrawList::SetMaterial(const Material* material) {
    _tint = material ? material->color : Color();
    _tint.a *= _alpha * (material ? material->lightOn : 1);
    _blend = material ? material->blend : Material::EBlend::NORMAL;
    _isGray = material && material->isGray;
}

void DrawList::StartCanvas() { _canvasStart = _batches.size(); }

void DrawList::StartVeil() {
    if (!HasVeil()) _veil = _canvasStart = _batches.size();
}

void DrawList::EndCanvas() {
    std::span<Batch> own = std::span(_batches).subspan(_canvasStart);
    if (std::any_of(own.begin(), own.end(), [](auto& batch) { return batch.blend == Material::EBlend::CUT_OUT; })) {
        ++_cutCanvases;
        for (Batch& batch : own) batch.cutCanvas = _cutCanvases;
    }
    _canvasStart = _batches.size();
}
