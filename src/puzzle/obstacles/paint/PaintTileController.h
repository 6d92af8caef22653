#pragma once

#include <vector>

struct BlockRemovalInfo;

// The paint of a stage. Blocks that are removed on paint spread it.
// Not built: paint
class PaintTileController {
public:
    void Init() {}
    void Clear() {}

    void Attack(const BlockRemovalInfo& /*info*/) {}
    void Attack(int /*cell*/) {}
    bool HasPaintAt(int /*cell*/) const { return false; }
    bool HasPaintAt(const std::vector<int>& /*cells*/) const { return false; }
};
