#pragma once

#include <array>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <vector>

#include "engine/Math.h"

// What stands in a cell, as stage files, goals and pools number it. Kept as plain numbers: a layered block has one
// number per level, the lowest first, and not every level has a name.
namespace EBlockType {
enum : int {
    NOT_DEFINED = -1,  // no block
    RANDOM = 0,        // any colour of the stage
    BLOCK_TYPE_START = 1,

    NORMAL_BLOCK_START = 1,
    NORMAL_1 = 1,
    NORMAL_2,
    NORMAL_3,
    NORMAL_4,
    NORMAL_5,
    NORMAL_6,
    NORMAL_7,
    NORMAL_BLOCK_END = 7,
    NORMAL_BLOCK_CNT = 7,

    SPECIAL_BLOCK_START = 101,
    SPECIAL_MATCH_4_V = 101,  // clears its column
    SPECIAL_MATCH_4_H,        // clears its row
    SPECIAL_MATCH_LT,         // a bomb
    SPECIAL_MATCH_5_V,
    SPECIAL_MATCH_5_H,
    SPECIAL_MATCH_6,
    SPECIAL_MATCH_7,
    SPECIAL_RAINBOW,  // clears a colour
    SPECIAL_CROSS,    // flies to a target
    SPECIAL_CLEANER,
    SPECIAL_CLEANER_BOMB,
    SPECIAL_ZUDAVU,
    SPECIAL_SKUNK,
    SPECIAL_TACO_V,
    SPECIAL_TACO_H,
    SPECIAL_DOUBLE_BOMB_LV_1,
    SPECIAL_DOUBLE_BOMB_LV_2,
    SPECIAL_POINT_ATTACKER,
    SPECIAL_POINT_ATTACKER_CHILD,
    SPECIAL_PIZZA,
    SPECIAL_PIZZA_PIECE,
    SPECIAL_QUILLON,
    SPECIAL_BURRITO = 123,
    SPECIAL_BLOCK_END = 123,

    WOOD_LV_1 = 201,
    WOOD_LV_5 = 205,
    BUSH_LV_1 = 211,
    BUSH_LV_5 = 215,
    DRONE_START = 226,
    DRONE_1 = 226,
    DRONE_2,
    DRONE_3,
    DRONE_4,
    DRONE_5,
    DRONE_6,
    DRONE_7,
    DRONE_END = 232,
    TOASTER = 241,
    TRAM = 246,
    CHEESE_BALL_MACHINE_LV_1 = 251,
    CHEESE_BALL_MACHINE_LV_2,
    CHEESE_BALL = 256,
    BLENDER_1 = 261,
    BLENDER_2,
    BLENDER_3,
    BLENDER_4,
    BLENDER_RESULT,

    BABY_BLOCK_START = 301,
    BABY_BLOCK_TOBBLE = 301,
    BABY_BLOCK_PIBBO,
    BABY_BLOCK_QUENBY,
    BABY_BLOCK_END = 303,
    BUSH_BUNNY = 312,
    SEAL = 313,
    POPCORN = 321,
    POPCORN_MACHINE = 326,
    JELLY_LV_1 = 331,
    JELLY_LV_2,

    CANDY_LV_1 = 501,
    CANDY_LV_2,
    PIGEON_NORMAL = 506,
    PIGEON_BOSS_LV_1,
    PIGEON_BOSS_LV_2,
    CUP_CAKE_LV_1 = 511,
    CUP_CAKE_LV_2,
    CUP_CAKE_LV_3,
    CUP_CAKE_COVER = 516,
    RC_SENDER_1 = 521,
    RC_SENDER_2,
    RC_SENDER_3,
    RC_RECEIVER_1 = 531,
    RC_RECEIVER_7 = 537,
    DELIVERY_BOX_LV_1 = 541,
    DELIVERY_BOX_LV_2,
    DELIVERY_BOX_LV_3,
    HONEY_LV_1 = 551,
    HONEY_LV_2,
    HONEY_LV_3,
    HONEY_BEE = 556,
    PAINT_BUCKET_LV_1 = 561,
    PAINT_BUCKET_LV_2,
    BOOK_LV_1 = 566,
    BOOK_LV_2,
    BOOK_PAPER = 571,
    ICE_BOX_LV_1 = 581,
    ICE_BOX_LV_2,
    ICE_BOX_LV_3,

    EMPTY_BLOCK = 999,  // a cell that belongs to a block of several cells
    MAP_TOOL_PICKER = 9999,
};
}

// The types for which a rule of the game holds. It is asked like a function: IsSlidableBlock(type).
class BlockRule {
public:
    struct Types {  // one type or a whole family
        int first, last;
        constexpr Types(int type) : first(type), last(type) {}
        constexpr Types(int first, int last) : first(first), last(last) {}
    };

    static constexpr BlockRule Only(std::initializer_list<Types> types) { return BlockRule(types, false); }
    static constexpr BlockRule AllBut(std::initializer_list<Types> types) { return BlockRule(types, true); }
    constexpr BlockRule And(std::initializer_list<Types> types) const { return Changed(types, true); }
    constexpr BlockRule But(std::initializer_list<Types> types) const { return Changed(types, false); }

    constexpr bool operator()(int type) const {
        return std::uint32_t(type) < KNOWN ? _types[std::uint32_t(type) / 64] >> type % 64 & 1 : _holdsForOthers;
    }

private:
    static constexpr std::uint32_t KNOWN = 1024;  // types are below it, but for the tools' own

    constexpr BlockRule(std::initializer_list<Types> types, bool holdsForOthers) : _holdsForOthers(holdsForOthers) {
        for (auto& word : _types) word = holdsForOthers ? ~std::uint64_t(0) : 0;
        *this = Changed(types, !holdsForOthers);
    }
    constexpr BlockRule Changed(std::initializer_list<Types> types, bool holds) const {
        BlockRule changed = *this;
        for (const Types& range : types)
            for (int type = range.first; type <= range.last; ++type) {
                const std::uint64_t bit = std::uint64_t(1) << type % 64;
                std::uint64_t& word = changed._types[std::uint32_t(type) / 64];
                word = holds ? word | bit : word & ~bit;
            }
        return changed;
    }

    std::array<std::uint64_t, KNOWN / 64> _types{};
    bool _holdsForOthers;
};

// What the game does with each type of block. All rules live in one table, in the source file.
namespace EBlockTypeUtil {

// Families.
constexpr bool IsNormalBlock(int type) { return type >= EBlockType::NORMAL_1 && type <= EBlockType::NORMAL_7; }
constexpr bool IsSpecialBlock(int type) {
    return type >= EBlockType::SPECIAL_BLOCK_START && type <= EBlockType::SPECIAL_BLOCK_END;
}
constexpr bool IsEmptyBlock(int type) { return type == EBlockType::NOT_DEFINED; }
extern const BlockRule IsBabyBlock, IsWoodBlock, IsBushBlock, IsDroneBlock, IsBlenderBlock, IsJellyBlock, IsCandyBlock,
    IsCupCakeBlock, IsRCSenderBlock, IsRCReceiverBlock, IsDeliveryBox, IsHoneyBlock, IsPaintBucketBlock, IsBookBlock,
    IsIceBox;
extern const BlockRule IsSpecialItemBlock;  // those of boosters
extern const BlockRule IsSpecialEventBlock;

// How it moves.
extern const BlockRule IsSlidableBlock;
extern const BlockRule IsSwappableType;
extern const BlockRule IsMatchableType;
extern const BlockRule IsShufflableType;
extern const BlockRule IsSlidableDelayedRemovingBlock;  // goes on falling while its removal is under way
extern const BlockRule IsSliadableBlockHavingLayer;
extern const BlockRule ModifyZPosMovingEachTile;

// What hits it.
extern const BlockRule IsRemovableByAroundMatch;       // a match beside it
extern const BlockRule TensionRequiredOnAroundMatch;   // such a match only shakes it
extern const BlockRule HasTensionBySpecialBlock;       // a blast only shakes it
extern const BlockRule IsGettingAttackByRainbowMatch;  // a rainbow that takes this type hits what is around
extern const BlockRule IsMatchableWithRainbow;
extern const BlockRule IsRainbowMatchWithRandomBlock;  // a rainbow swapped with it takes any colour
extern const BlockRule IsRemovalbleByOneShot;          // one hit removes it whole
extern const BlockRule IsBlockHavingLayer;
extern const BlockRule IsNotRemovableType;
extern const BlockRule IsRemovableBySpecialBlock;
extern const BlockRule IsRemovableByRobotCleaner;
extern const BlockRule IsRemovableByAxItem;
extern const BlockRule IsRemovableByChildBlock;
extern const BlockRule IsChildBlockRemovedByParent;
extern const BlockRule IsTramRemovableBlockType;
extern const BlockRule IsAttackableByCrossBlock;
extern const BlockRule IsCrossBlockTrackingTarget;
extern const BlockRule IsAttackableByHoneyBeeBlock;
extern const BlockRule IsJellyAttackableType;
extern const BlockRule IsPoppingBlockTarget;  // what is thrown onto the board may land here
extern const BlockRule IsToasterBreadTarget;
extern const BlockRule IsAbleToBeLockedByShield;
extern const BlockRule IsAttackableBoardTile;  // a hit reaches the floor below it too
extern const BlockRule CanChangeToSeaTile;

// How it looks.
extern const BlockRule IsOverSizeBlock;
extern const BlockRule IsMultiTileObject;
extern const BlockRule IsTensionable;
extern const BlockRule HasCutionAnimation;  // its own bounce when it lands
extern const BlockRule IgnoreCutionAnimationInCreation;
extern const BlockRule HasSlideAnimation;
extern const BlockRule HasSliceBlockImage;
int GetSkeletonBlockZPos(int type);
std::vector<Vector2> GetMultiTileObjectSize(int type);

// The goal it counts for.
extern const BlockRule IsMissionType;
extern const BlockRule IsLazyMissionType;
extern const BlockRule IsFlickeringMissionBlock;
extern const BlockRule IsBlockFlyingToMissionUI;  // flies to the goal panel when it was removed
extern const BlockRule IsBlockHavingMaxCount;
int ConvertMissionId(int type);
int GetRelatedMissionId(int type);                    // a second goal, or -1
float GetDelayMissionUpdateTime(int type, int cell);  // seconds from a removal until the goal panel counts it

// Its levels.
constexpr int GetNextTypeByAttack(int type) { return type - 1; }
int GetLayerCount(int type);
int GetTypeBaseId(int type);                  // the first level
std::vector<int> GetBlockGroupIds(int type);  // all levels; empty for a type without
int GetMaxBlockTarget(int type);
int GetPrimaryTypeId(int type);  // types with the same one share a pool

int GetBlenderTargetType(int blenderType);  // the colour that it takes, or -1
int GetRandomLastPangSpecialBlock();

// For the stage editor.
extern const BlockRule IsBlockToChangeLayerByNumberKey;
extern const BlockRule IsValidDeliveryBoxItemType;
extern const BlockRule IsValidIceBoxItemType;
std::string GetName(int type);

}  // namespace EBlockTypeUtil
