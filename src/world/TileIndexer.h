#pragma once

#include <cstddef>
#include <functional>

// A cell of the world map. On the screen x runs up to the right, and y up to the left.
struct TileIndexer {
    int x = 0, y = 0;

    friend constexpr TileIndexer operator+(TileIndexer a, TileIndexer b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr TileIndexer operator-(TileIndexer a, TileIndexer b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr TileIndexer operator*(TileIndexer a, int factor) { return {a.x * factor, a.y * factor}; }
    friend constexpr TileIndexer operator/(TileIndexer a, int divisor) { return {a.x / divisor, a.y / divisor}; }
    bool operator==(const TileIndexer&) const = default;
};

template <> struct std::hash<TileIndexer> {
    std::size_t operator()(TileIndexer cell) const { return std::size_t(cell.x) * 65599 + std::size_t(cell.y); }
};
