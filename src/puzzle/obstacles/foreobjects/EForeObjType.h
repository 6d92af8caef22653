#pragma once

// What stands in front of the blocks, by the numbers of the stage files.
namespace EForeObjType {

enum : int { EMPTY = -1, BABY_BLOCK_DST = 0, WARP_IN = 11, WARP_OUT = 12 };

}
