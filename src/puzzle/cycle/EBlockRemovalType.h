#pragma once

struct BlockRemovalInfo;

// Why blocks are removed. Blocks and obstacles decide by it how they take the hit.
enum class EBlockRemovalType : int {
    NORMAL_MATCH_START = 0,
    NORMAL_3 = 0,   // a line of three leaves nothing behind; the others make a special block
    NORMAL_4_RECT,  // with a square of two by two
    NORMAL_4,
    NORMAL_5,
    NORMAL_6,
    NORMAL_7,  // seven and more
    NORMAL_MATCH_END = 5,

    // Blasts: their cells go one by one.
    SPECIAL_MATCH_START = 20,
    SPECIAL_STRIPE_V = 20,
    SPECIAL_STRIPE_H,
    SPECIAL_CIRCLE,
    SPECIAL_CROSS,
    SPECIAL_RAINBOW,  // its blocks go all at once, after the link effects
    SPECIAL_HYPER_STRIPE_V,
    SPECIAL_HYPER_STRIPE_H,
    SPECIAL_SKUNK_REMOVAL,
    SPECIAL_SUPER_CIRCLE,
    SPECIAL_CLEANER_TOUCH,
    SPECIAL_CLEANER_BOMB,  // also of the robot cleaner where it arrives
    SPECIAL_REMOVE_ALL,
    SPECIAL_ZUDAVU_REMOVAL,
    SPECIAL_TACO_V,
    SPECIAL_TACO_H,
    SPECIAL_DOUBLE_BOMB_STEP_1,
    SPECIAL_DOUBLE_BOMB_STEP_2,
    SPECIAL_POINT_ATTACKER_REMOVAL,
    SPECIAL_PIZZA_DRON,
    SPECIAL_QUILLON,
    SPECIAL_BURRITO,
    SPECIAL_MATCH_END = 40,

    // Single causes.
    CROSS_BLOCK_ATTACK = 41,
    AROUND_ATTACK,  // obstacles beside a match
    REMOVE_SEAL,
    REMOVE_ONLY_AT = 51,  // by a honey bee or the axe
    REMOVE_BY_CLEANER,    // on the robot cleaner's way; its cells go like those of a blast
    CANDY_EXPLOSTION = 61,
    REMOVED_BY_CHEESE_BALL,
    REMOVE_BABY_BLOCK = 101,  // it has reached its goal
    REMOVE_RANDOM_BLOCK_BY_SPECIAL_BLOCK = 201,
    REMOVED_BY_SPECIAL_BLOCK,  // a special block that another blast sets off
    REMOVED_BY_PIGEON_BOSS = 206,
    REMOVED_BY_BLOCK_EMPTY_CHILD = 211,
    CUP_CAKE_EXPLOSION,
    RC_RECEIVER_ATTACK = 221,
    TRAM_ATTACK,
    SMASH_HANDS = 231,
    CHAMS_TOBBLE,  // goes like a blast
    REMOVE_BOOK = 236,
    REMOVE_BOOK_COVER,  // the only one that removes an empty child cell
    NOT_DEFINED = 999,
};

// The rules of the removals.
namespace EBlockRemovalTypeUtil {

bool IsNormalMatch(EBlockRemovalType type);
bool IsSpecialItemRemoval(EBlockRemovalType type);                   // of a booster's block
bool IsRemovableAroundBlock(EBlockRemovalType type);                 // hits the obstacles beside its cells too
bool IsRemovableCheeseBallMachineByOneShot(EBlockRemovalType type);  // removes even a machine with two levels
bool IsRemovableEmptyBlock(EBlockRemovalType type);

int GetSpecialBlockType(const BlockRemovalInfo& info);  // the special block that the removal leaves behind, or -1
int GetTargetBlockTypeByRainbowBlock(const BlockRemovalInfo* info);  // the type that a rainbow takes, or -1

}  // namespace EBlockRemovalTypeUtil
