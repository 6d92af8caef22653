#pragma once

#include <vector>

namespace BlockRemovalHelper {

// Cells of one type that hang together by their edges, group by group; each begins with its first cell on the board.
std::vector<std::vector<int>> FindAdjacentSameTypeGroup(int blockType);

}  // namespace BlockRemovalHelper
