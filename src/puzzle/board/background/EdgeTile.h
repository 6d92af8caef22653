#pragma once

#include <array>

#include "puzzle/board/background/InGameBgSprite.h"

// A piece of the frame around the board, as large as a cell. It is painted in four quarters, named by their diagonal
// directions, or as a whole for a hole of a single cell. Some carry a small ornament.
class EdgeTile {
public:
    enum EColorType { NORMAL = 1, TYPE_2 = 2 };

    explicit EdgeTile(Vector2 pos) : pos(pos) {}

    Vector2 pos;  // of its centre
    int tileColorType = NORMAL;

    // Paints a quarter with a picture, in place of the one before.
    void PaintQuarter(int quarter, std::string_view name, bool isMirrored, int depth = DEPTH, float raisedBy = 0);
    void PaintWhole(std::string_view name);
    void UpdateDeco();  // an ornament for one tile in ten

    void Clear();

    static constexpr int DEPTH = 2;  // of the quarters; ornaments lie in front
    static constexpr int DEPTH_DECO = 10;
    static constexpr float SCALE_FACTOR = 1.02f;  // so that no seams show

private:
    std::array<InGameBgSprite*, 4> _quarters{};
    InGameBgSprite* _oneTile = nullptr;
    InGameBgSprite* _deco = nullptr;
};
