#include "engine/drawing/ChangedParts.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstring>
#include <utility>

#include "engine/drawing/TextureImage.h"

namespace {

using PixelRect = DrawList::PixelRect;

// The order counts.
uint64_t Mix(uint64_t print, uint64_t part) { return (std::rotl(print, 23) ^ part) * 0x9e3779b97f4a7c15; }

uint64_t PrintOf(const DrawList::Point& point) {
    static_assert(sizeof(point) == 20);
    uint64_t position, looks;
    std::memcpy(&position, &point.x, sizeof(position));
    std::memcpy(&looks, &point.color, sizeof(looks));
    return Mix(Mix(position, looks), std::bit_cast<uint32_t>(point.v));
}

uint64_t PrintOf(const DrawList::Batch& batch) {
    uint64_t print = batch.image ? uint64_t(batch.image->Version()) : 0;
    for (const int part : {batch.level, int(batch.blend), int(batch.isGray), batch.cutCanvas, batch.clip.left,
                           batch.clip.top, batch.clip.right, batch.clip.bottom})
        print = Mix(print, uint32_t(part));
    return print;
}

int64_t AreaOf(const PixelRect& part) { return int64_t(part.right - part.left) * (part.bottom - part.top); }

PixelRect Around(const PixelRect& a, const PixelRect& b) {
    return {std::min(a.left, b.left), std::min(a.top, b.top), std::max(a.right, b.right), std::max(a.bottom, b.bottom)};
}

// Makes one of the two whose common rectangle holds the least besides them.
void JoinTwo(std::vector<PixelRect>& parts) {
    size_t first = 0, second = 1;
    int64_t least = INT64_MAX;
    for (size_t i = 0; i < parts.size(); ++i) {
        for (size_t k = i + 1; k < parts.size(); ++k) {
            const int64_t wasted = AreaOf(Around(parts[i], parts[k])) - AreaOf(parts[i]) - AreaOf(parts[k]);
            if (wasted < least) least = wasted, first = i, second = k;
        }
    }
    parts[first] = Around(parts[first], parts[second]);
    parts.erase(parts.begin() + long(second));
}

}  // namespace

void ChangedParts::Start(int width, int height) {
    _width = width, _height = height;
    _columns = (width + SIDE - 1) / SIDE, _rows = (height + SIDE - 1) / SIDE;
    _squares.assign(size_t(_columns) * size_t(_rows), Mix(uint64_t(width), uint64_t(height)));
}

void ChangedParts::AddBehind(Color color) {
    uint64_t look = 0;
    for (const float part : {color.r, color.g, color.b, color.a}) look = Mix(look, std::bit_cast<uint32_t>(part));
    for (uint64_t& square : _squares) square = Mix(square, look);
}

void ChangedParts::Add(const DrawList& list, std::span<const DrawList::Batch> batches) {
    for (const DrawList::Batch& batch : batches) {
        if (batch.image) batch.image->MarkAsShown(batch.level);
        const PixelRect& clip = batch.clip;
        const uint64_t look = PrintOf(batch);
        const DrawList::Point* points = list.Points().data() + batch.firstPoint;
        const int* indices = list.Indices().data() + batch.firstIndex;
        for (int i = 0; i + 2 < batch.indexCount; i += 3) {
            const DrawList::Point &a = points[indices[i]], &b = points[indices[i + 1]], &c = points[indices[i + 2]];
            const auto pixel = [](float at, int from, int to) {  // also of a place that is no number
                return int(std::min(std::max(float(from), at), float(to)));
            };
            Count(Mix(Mix(Mix(look, PrintOf(a)), PrintOf(b)), PrintOf(c)),
                  {pixel(std::floor(std::min({a.x, b.x, c.x})), clip.left, clip.right),
                   pixel(std::floor(std::min({a.y, b.y, c.y})), clip.top, clip.bottom),
                   pixel(std::ceil(std::max({a.x, b.x, c.x})), clip.left, clip.right),
                   pixel(std::ceil(std::max({a.y, b.y, c.y})), clip.top, clip.bottom)});
        }
    }
}

void ChangedParts::Count(uint64_t look, const PixelRect& area) {
    if (area.IsEmpty()) return;
    for (int row = area.top / SIDE; row <= (area.bottom - 1) / SIDE; ++row)
        for (int column = area.left / SIDE; column <= (area.right - 1) / SIDE; ++column) {
            uint64_t& square = _squares[size_t(row * _columns + column)];
            square = Mix(square, look);
        }
}

bool ChangedParts::HasChanged(int column, int row) const {
    const auto square = size_t(row * _columns + column);
    return _squares[square] != _shownSquares[square];
}

std::vector<PixelRect> ChangedParts::Take(size_t mostParts) {
    std::vector<PixelRect> parts;
    const PixelRect whole{0, 0, _width, _height};
    const bool isComparable = _shownSquares.size() == _squares.size();
    for (int row = 0; isComparable && row < _rows; ++row) {
        for (int column = 0; column < _columns; ++column) {
            const int first = column;
            while (column < _columns && HasChanged(column, row)) ++column;
            if (column == first) continue;
            const PixelRect run{first * SIDE, row * SIDE, std::min(column * SIDE, _width),
                                std::min((row + 1) * SIDE, _height)};
            const auto above = std::ranges::find_if(parts, [&run](const PixelRect& part) {
                return part.left == run.left && part.right == run.right && part.bottom == run.top;
            });
            if (above != parts.end()) above->bottom = run.bottom;
            else parts.push_back(run);
            if (parts.size() > mostParts) JoinTwo(parts);
        }
    }
    std::swap(_squares, _shownSquares);
    int64_t area = 0;
    for (const PixelRect& part : parts) area += AreaOf(part);
    if (isComparable && area * 4 <= AreaOf(whole) * 3) return parts;
    return {whole};
}

void ChangedParts::Forget() { _shownSquares.clear(); }
