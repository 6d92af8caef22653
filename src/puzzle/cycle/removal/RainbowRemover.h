#pragma once

#include "puzzle/cycle/BlockRemovalInfo.h"

namespace RainbowRemover {

// Everything stands still while the rainbow links itself to its blocks, one after the other. Then all of them go
// together.
void RemoveBlocks(const RemovalRecord& info);

}  // namespace RainbowRemover
