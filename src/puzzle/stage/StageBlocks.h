/*
 * Sorts block types into families by fixed number ranges and names single numbers, with constexpr
 * functions that need no state.
 */
#pragma once

// The blocks that decide what a stage needs, by the numbers of the stage files.
namespace StageBlocks {

constexpr bool IsBabyBlock(int type) { return type >= 301 && type <= 303; }
constexpr bool IsWoodBlock(int type) { return type >= 201 && type <= 205; }
constexpr bool IsDroneBlock(int type) { return type >= 226 && type <= 232; }
constexpr bool IsBlenderBlock(int type) { return type >= 261 && type <= 264; }
constexpr bool IsCandyBlock(int type) { return type == 501 || type == 502; }
constexpr bool IsCupCakeBlock(int type) { return (type >= 511 && type <= 513) || type == 516; }
constexpr bool IsRCSenderBlock(int type) { return type >= 521 && type <= 523; }
constexpr bool IsRCReceiverBlock(int type) { return type >= 531 && type <= 537; }
// Whatever is not 261, 262 or 263 gives 6, even a type that is no blender, so ask IsBlenderBlock
// first.
constexpr int GetBlenderTargetType(int type) { return type == 261 ? 1 : type == 262 ? 3 : type == 263 ? 4 : 6; }

enum : int {
    NOT_DEFINED = -1, RANDOM = 0, NORMAL_BLOCK_START = 1, NORMAL_BLOCK_END = 7,
    // Names without a number count on from the one before, so the second machine is 252.
    CHEESE_BALL_MACHINE_LV_1 = 251, CHEESE_BALL_MACHINE_LV_2, CHEESE_BALL = 256, BABY_BLOCK_START = 301,
    JELLY_LV_1 = 331, JELLY_LV_2, BOOK_LV_1 = 566, ICE_BOX_LV_1 = 581, ICE_BOX_LV_2, ICE_BOX_LV_3,
};

}
