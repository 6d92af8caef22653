#include "world/ground/BlackAreaGenerater.h"

#include <algorithm>
#include <array>
#include <vector>

namespace {

// Cuts the map into patches along each axis: a strip around every grid line, and between two strips what is left of
// the cell. Each corner of a patch lies in one cell, and is dark or clear as that cell is.
class DarkPatches {
public:
    DarkPatches(int width, int height, std::span<const int> data, float size, float weight)
        : _width(width), _height(height), _data(data), _size(size), _weight(weight) {}

    BlackAreaGenerater::Mesh Build() {
        for (int row = 0; row <= 2 * _height; ++row) {
            const std::vector<int> darkCorners = CountDarkCorners(row);
            for (int column = 0; column <= 2 * _width; ++column) {
                const int first = column;
                while (column <= 2 * _width && darkCorners[size_t(column)] == 4) ++column;
                if (column > first) AddQuad(_mesh.fill, PatchAt(first, row, column - first));
                if (column <= 2 * _width && darkCorners[size_t(column)] > 0) AddBorder(PatchAt(column, row, 1));
            }
        }
        return std::move(_mesh);
    }

private:
    static constexpr int ARC_STEPS = 4;

    struct Point {
        Vector2 at;
        float darkness;
    };
    using Patch = std::array<Point, 4>;  // clockwise

    // Cuts 2n and 2n + 1 lie before and behind grid line n.
    float PlaceOfCut(int cut, int cells) const {
        return std::clamp(float(cut / 2) + (cut % 2 ? _weight : -_weight), 0.f, float(cells)) * _size;
    }
    static int CellOfCut(int cut, int cells) { return std::clamp((cut - 1) / 2, 0, cells - 1); }

    // For each patch of a row.
    std::vector<int> CountDarkCorners(int row) const {
        const int* above = &_data[size_t(_width * CellOfCut(row, _height))];
        const int* below = &_data[size_t(_width * CellOfCut(row + 1, _height))];
        const auto darkIn = [&](int cell) { return (above[cell] == 1) + (below[cell] == 1); };
        std::vector<int> counts(size_t(2 * _width + 1));
        int left = darkIn(0), cut = 0;
        for (int& count : counts) {
            const int right = darkIn(CellOfCut(++cut, _width));
            count = left + right;
            left = right;
        }
        return counts;
    }

    Point PointAt(int column, int row) const {
        const bool isClosed = _data[CellOfCut(column, _width) + _width * CellOfCut(row, _height)] == 1;
        return {{PlaceOfCut(column, _width), -PlaceOfCut(row, _height)}, isClosed ? 1.f : 0.f};
    }

    Patch PatchAt(int column, int row, int columns) const {
        return {PointAt(column, row), PointAt(column + columns, row), PointAt(column + columns, row + 1),
                PointAt(column, row + 1)};
    }

    static int CountDark(const Patch& patch) { return int(std::ranges::count(patch, 1.f, &Point::darkness)); }

    void AddBorder(Patch patch) {
        const int dark = CountDark(patch);
        if (dark == 2 && patch[0].darkness != patch[2].darkness) return AddQuad(_mesh.gradient, patch);

        const float single = dark == 3 ? 0 : 1;
        std::ranges::rotate(patch, std::ranges::find(patch, single, &Point::darkness));
        if (dark != 2) return AddRoundCorner(patch);
        AddTriangle(_mesh.gradient, patch[0], patch[1], patch[3]);  // two cells that touch at their corners
        AddTriangle(_mesh.gradient, patch[2], patch[3], patch[1]);
    }

    // A quarter circle around the first corner, which differs from the other three.
    void AddRoundCorner(const Patch& patch) {
        const Vector2 along = patch[1].at - patch[0].at, across = patch[3].at - patch[0].at;
        Point last = patch[1];
        for (int step = 1; step <= ARC_STEPS; ++step) {
            const float angle = ToRadians(90.f * float(step) / ARC_STEPS);
            const Point next{patch[0].at + along * std::cos(angle) + across * std::sin(angle), last.darkness};
            AddTriangle(_mesh.gradient, patch[0], last, next);
            if (last.darkness > 0) AddTriangle(_mesh.fill, patch[2], next, last);
            last = next;
        }
    }

    void AddQuad(std::vector<int>& triangles, const Patch& patch) {
        const int first = int(_mesh.corners.size());
        for (const Point& point : patch) AddCorner(point);
        for (const int corner : {0, 1, 2, 0, 2, 3}) triangles.push_back(first + corner);
    }

    void AddTriangle(std::vector<int>& triangles, Point a, Point b, Point c) {
        for (const Point& point : {a, b, c}) {
            triangles.push_back(int(_mesh.corners.size()));
            AddCorner(point);
        }
    }

    void AddCorner(Point point) { _mesh.corners.push_back({point.at, {}, Color().WithAlpha(point.darkness)}); }

    int _width, _height;
    std::span<const int> _data;
    float _size, _weight;
    BlackAreaGenerater::Mesh _mesh;
};

}  // namespace

BlackAreaGenerater::Mesh BlackAreaGenerater::GetMesh(int map_width, int map_height, std::span<const int> data,
                                                     float block_size, float gradient_weight) {
    if (data.empty()) return {};
    return DarkPatches(map_width, map_height, data, block_size, gradient_weight).Build();
}
