#pragma once

#include <cstdint>
#include <vector>

#include "engine/drawing/DrawList.h"

// Finds the parts of the picture that no longer look as they did, so that only these are painted again. The picture is
// divided into squares, and each triangle is counted into those that it touches.
class ChangedParts {
public:
    void Start(int width, int height);  // of the picture; before the lists of each frame
    void AddBehind(Color color);        // fills the picture
    void Add(const DrawList& list);     // in the order of painting; also counts as a use of its textures

    // What has changed since the last call: a few rectangles. It is the whole picture when that is mostly so.
    std::vector<DrawList::PixelRect> Take();
    void Forget();  // the next call gives the whole picture

private:
    static constexpr int SIDE = 64;          // of a square, in pixels
    static constexpr size_t MOST_PARTS = 5;  // each goes through all lists once

    void Count(uint64_t look, const DrawList::PixelRect& area);
    bool HasChanged(int column, int row) const;

    int _width = 0, _height = 0, _columns = 0, _rows = 0;
    std::vector<uint64_t> _squares, _shownSquares;  // a number for the look of each, row by row
};
