/*
 * Lays out the frame as a list of EdgeTiles: the four sides, the outer corners, extra columns at
 * the far right and the holes inside the board. For each tile it decides the colour first and then
 * a shape for each quarter, which the painters turn into sprites. The colours already handed out
 * are shared by all steps through _otherColorList. CreateTiles only adds to what is there, so
 * Clear has to come before it is run again.
 */
#include "puzzle/board/background/EdgeTileMaker.h"

#include <algorithm>

#include "core/GameConfig.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/background/EdgeExtraTileMaker.h"
#include "puzzle/board/background/EdgePainters.h"
#include "puzzle/board/background/InGameBGPainter.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/stage/StageDataManager.h"

namespace {

constexpr int UPPER_RIGHT = EDirection::TOP_RIGHT, LOWER_RIGHT = EDirection::BOTTOM_RIGHT;
constexpr int LOWER_LEFT = EDirection::BOTTOM_LEFT, UPPER_LEFT = EDirection::TOP_LEFT;
constexpr int QUARTERS[] = {UPPER_LEFT, UPPER_RIGHT, LOWER_LEFT, LOWER_RIGHT};

bool IsTubeFrame() { return InGameBGPainter::GetBgEpisodeId() == InGameBGPainter::BG_ID_EVENT_DIRU1_TUBE; }

// Rows count downwards while y points up, hence the minus. Row -1 and column -1 are valid here and
// give places just outside the board.
Vector2 PlaceOf(int row, int column) {
    return {float(GameConfig::START_POS_X + column * GameConfig::BLOCK_WIDTH),
            float(GameConfig::START_POS_Y - row * GameConfig::BLOCK_HEIGHT)};
}

bool IsOnBoard(int row, int column) {
    return row >= 0 && row < BoardSize::rows && column >= 0 && column < BoardSize::columns;
}

bool HasCell(int row, int column) {
    // The bounds come first, so places outside count as empty and their index is never looked up.
    return IsOnBoard(row, column) && StageDataManager::it().stageData.GetBoardDataAt(
                                         Coordinate::ToIdxNumber(column, row)) != EBoardTileType::NOT_EXIST;
}

bool HasTunnel(int row, int column) {
    // Without an obstacle layer there are no tunnels.
    auto obstacles = LayerManager::it().ObstacleLayer();
    return obstacles && IsOnBoard(row, column) && obstacles->HasTramTunnelAt(Coordinate::ToIdxNumber(column, row));
}

// From outside, a tunnel without a cell is part of the board as well.
bool HasCellOrTunnel(int row, int column) { return HasCell(row, column) || HasTunnel(row, column); }

using IsFilled = bool (*)(int row, int column);

// Looks at the place itself and its eight neighbours.
bool TouchesBoard(int row, int column, IsFilled isFilled) {
    for (int up = -1; up <= 1; ++up)
        for (int side = -1; side <= 1; ++side)
            if (isFilled(row + up, column + side)) return true;
    return false;
}

}  // namespace

void EdgeTileMaker::Clear() {
    // The tiles must give their sprites back before the list drops them.
    for (auto& tile : _tiles) tile.Clear();
    _tiles.clear();
    for (auto* deco : _holeDecos) InGameBGPainter::Instance()->ReturnToPool(deco);
    _holeDecos.clear();
    // Colours left over from the last frame would otherwise keep the second colour away from their
    // neighbours in the next one.
    _otherColorList.clear();
}

// The colours depend on those chosen before, so the order is part of the picture.
void EdgeTileMaker::CreateTiles() {
    for (const int side : {EDirection::TOP, EDirection::LEFT, EDirection::RIGHT, EDirection::BOTTOM}) CreateSide(side);
    CreateOutsideApexTiles();
    EdgeExtraTileMaker::DrawExtraTiles();
    CreateFarRightTiles();
    CreateInsideTiles();
}

void EdgeTileMaker::PaintByNeighbours(EdgeTile& tile, int quarter, int row, int column,
                                      bool (*isFilled)(int row, int column)) const {
    // Picks the neighbours that this quarter points to. The lower left quarter of a tile at row
    // -1, column 4 looks at (0, 4) below it, (-1, 3) beside it and (0, 3) diagonally. If both
    // cells of row 0 are filled, it becomes a straight stretch along the row; if only (0, 4) is,
    // the board ends there and it becomes a curve.
    const int up = quarter == UPPER_LEFT || quarter == UPPER_RIGHT ? -1 : 1;
    const int side = quarter == UPPER_LEFT || quarter == LOWER_LEFT ? -1 : 1;
    const bool vertical = isFilled(row + up, column), horizontal = isFilled(row, column + side);
    const bool diagonal = isFilled(row + up, column + side);
    if (vertical && horizontal) InCurvePainter::Draw(tile, quarter);
    else if (vertical || horizontal) {
        if (diagonal) MidTilePainter::Draw(tile, quarter, vertical);
        else if (vertical) OutCurvePainter::DrawTopBottom(tile, quarter);
        else OutCurvePainter::DrawSide(tile, quarter);
    } else if (diagonal) OutCurvePainter::DrawEdge(tile, quarter);
    else FullTilePainter::DrawFull(tile, quarter);
}

void EdgeTileMaker::CreateSide(int direction) {
    const bool isRow = direction == EDirection::TOP || direction == EDirection::BOTTOM;
    // The tube background has a frame on the left side only.
    if (IsTubeFrame() && direction != EDirection::LEFT) return;
    const bool isBeforeFirst = direction == EDirection::TOP || direction == EDirection::LEFT;
    const int behindLast = isRow ? BoardSize::rows : BoardSize::columns;
    const int outside = isBeforeFirst ? -1 : behindLast;
    const int count = isRow ? BoardSize::columns : BoardSize::rows;
    for (int i = 0; i < count; ++i) {
        const int row = isRow ? outside : i, column = isRow ? i : outside;
        EdgeTile& tile = _tiles.emplace_back(PlaceOf(row, column));
        if (isRow) tile.UpdateDeco();

        // The colour has to be set before the quarters are painted, since DrawFull reads it. A
        // tile that touches the board keeps the normal one.
        if (!TouchesBoard(row, column, HasCellOrTunnel)) tile.tileColorType = GetFullTileColorType(row, column);

        // What is painted later lies below.
        std::vector<int> inner;
        for (const int quarter : QUARTERS) {
            // Directions count round in eighths, so a quarter lies next to a side if they differ
            // by 1, or by 7 where the count wraps, as between 7 and 0. Quarters next to the tile's
            // own side have no board near and are always full.
            const bool facesAway = std::abs(quarter - direction) == 1 || std::abs(quarter - direction) == 7;
            if (!facesAway) inner.push_back(quarter);
            else if (!IsTubeFrame()) FullTilePainter::DrawFull(tile, quarter);
        }
        // The last tile paints its two inner quarters the other way round. Along the top these are
        // lower left, then lower right, but in the last column lower right comes first and so lies
        // above the other.
        if (i == count - 1) std::reverse(inner.begin(), inner.end());
        for (const int quarter : inner) PaintByNeighbours(tile, quarter, row, column, HasCellOrTunnel);
    }
}

void EdgeTileMaker::CreateOutsideApexTiles() {
    if (IsTubeFrame()) return;
    for (const int corner : {UPPER_RIGHT, LOWER_RIGHT, LOWER_LEFT, UPPER_LEFT}) {
        const int row = corner == UPPER_LEFT || corner == UPPER_RIGHT ? -1 : BoardSize::rows;
        const int column = corner == UPPER_LEFT || corner == LOWER_LEFT ? -1 : BoardSize::columns;
        EdgeTile& tile = _tiles.emplace_back(PlaceOf(row, column));
        tile.UpdateDeco();
        // Only one place on the board can touch an outer corner: for the tile at (-1, -1) it is
        // (0, 0). If that has a cell, the quarter pointing to it becomes an edge and the other
        // three stay full.
        const bool touchesBoard = TouchesBoard(row, column, HasCell);
        if (!touchesBoard) tile.tileColorType = GetFullTileColorType(row, column);
        const int inner = EDirectionUtil::GetOppositeDirection(corner);
        for (const int quarter : QUARTERS)
            if (!touchesBoard || quarter != inner) FullTilePainter::DrawFull(tile, quarter);
        if (touchesBoard) OutCurvePainter::DrawEdge(tile, inner);
    }
}

void EdgeTileMaker::CreateFullTileAt(Vector2 pos, int row, int column) {
    EdgeTile& tile = _tiles.emplace_back(pos);
    tile.tileColorType = GetFullTileColorType(row, column);
    for (const int quarter : QUARTERS) FullTilePainter::DrawFull(tile, quarter);
    tile.UpdateDeco();
}

// Wide screens show more of what is beside the board.
void EdgeTileMaker::CreateFarRightTiles() {
    if (GameConfig::INGAME_MAP_EDITOR || IsTubeFrame()) return;
    const int count = InGameBGPainter::GetBgEpisodeId() == InGameBGPainter::BG_ID_WORLD_2_AREA_2 ? 6 : 2;
    for (int row = 0; row < BoardSize::rows; ++row)
        for (int i = 1; i <= count; ++i) {
            // Starts one column further out, because the column right behind the board belongs to
            // CreateSide.
            const int column = BoardSize::columns + i;
            CreateFullTileAt(PlaceOf(row, column), row, column);
            // The first and last rows also fill the places above and below the board, which the
            // sides and corners don't reach in these columns.
            if (row == 0) CreateFullTileAt(PlaceOf(-1, column), row, column);
            else if (row == BoardSize::rows - 1) CreateFullTileAt(PlaceOf(BoardSize::rows, column), row, column);
        }
}

void EdgeTileMaker::CreateInsideTiles() {
    for (int row = 0; row < BoardSize::rows; ++row)
        for (int column = 0; column < BoardSize::columns; ++column) {
            if (HasCellOrTunnel(row, column)) continue;
            EdgeTile& tile = _tiles.emplace_back(PlaceOf(row, column));
            tile.UpdateDeco();

            // With cells on all four sides one picture covers the whole hole, whatever lies
            // diagonally. Holes at the rim never get here, as places off the board have no cell.
            if (HasCell(row - 1, column) && HasCell(row, column + 1) && HasCell(row + 1, column) &&
                HasCell(row, column - 1)) {
                FullTilePainter::DrawFullOneTile(tile);
                continue;
            }
            // Deep inside a large hole, where no neighbour has a cell, all four quarters come out
            // full and may take the second colour.
            if (!TouchesBoard(row, column, HasCell)) {
                tile.tileColorType = GetFullTileColorType(row, column);
                DecorateHole(tile.pos);
            }
            // Seen from a hole, a tunnel without a cell counts as empty, unlike on the outer
            // sides.
            for (const int quarter : QUARTERS) PaintByNeighbours(tile, quarter, row, column, HasCell);
        }
}

// An ornament for one in five.
void EdgeTileMaker::DecorateHole(Vector2 place) {
    const int decoCount = InGameBGPainter::GetDecoTileCount(InGameBGPainter::GetBgEpisodeId());
    // Draws 0 to 9 and goes on with 8 and 9 only.
    if (decoCount == 0 || Random::Int(0, 10) < 8) return;
    const std::string name = Text::Format("tile_deco_{0}", Random::Int(0, decoCount));
    auto* deco = InGameBGPainter::Instance()->GetSprite(name, EdgeTile::DEPTH + 1);
    if (!deco) return;
    deco->pos = place;
    _holeDecos.push_back(deco);
}

int EdgeTileMaker::GetFullTileColorType(int row, int column) {
    if (!InGameBGPainter::HasVariousColorStyle(InGameBGPainter::GetBgEpisodeId())) return EdgeTile::NORMAL;
    // Keeps two tiles of the second colour from sharing a side, while diagonal ones may meet. With
    // (2, 3) in the list, (2, 4) is 1 step away and stays normal, but (3, 4) is 2 steps away and
    // gets the second colour half the time.
    const bool touchesOther = std::any_of(_otherColorList.begin(), _otherColorList.end(), [&](const auto& other) {
        return std::abs(other.first - row) + std::abs(other.second - column) == 1;
    });
    if (touchesOther || Random::Int(0, 2) == 1) return EdgeTile::NORMAL;
    _otherColorList.emplace_back(row, column);
    return EdgeTile::TYPE_2;
}
