#pragma once

#include <vector>

#include "puzzle/cycle/BlockRemovalInfo.h"

// A block that shakes when something blasts near it.
struct BlockTensionInfo {
    int index;
    int distance;       // rings from the blast, the same for all that it shakes
    int animationType;  // EBlockAnimationType
};

// How blocks move when there is a blast.
namespace BlockRemovalAnimationHelper {

int GetAnimationType(EBlockRemovalType type, int srcIndex,
                     int index);  // of a block that goes with it; -1 for the usual
// The blocks around a blast that it shakes.
std::vector<BlockTensionInfo> GetTensionRange(const BlockRemovalInfo& info);

}  // namespace BlockRemovalAnimationHelper
