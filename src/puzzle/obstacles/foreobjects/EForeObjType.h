#pragma once

#include "puzzle/blocks/EBlockType.h"

// What stands in front of the blocks, by the numbers of the stage files.
namespace EForeObjType {

enum : int { EMPTY = -1, BABY_BLOCK_DST = 0, WARP_IN = 11, WARP_OUT = 12 };

}

namespace EForeObjTypeUtil {

inline bool IsCorrectBabyBlockType(int type, int blockType) {
    return type == EForeObjType::BABY_BLOCK_DST && EBlockTypeUtil::IsBabyBlock(blockType);
}
inline bool IsWarpType(int type) { return type == EForeObjType::WARP_IN || type == EForeObjType::WARP_OUT; }

}  // namespace EForeObjTypeUtil
