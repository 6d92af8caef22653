#pragma once

// What floats on the water, by the numbers of the stage files.
namespace EFloatingObjectType {

enum : int { NOT_DEFINED = 0, WATER_LEAF = 1, SINK_DELTA = 100, WATER_LEFT_SINKED = 101 };

}

namespace EFloatingObjectTypeUtil {

inline bool IsEmptyType(int type) {
    return type == EFloatingObjectType::NOT_DEFINED || type == EFloatingObjectType::WATER_LEFT_SINKED;
}
inline bool HasAnimator(int type) { return type == EFloatingObjectType::WATER_LEAF; }
inline bool HasFX(int type) { return type == EFloatingObjectType::WATER_LEAF; }

}  // namespace EFloatingObjectTypeUtil
