#pragma once

// What a scene of a tutorial can wait for.
enum class EIngameTutoStatus {
    SWAP_NOT_MATCHED = 0,
    SWAP_MATCHED = 1,
    SPECIAL_BLOCK_TOUCHED = 2,
    ONE_CYCLE_COMPLETED = 3,  // the board has come to rest after a move
    ITEM_REMOVE_AT_USED = 4,
    TOUCH_SCREEN = 5,
    DRAG_END = 6,                        // the robot cleaner is off
    DRAG_START = 7,                      // the player holds the robot cleaner
    WAIT_AFTER_SWAP = 8,                 // two blocks have changed places, and their match is held back
    KEEP_GOING_AFTER_WAIT_BY_TOUCH = 9,  // never reported: with TOUCH_SCREEN, the tap lets that match go on
    CLEANER_DRAG_TUTO = 101,             // the robot cleaner is well aimed
    TOUCH_ITEM_AX = 102,
};
