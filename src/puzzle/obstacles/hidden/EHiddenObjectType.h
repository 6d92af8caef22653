#pragma once

// What lies hidden below the board. The goal of a type has the number 100000 + type.
namespace EHiddenObjectType {

enum : int { NOT_DEFINED = -1, WENDEL = 1 };

}

namespace EHiddenObjectTypeUtil {

inline bool IsMissionType(int type) { return type == EHiddenObjectType::WENDEL; }
inline float GetDelayMissionUpdateTime(int /*type*/) { return 1; }  // seconds
inline bool IsFlyingToMissionUI(int /*type*/) { return false; }

}  // namespace EHiddenObjectTypeUtil
