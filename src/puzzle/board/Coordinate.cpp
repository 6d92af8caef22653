/*
 * Converts cell numbers to points of the stage and back, and does the tile arithmetic of the world
 * map. Cells are numbered row by row from the top left, so index / columns is the row and index %
 * columns the column. Rows count downwards while y grows upwards, hence the subtractions. Nothing
 * is stored here; the width is read from BoardSize on each call, so an index keeps its meaning
 * only while the board keeps its width.
 */
#include "puzzle/board/Coordinate.h"

#include <cmath>

#include "core/GameConfig.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/IndexUtil.h"

namespace Coordinate {

int ToIdxNumber(int column, int row) { return column + row * BoardSize::columns; }
// Truncates after the sum, so a fraction of a row turns into columns: with 11 columns, column 0
// and row 1.5 give 16.5 and thus cell 16.
int ToIdxNumber(float column, float row) { return int(float(BoardSize::columns) * row + column); }
Vector2 To2DIndex(int index) { return IndexUtil::IndexTo2DIndex(index, BoardSize::columns); }

Vector2 ToBlockPosition(int index) {
    if (!IndexUtil::IsCell(index)) return {-1, -1};
    return {float(GameConfig::START_POS_X + index % BoardSize::columns * GameConfig::BLOCK_WIDTH),
            float(GameConfig::START_POS_Y - index / BoardSize::columns * GameConfig::BLOCK_HEIGHT)};
}

Vector3 ToBlockPosition(int index, bool hasDepth, float stepPerRow, float stepPerColumn) {
    return {ToBlockPosition(index), hasDepth ? GetZPosAt(index, stepPerRow, stepPerColumn) : 0};
}

// Rows and columns count from 1 here. With the default steps and 11 columns, cell 12 lies at 2 *
// -0.01 + 2 * -0.001 = -0.022.
float GetZPosAt(int index, float stepPerRow, float stepPerColumn) {
    return float(index / BoardSize::columns + 1) * stepPerRow + float(index % BoardSize::columns + 1) * stepPerColumn;
}

// An index from PLANT_INDEX_DELTA upwards packs two values: the quotient is the side, the
// remainder the cell beside which the place lies, one block further out.
Vector2 ToBlockPositionIncludingPlant(int index) {
    if (index < IndexUtil::PLANT_INDEX_DELTA) return ToBlockPosition(index);
    Vector2 cell = ToBlockPosition(index % IndexUtil::PLANT_INDEX_DELTA);
    switch (index / IndexUtil::PLANT_INDEX_DELTA) {
        case IndexUtil::SIDE_TOP: return cell + Vector2{0, GameConfig::BLOCK_HEIGHT};
        case IndexUtil::SIDE_RIGHT: return cell + Vector2{GameConfig::BLOCK_WIDTH, 0};
        case IndexUtil::SIDE_BOTTOM: return cell - Vector2{0, GameConfig::BLOCK_HEIGHT};
        case IndexUtil::SIDE_LEFT: return cell - Vector2{GameConfig::BLOCK_WIDTH, 0};
        default: return cell;
    }
}

Vector2 GetPositionBetween(int lhs, int rhs) {
    return (ToBlockPositionIncludingPlant(lhs) + ToBlockPositionIncludingPlant(rhs)) * 0.5f;
}

int ToIndex(Vector2 point) {
    float x = point.x - GameConfig::LEFT_EDGE_POS_X;
    float y = GameConfig::START_POS_Y - point.y + GameConfig::BLOCK_HALF_HEIGHT;
    // Must precede the casts: int() truncates towards zero, so a point slightly left of or above
    // the board would land in column or row 0.
    if (x < 0 || y < 0) return -1;
    int column = int(x / GameConfig::BLOCK_WIDTH), row = int(y / GameConfig::BLOCK_HEIGHT);
    // The column needs its own test, since one beyond the right edge would otherwise name a cell
    // of the next row.
    return column < BoardSize::columns && row < BoardSize::rows ? ToIdxNumber(column, row) : -1;
}

// The left and bottom edges are outside, the right and top edges inside.
bool VaildationCoordinate(Vector2 point) {
    return point.x > GameConfig::LEFT_EDGE_POS_X && point.x <= GameConfig::RIGHT_EDGE_POS_X &&
           point.y > GameConfig::BOTTOM_EDGE_POS_Y && point.y <= GameConfig::TOP_EDGE_POS_Y;
}

// The larger axis wins and a tie counts as horizontal, so no motion at all yields the cell to the
// right. The result is not checked against the board.
int AssumeMovingDirection(Vector2 previous, Vector2 current, int previousIndex) {
    Vector2 way = current - previous;
    if (std::abs(way.x) >= std::abs(way.y)) return previousIndex + (way.x < 0 ? -1 : 1);
    return previousIndex + (way.y < 0 ? BoardSize::columns : -BoardSize::columns);
}

int GetCenterIndex() { return ToIdxNumber(4, 4); }

// Tile (1, 0) lies one width left and half a height down, (0, 1) one width right and just as far
// down; z sinks as x + y grows.
Vector3 GetTilePosition(Vector2 tile) {
    return {(tile.y - tile.x) * GameConfig::TILE_WIDTH, -(tile.x + tile.y) * GameConfig::TILE_HEIGHT * 0.5f,
            GetTileZPosition(int(tile.x), int(tile.y))};
}

float GetTileZPosition(int x, int y) { return -float(x + y) * 0.001f; }

// Truncation goes towards zero, so with a snap of 1 both -0.5 and 0.5 fall on tile 0.
Vector2 IsoCoordToIsoTileIndex(float x, float z, float snap) { return {std::trunc(x / snap), std::trunc(z / snap)}; }

// Gives the middle of the area covered: from tile 2, a size of 3 with a snap of 1 has its middle
// at 3.
Vector3 IsoTileIndexToIsoCoord(int x, int z, int sizeX, int sizeZ, float snap) {
    return {(float(sizeX - 1) * 0.5f + float(x)) * snap, 0, (float(sizeZ - 1) * 0.5f + float(z)) * snap};
}

Vector2 ConvertToTopBasedIndex(Vector2 tile) {
    return {tile.x + GameConfig::WORLD_TILE_ROW_COUNT * 0.5f, tile.y + GameConfig::WORLD_TILE_COL_COUNT * 0.5f};
}

}  // namespace Coordinate
