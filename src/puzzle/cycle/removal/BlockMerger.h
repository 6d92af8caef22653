#pragma once

#include "puzzle/cycle/BlockRemovalInfo.h"

namespace BlockMerger {

// The blocks of a match move into its source, where a special block appears.
void MergeBlocks(const RemovalRecord& info);

}  // namespace BlockMerger
