#pragma once

#include <list>
#include <utility>
#include <vector>

#include "puzzle/board/background/EdgeTile.h"

// Paints the frame of the board: around its outside, and in its holes. Each quarter of a piece looks at the three cells
// that touch it there, so the frame bends around any shape.
class EdgeTileMaker {
public:
    void CreateTiles();
    void Clear();

private:
    void CreateSide(int direction);
    void CreateOutsideApexTiles();
    void CreateFarRightTiles();
    void CreateInsideTiles();
    void DecorateHole(Vector2 place);
    void CreateFullTileAt(Vector2 pos, int row, int column);

    void PaintByNeighbours(EdgeTile& tile, int quarter, int row, int column,
                           bool (*isFilled)(int row, int column)) const;
    int GetFullTileColorType(int row, int column);

    std::list<EdgeTile> _tiles;
    std::vector<std::pair<int, int>> _otherColorList;  // places (row, column) of the second colour
    std::vector<InGameBgSprite*> _holeDecos;
};
