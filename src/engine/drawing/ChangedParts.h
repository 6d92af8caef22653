#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/drawing/DrawList.h"

// Finds the parts of the picture that no longer look as they did, so that only these are painted again. The picture is
// divided into squares, and each triangle is counted into those that it touches.
class ChangedParts {
public:
    void Start(int width, int height);  // of the picture; before the lists of each frame
    void AddBehind(Color color);        // fills the picture
    // In the order of painting; also counts as a use of its textures.
    void Add(const DrawList& list, std::span<const DrawList::Batch> batches);

    // What has changed since the last call, in so many rectangles at most. They become the whole picture when they
    // would cover most of it, since each costs a walk through all lists.
    std::vector<DrawList::PixelRect> Take(size_t mostParts);
    void Forget();  // the next call gives the whole picture

private:
    static constexpr int SIDE = 32;  // of a square, in pixels

    void Count(uint64_t look, const DrawList::PixelRect& area);
    bool HasChanged(int column, int row) const;

    int _width = 0, _height = 0, _columns = 0, _rows = 0;
    std::vector<uint64_t> _squares, _shownSquares;  // a number for the look of each, row by row
};
