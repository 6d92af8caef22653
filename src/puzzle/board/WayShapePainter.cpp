/*
 * Chooses the picture piece and its turn for one cell of a way. Both entry points first find the
 * base number of the tile's family, then add the number of a shape to it. A flowing way looks at
 * the order of the cells and tells ends, straights and curves apart; a static one looks only at
 * which neighbours belong to the set.
 */
#include "puzzle/board/WayShapePainter.h"

#include <algorithm>

#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"

namespace WayShapePainter {

namespace {

// The first piece of the way's family; sea and paint take the bare shape. -1 for a cell that is no way.
int GetBaseType(int type) {
    if (EBoardTileTypeUtil::IsWaterway(type)) return EBoardTileType::WATER_WAY_START;
    if (EBoardTileTypeUtil::IsGully(type) || EBoardTileTypeUtil::IsWaterGully(type)) return EBoardTileType::GULLY_START;
    // With base 0 the result is the bare shape number, which the caller has to map to its own
    // pictures.
    return EBoardTileTypeUtil::IsSealSea(type) || EBoardTileTypeUtil::IsPaintTile(type) ? 0 : -1;
}

WayShapeResult DrawEnd(int base, int from, int to, bool isStart) {
    // Both tables are indexed by the direction of travel: up, right, down, left. A start opens the
    // way it travels and an end opens backwards, so the two differ by half a turn: travelling
    // right gives 0 for a start and 180 for an end.
    constexpr float START_ROTATIONS[] = {90, 0, -90, -180}, END_ROTATIONS[] = {-90, 180, 90, 0};
    int direction = EDirection4Util::GetDirectionAToB(from, to);
    // A negative direction cannot index the tables, so the piece stays unturned.
    if (direction < 0) return {base + EBoardTileType::WAY_DELTA_CLOSE, 0};
    return {base + EBoardTileType::WAY_DELTA_CLOSE, (isStart ? START_ROTATIONS : END_ROTATIONS)[direction]};
}

WayShapeResult DrawMiddle(int base, int previous, int cell, int next) {
    // If the cells before and after lie diagonally to each other, the way bends here. The diagonal
    // alone fits two bends, so the step into the cell decides: towards the lower right, entering
    // sideways joins left and bottom (0), entering from above joins top and right (180).
    int across = EDirectionUtil::GetDirectionAToB(previous, next);
    int towards = EDirectionUtil::GetDirectionAToB(previous, cell);
    bool isBeside = towards == EDirection::RIGHT || towards == EDirection::LEFT;
    if (across == EDirection::NONE) return {base + EBoardTileType::WAY_DELTA_STRAIGHT, isBeside ? 0.0f : 90.0f};

    float rotation = 0;
    switch (across) {
        case EDirection::TOP_RIGHT: rotation = isBeside ? -90 : 90; break;
        case EDirection::BOTTOM_RIGHT: rotation = isBeside ? 0 : 180; break;
        case EDirection::BOTTOM_LEFT: rotation = isBeside ? 90 : -90; break;
        case EDirection::TOP_LEFT: rotation = isBeside ? 180 : 0; break;
        default: break;
    }
    return {base + EBoardTileType::WAY_DELTA_CURVE, rotation};
}

// By the open sides: 1 top, 2 right, 4 bottom, 8 left.
constexpr WayShapeResult STATIC_PIECES[16] = {
    {5, 0},   {0, 90},  {0, 0}, {1, 180}, {0, -90}, {2, 90}, {1, 90},  {3, -90},
    {0, 180}, {1, -90}, {2, 0}, {3, 0},   {1, 0},   {3, 90}, {3, 180}, {4, 0},
};

}  // namespace

WayShapeResult DrawFlowingWay(int position, const std::vector<int>& way, int tileType, bool isCircular) {
    int base = GetBaseType(tileType), count = int(way.size());
    if (base == -1) return {};
    // Positions wrap around, so in a ring of 6 the cell before position 0 is the one at 5. The way
    // must not be empty, as the count is the divisor.
    auto cell = [&](int place) { return way[size_t((place + count) % count)]; };
    // Fewer than three cells cannot form a ring, so they get ends even when the way is said to be
    // circular.
    bool hasEnds = count < 3 || !isCircular;
    if (hasEnds && position == 0) return DrawEnd(base, cell(0), cell(1), true);
    if (hasEnds && position == count - 1) return DrawEnd(base, cell(position - 1), cell(position), false);
    return DrawMiddle(base, cell(position - 1), cell(position), cell(position + 1));
}

StaticWayShapeResult DrawStaticWay(int index, const std::vector<int>& way, int tileType) {
    int base = GetBaseType(tileType);
    if (base == -1) return {};
    auto isOnWay = [&](int direction) {
        // A neighbour off the board counts as closed.
        int neighbour = IndexUtil::GetIndexByDirection(index, direction);
        return neighbour >= 0 && std::find(way.begin(), way.end(), neighbour) != way.end();
    };
    const bool top = isOnWay(EDirection::TOP), right = isOnWay(EDirection::RIGHT);
    const bool bottom = isOnWay(EDirection::BOTTOM), left = isOnWay(EDirection::LEFT);
    // Bottom and left open give 4 + 8 = 12, which is the unturned curve. The shifts bind tighter
    // than the |, so no brackets are needed.
    WayShapeResult piece = STATIC_PIECES[top | right << 1 | bottom << 2 | left << 3];
    piece.type += base;
    // An inner corner needs filling where two adjoining sides belong to the way but the cell
    // diagonally between them does not. In a full 2 × 2 square there is none.
    return {piece, top && left && !isOnWay(EDirection::TOP_LEFT), top && right && !isOnWay(EDirection::TOP_RIGHT),
            bottom && left && !isOnWay(EDirection::BOTTOM_LEFT), bottom && right && !isOnWay(EDirection::BOTTOM_RIGHT)};
}

}  // namespace WayShapePainter
