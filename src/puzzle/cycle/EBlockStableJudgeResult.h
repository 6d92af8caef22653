#pragma once

#include "engine/values/EnumNames.h"

// What keeps the board from being at rest: the first reason found.
enum class EBlockStableJudgeResult : int {
    STABLE,
    HAS_MOVING_BLOCK,
    HAS_SWAPPING_BLOCK,
    HAS_ACTIVE_CROSS_BLOCK,
    MISSION_BLOCK_UNSTABLE,
    BLOCK_LAYER_UNSTABLE,
    BLOCK_SLIDING_ALL_STOPPED,
    FACILITY_UNSTABLE,
    INGAME_UI_UNSTABLE,
    MISSION_COUNT_UNSYNCED,  // the goal panel still counts

    // Only the deep check looks for these.
    CLEANER_GAUGE_FULL,
    EVENT_GAUGE_FULL,
    HAS_ATTACKING_BUBBLE_WRAP,

    HAS_BUSY_INDEX,
};
constexpr EnumNames NamesOf(EBlockStableJudgeResult) { return MembersOf<EBlockStableJudgeResult>(); }
