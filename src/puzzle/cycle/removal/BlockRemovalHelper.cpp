#include "puzzle/cycle/removal/BlockRemovalHelper.h"

namespace BlockRemovalHelper {

std::vector<std::vector<int>> FindAdjacentSameTypeGroup(int) { return {}; }

}
