#include "puzzle/cycle/removal/BlockRemovalAnimationHelper.h"

namespace BlockRemovalAnimationHelper {

int GetAnimationType(EBlockRemovalType, int, int) { return -1; }
std::vector<BlockTensionInfo> GetTensionRange(const BlockRemovalInfo&) { return {}; }

}
