#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/objects/Routine.h"
#include "puzzle/blocks/EBlockType.h"

// May something land on this cell? Whatever comes onto the board from elsewhere was sent to its cell a while ago: what
// a drone carries, a paper, popcorn, spreading jelly, a new cleaner, the blocks of events. Since then a goal of the
// stage may have fallen there or a tram have come by, and the player must not lose those. So all of them ask here.
//
// BlockLayer::ChangeBlock asks by itself; most newcomers need no more. One that is seen in the air asks before it comes
// down, so that it can hover, or fly on to another cell:
//
//   std::optional<int> landing;
//   while (!(landing = BlockLanding::Find(cell, type))) co_await NextFrame();
namespace BlockLanding {

enum class EAnswer {
    FREE,    // empty, or with a block that may be replaced now
    MOVING,  // it falls, flows, is swapped, or is about to go: ask again in the next frame
    TAKEN,   // what stands there has to stay
};
EAnswer Ask(int cell, const BlockRule& isReplaced = EBlockTypeUtil::IsReplaceable);

// Where a block of the type can land now: on the cell, else on one of the preferred ones, else anywhere. None as long
// as that isn't decided; -1 when the whole board is taken.
std::optional<int> Find(int cell, int type, const std::vector<int>& preferred = {});
Routine Co_Find(int cell, int type, std::function<void(int cell)> onFound);

}  // namespace BlockLanding
