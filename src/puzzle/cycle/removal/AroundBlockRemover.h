#pragma once

#include "puzzle/cycle/BlockRemovalInfo.h"

// Matches wear down the obstacles beside them, and so does a rainbow. Other blasts and attacks don't.
namespace AroundBlockRemover {

void RemoveAroundBlocks(const RemovalRecord& info);
void RemoveAroundBlockByRainbow(const RemovalRecord& info);  // when its links have played

}  // namespace AroundBlockRemover
