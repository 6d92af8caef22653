/*
 * Splits the cells of one block type into connected groups with a flood fill over the whole board.
 * Each unvisited cell of the type starts a group, which grows through its edge neighbours until
 * none is left.
 */
#include "puzzle/cycle/removal/BlockRemovalHelper.h"

#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"

std::vector<std::vector<int>> BlockRemovalHelper::FindAdjacentSameTypeGroup(int blockType) {
    const BlockLayer& blocks = *LayerManager::it().BlockLayer();
    std::vector<char> isVisited(size_t(BoardSize::cells), false);
    const auto visit = [&](int cell) {  // true for a cell of the type, the first time
        if (isVisited[size_t(cell)]) return false;
        // Marked before the type is compared, so a cell is looked at once and can't enter the
        // stack twice, even when several neighbours lead to it.
        isVisited[size_t(cell)] = true;
        return blocks.GetBlockTypeAt(cell) == blockType;
    };

    std::vector<std::vector<int>> groups;
    for (int first = 0; first < BoardSize::cells; ++first) {
        if (!visit(first)) continue;
        std::vector<int>& group = groups.emplace_back();
        std::vector<int> left{first};
        while (!left.empty()) {
            const int cell = left.back();
            left.pop_back();
            group.push_back(cell);
            for (const int neighbour : IndexUtil::GetCross4Indice(cell))
                if (visit(neighbour)) left.push_back(neighbour);
        }
    }
    return groups;
}
