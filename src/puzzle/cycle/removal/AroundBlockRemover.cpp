#include "puzzle/cycle/removal/AroundBlockRemover.h"

namespace AroundBlockRemover {

void RemoveAroundBlocks(const RemovalRecord&) {}
void RemoveAroundBlockByRainbow(const RemovalRecord&) {}

}
