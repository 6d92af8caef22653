#pragma once

// What a stage is doing.
enum class EInGameFlowState : int {
    NORMAL,
    LASTPANG,            // cleared: the bonus phase runs
    EQUIP_PASSIVE_ITEM,  // boosters from before the stage come onto the board
    FAIL,

    // Steps of the bonus phase.
    SUB_LASTPANG_REMOVE_SPECIAL_BLOCK = 101,
    SUB_LASTPANG_REMOVE_REMAIN_TURN,
    SUB_LASTPANG_SLIDING_STEP,
};
