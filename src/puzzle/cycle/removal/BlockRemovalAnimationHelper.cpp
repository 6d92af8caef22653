/*
 * Picks the animation for blocks that a blast removes and finds the blocks around it that shake.
 * Both entry points switch on the removal type: GetAnimationType turns the position of a cell
 * relative to the source into a direction, while GetTensionRange lays a fixed table of offsets
 * over the centre of the blast. Nothing is kept between calls, and neither function looks at the
 * blocks themselves, so the caller has to check whether a returned cell holds one.
 */
#include "puzzle/cycle/removal/BlockRemovalAnimationHelper.h"

#include <cstdlib>
#include <span>

#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/IndexUtil.h"

namespace BlockRemovalAnimationHelper {

using namespace EBlockAnimationType;

namespace {

// Away from the blast, in one of eight directions.
int GetAnimationTypeByIndex(int source, int index) {
    if (index == source) return -1;
    // Indices run row by row, so division gives the row and the remainder the column. A cell two
    // rows up and one to the right gives rows -2 and columns 1; the rows weigh more, so it flies
    // to the top. Only exact diagonals get past both comparisons below.
    const int rows = index / BoardSize::columns - source / BoardSize::columns;
    const int columns = index % BoardSize::columns - source % BoardSize::columns;
    if (std::abs(rows) > std::abs(columns)) return rows < 0 ? EXPLOSION_TYPE_1_TOP : EXPLOSION_TYPE_1_BOTTOM;
    if (std::abs(rows) < std::abs(columns)) return columns < 0 ? EXPLOSION_TYPE_1_LEFT : EXPLOSION_TYPE_1_RIGHT;
    if (rows < 0) return columns < 0 ? EXPLOSION_TYPE_1_TOP_LEFT : EXPLOSION_TYPE_1_TOP_RIGHT;
    return columns < 0 ? EXPLOSION_TYPE_1_BOTTOM_LEFT : EXPLOSION_TYPE_1_BOTTOM_RIGHT;
}

// Relies on the cell being one of the four neighbours, since it compares bare indices: one more is
// right, one less is left, and of the others a higher index lies below. The source itself ends up
// as top.
int GetCrossMatchAnimationType(int source, int index) {
    if (index == source + 1) return EXPLOSION_TYPE_1_RIGHT;
    if (index == source - 1) return EXPLOSION_TYPE_1_LEFT;
    return index > source ? EXPLOSION_TYPE_1_BOTTOM : EXPLOSION_TYPE_1_TOP;
}

// Blocks that shake, by the cells between them and the blast.
struct Shaken {
    int rows, columns;
    int animationType;
};

// Offsets are rows, then columns, negative being up and left. The four edge neighbours are absent
// because the cross blast reaches them itself.
constexpr Shaken AROUND_CROSS[] = {
    {-1, -1, TENSION_TYPE_1_TOP_LEFT},
    {-1, 1, TENSION_TYPE_1_TOP_RIGHT},
    {1, 1, TENSION_TYPE_1_BOTTOM_RIGHT},
    {1, -1, TENSION_TYPE_1_BOTTOM_LEFT},
    {-2, 0, TENSION_TYPE_2_TOP},
    {0, 2, TENSION_TYPE_2_RIGHT},
    {0, -2, TENSION_TYPE_2_LEFT},
    {2, 0, TENSION_TYPE_2_BOTTOM},
    {-2, -1, TENSION_TYPE_3},
    {-2, 1, TENSION_TYPE_3},
    {-1, 2, TENSION_TYPE_3},
    {1, 2, TENSION_TYPE_3},
    {2, 1, TENSION_TYPE_3},
    {2, -1, TENSION_TYPE_3},
    {1, -2, TENSION_TYPE_3},
    {-1, -2, TENSION_TYPE_3},
};
// Begins three cells out along the row and column but two cells out on the diagonals. The corners
// at three by three stay still.
constexpr Shaken AROUND_CIRCLE[] = {
    {-3, 0, TENSION_TYPE_1_TOP},
    {0, 3, TENSION_TYPE_1_RIGHT},
    {3, 0, TENSION_TYPE_1_BOTTOM},
    {0, -3, TENSION_TYPE_1_LEFT},
    {-2, 2, TENSION_TYPE_1_TOP_RIGHT},
    {-2, -2, TENSION_TYPE_1_TOP_LEFT},
    {2, 2, TENSION_TYPE_1_BOTTOM_RIGHT},
    {2, -2, TENSION_TYPE_1_BOTTOM_LEFT},
    {-3, -1, TENSION_TYPE_4},
    {-3, 1, TENSION_TYPE_4},
    {3, -1, TENSION_TYPE_4},
    {3, 1, TENSION_TYPE_4},
    {-1, 3, TENSION_TYPE_4},
    {1, 3, TENSION_TYPE_4},
    {-1, -3, TENSION_TYPE_4},
    {1, -3, TENSION_TYPE_4},
    {-3, -2, TENSION_TYPE_3},
    {-3, 2, TENSION_TYPE_3},
    {3, -2, TENSION_TYPE_3},
    {3, 2, TENSION_TYPE_3},
    {-2, 3, TENSION_TYPE_3},
    {2, 3, TENSION_TYPE_3},
    {-2, -3, TENSION_TYPE_3},
    {2, -3, TENSION_TYPE_3},
};
constexpr Shaken AROUND_CELL[] = {
    {-1, 0, TENSION_TYPE_1_TOP},
    {0, 1, TENSION_TYPE_1_RIGHT},
    {0, -1, TENSION_TYPE_1_LEFT},
    {1, 0, TENSION_TYPE_1_BOTTOM},
};

// Offsets that leave the board give a negative index and are dropped, so near an edge the result
// is shorter than the table.
std::vector<BlockTensionInfo> GetRing(int source, int distance, std::span<const Shaken> ring) {
    std::vector<BlockTensionInfo> blocks;
    blocks.reserve(ring.size());
    for (const Shaken& shaken : ring)
        if (const int index = IndexUtil::GetIndexByOffset(source, shaken.rows, shaken.columns); index >= 0)
            blocks.push_back({index, distance, shaken.animationType});
    return blocks;
}

}  // namespace

int GetAnimationType(EBlockRemovalType type, int srcIndex, int index) {
    switch (type) {
        case EBlockRemovalType::SPECIAL_CIRCLE:
        case EBlockRemovalType::SPECIAL_SUPER_CIRCLE: return GetAnimationTypeByIndex(srcIndex, index);
        case EBlockRemovalType::SPECIAL_CROSS:
        case EBlockRemovalType::SPECIAL_PIZZA_DRON: return GetCrossMatchAnimationType(srcIndex, index);
        default: return -1;
    }
}

std::vector<BlockTensionInfo> GetTensionRange(const BlockRemovalInfo& info) {
    switch (info.type) {
        case EBlockRemovalType::SPECIAL_CIRCLE:
        case EBlockRemovalType::SPECIAL_CLEANER_BOMB: return GetRing(info.srcIndex, 2, AROUND_CIRCLE);
        case EBlockRemovalType::SPECIAL_CROSS:
        case EBlockRemovalType::SPECIAL_PIZZA_DRON: return GetRing(info.srcIndex, 1, AROUND_CROSS);
        case EBlockRemovalType::SPECIAL_CLEANER_TOUCH:
        case EBlockRemovalType::REMOVE_BY_CLEANER:
            // The centre is the first removed cell here, not srcIndex, and front() on an empty
            // list would be undefined.
            if (info.indice.empty()) return {};
            return GetRing(info.indice.front(), 0, AROUND_CELL);
        default: return {};
    }
}

}  // namespace BlockRemovalAnimationHelper
