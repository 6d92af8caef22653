#pragma once

#include <array>
#include <cstdint>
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

// The types for which a rule of the game holds. It is asked like a function: IsSlidableBlock(type). Each kind of block
// says itself which rules hold for it: see BlockRules.h.
class BlockRule {
public:
    constexpr bool operator()(int type) const {
        return std::uint32_t(type) < KNOWN ? _types[std::uint32_t(type) / 64] >> type % 64 & 1 : _holdsForOthers;
    }
    static constexpr std::uint32_t KNOWN = 1024;  // types are below it, but for the tools' own

private:
    friend class BlockRules;
    void Set(int type, bool holds) {
        const std::uint64_t bit = std::uint64_t(1) << type % 64;
        std::uint64_t& word = _types.at(size_t(type) / 64);
        word = holds ? word | bit : word & ~bit;
    }

    std::array<std::uint64_t, KNOWN / 64> _types{};
    bool _holdsForOthers = false;
};

// A number that the game asks of each type: GetTargetPriority(type). In the lists, GetTargetPriority.Is(25).
class BlockNumber {
public:
    enum EUsual { ITSELF };  // the type's own number
    constexpr explicit BlockNumber(int usual) : _usual(usual) {}
    constexpr explicit BlockNumber(EUsual) : _isUsuallyItself(true) {}

    constexpr int operator()(int type) const {
        return Usual(type) + (std::uint32_t(type) < BlockRule::KNOWN ? _more[std::uint32_t(type)] : 0);
    }
    struct Given {
        BlockNumber& about;
        int value;
    };
    Given Is(int value) { return {*this, value}; }

private:
    friend class BlockRules;
    constexpr int Usual(int type) const { return _isUsuallyItself ? type : _usual; }
    void Set(int type, int value) { _more.at(size_t(type)) = value - Usual(type); }

    int _usual = 0;
    bool _isUsuallyItself = false;
    std::array<int, BlockRule::KNOWN> _more{};  // than usual
};

// What the game does with each type of block.
namespace EBlockTypeUtil {

// Families.
constexpr bool IsNormalBlock(int type) { return type >= EBlockType::NORMAL_1 && type <= EBlockType::NORMAL_7; }
constexpr bool IsSpecialBlock(int type) {
    return type >= EBlockType::SPECIAL_BLOCK_START && type <= EBlockType::SPECIAL_BLOCK_END;
}
constexpr bool IsEmptyBlock(int type) { return type == EBlockType::NOT_DEFINED; }
inline BlockRule IsBabyBlock, IsWoodBlock, IsBushBlock, IsDroneBlock, IsBlenderBlock, IsJellyBlock, IsCandyBlock,
    IsCupCakeBlock, IsRCSenderBlock, IsRCReceiverBlock, IsDeliveryBox, IsHoneyBlock, IsPaintBucketBlock, IsBookBlock,
    IsIceBox;
inline BlockRule IsSpecialItemBlock;  // those of boosters
inline BlockRule IsSpecialEventBlock;

// How it moves.
inline BlockRule IsSlidableBlock;
inline BlockRule IsSwappableType;
inline BlockRule IsMatchableType;
inline BlockRule IsShufflableType;
inline BlockRule IsSlidableDelayedRemovingBlock;  // goes on falling while its removal is under way
inline BlockRule IsSliadableBlockHavingLayer;
inline BlockRule ModifyZPosMovingEachTile;

// What hits it.
inline BlockRule IsReplaceable;                  // an ordinary block: what lands on the board may take its cell
inline BlockRule IsRemovableByAroundMatch;       // a match beside it
inline BlockRule TensionRequiredOnAroundMatch;   // such a match only shakes it
inline BlockRule HasTensionBySpecialBlock;       // a blast only shakes it
inline BlockRule IsGettingAttackByRainbowMatch;  // a rainbow that takes this type hits what is around
inline BlockRule IsMatchableWithRainbow;
inline BlockRule IsRainbowMatchWithRandomBlock;  // a rainbow swapped with it takes any colour
inline BlockRule IsRemovalbleByOneShot;          // one hit removes it whole
inline BlockRule IsBlockHavingLayer;
inline BlockRule IsNotRemovableType;
inline BlockRule IsRemovableBySpecialBlock;
inline const BlockRule& IsRemovableByRobotCleaner = IsRemovableBySpecialBlock;
inline BlockRule IsRemovableByAxItem;
inline BlockRule IsRemovableByChildBlock;
inline BlockRule IsChildBlockRemovedByParent;
inline BlockRule IsTramRemovableBlockType;
inline BlockRule IsAttackableByCrossBlock;
inline BlockRule IsCrossBlockTrackingTarget;
inline BlockRule IsAttackableByHoneyBeeBlock;
inline BlockRule IsJellyAttackableType;
inline BlockRule IsPoppingBlockTarget;  // what is thrown onto the board may land here
inline BlockRule IsToasterBreadTarget;
inline BlockRule IsAbleToBeLockedByShield;
inline BlockRule IsAttackableBoardTile;  // a hit reaches the floor below it too
inline BlockRule CanChangeToSeaTile;
inline BlockRule HoldsBackSea;            // the sea doesn't flood its cell
inline BlockRule LeavesByItself;          // when its work is done; no hit removes it
inline BlockRule IsRemovedAtOnceByBlast;  // whole, though it has levels; the hammer does the same
inline BlockNumber GetTargetPriority{0};  // attackers look for the highest: CrossBlockTargetPriority.h
inline BlockNumber GetSplashWeight{0};    // what it adds to a place that the characters of events may strike
inline BlockNumber GetShieldPriority{0};  // shields come down on the highest first

// A blast on its cell spreads the paint below it.
inline bool SpreadsPaint(int type) { return IsSlidableBlock(type) || IsAttackableBoardTile(type); }

// How it looks.
inline BlockRule IsOverSizeBlock;
inline BlockRule IsMultiTileObject;
inline BlockRule IsTensionable;
inline BlockRule HasCutionAnimation;  // its own bounce when it lands
inline BlockRule IgnoreCutionAnimationInCreation;
inline BlockRule HasSlideAnimation;
inline BlockRule HasSliceBlockImage;
inline BlockRule StaysInDark;  // when the board is darkened, and other blocks are lifted above that
inline BlockNumber GetSkeletonBlockZPos{0};
std::vector<Vector2> GetMultiTileObjectSize(int type);

// The goal it counts for.
inline BlockRule IsMissionType;
inline BlockRule IsLazyMissionType;
inline BlockRule IsFlickeringMissionBlock;
inline BlockRule IsBlockFlyingToMissionUI;  // flies to the goal panel when it was removed
inline BlockRule IsBlockHavingMaxCount;
inline BlockNumber ConvertMissionId{BlockNumber::ITSELF};
inline BlockNumber GetRelatedMissionId{-1};           // a second goal, or -1
inline BlockNumber GetMoreFlightMilliseconds{0};      // than the usual way to the goal panel takes
inline BlockNumber GetMillisecondsUntilCounted{0};    // of what doesn't go there that way
inline BlockNumber GetMillisecondsOnGoal{500};        // for which it sits there once it has arrived
float GetDelayMissionUpdateTime(int type, int cell);  // seconds from a removal until the goal panel counts it

// Its levels.
constexpr int GetNextTypeByAttack(int type) { return type - 1; }
inline BlockNumber GetPrimaryTypeId{BlockNumber::ITSELF};   // types with the same one share a pool
inline BlockNumber GetTypeBaseId{BlockNumber::ITSELF};      // the first level
inline BlockNumber GetLowestLayer{BlockNumber::ITSELF};     // the type that the last hit meets
inline BlockNumber GetMaxBlockTarget{BlockNumber::ITSELF};  // what comes in for a limit on it
inline BlockRule IsCountedWithItsLevels;
inline int GetLayerCount(int type) { return type - GetLowestLayer(type) + 1; }
std::vector<int> GetLevels(int type);         // all that share its pool
std::vector<int> GetBlockGroupIds(int type);  // all levels that are counted together, or none

inline BlockNumber GetBlenderTargetType{-1};  // the colour that it takes, or -1
int GetRandomLastPangSpecialBlock();

// For the stage editor.
inline BlockRule IsBlockToChangeLayerByNumberKey;
inline BlockRule IsValidDeliveryBoxItemType;
inline bool IsValidIceBoxItemType(int type) { return type == EBlockType::RANDOM || IsValidDeliveryBoxItemType(type); }
std::string GetName(int type);

}  // namespace EBlockTypeUtil
