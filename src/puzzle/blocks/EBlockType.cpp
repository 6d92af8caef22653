#include "puzzle/blocks/EBlockType.h"

#include <algorithm>
#include <span>

#include "engine/values/Random.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/goals/InGameMissionUI.h"
#include "puzzle/stage/MissionData.h"

namespace EBlockTypeUtil {

using namespace EBlockType;

namespace {

using Types = BlockRule::Types;

constexpr Types NORMAL{NORMAL_1, NORMAL_7}, SPECIAL{SPECIAL_BLOCK_START, SPECIAL_BLOCK_END};
constexpr Types WOOD{WOOD_LV_1, WOOD_LV_5}, BUSH{BUSH_LV_1, BUSH_LV_5};
// The first three of the longer families; some rules know no more of them.
constexpr Types LOWER_WOOD{WOOD_LV_1, WOOD_LV_1 + 2}, LOWER_BUSH{BUSH_LV_1, BUSH_LV_1 + 2};
constexpr Types LOWER_RC_RECEIVER{RC_RECEIVER_1, RC_RECEIVER_1 + 2};
constexpr Types DRONE{DRONE_1, DRONE_7}, BLENDER{BLENDER_1, BLENDER_4}, BABY{BABY_BLOCK_START, BABY_BLOCK_END};
constexpr Types CHEESE_BALL_MACHINE{CHEESE_BALL_MACHINE_LV_1, CHEESE_BALL_MACHINE_LV_2};
constexpr Types JELLY{JELLY_LV_1, JELLY_LV_2}, CANDY{CANDY_LV_1, CANDY_LV_2};
constexpr Types PIGEON{PIGEON_NORMAL, PIGEON_BOSS_LV_2}, PIGEON_BOSS{PIGEON_BOSS_LV_1, PIGEON_BOSS_LV_2};
constexpr Types CUP_CAKE{CUP_CAKE_LV_1, CUP_CAKE_LV_3};
constexpr Types RC_SENDER{RC_SENDER_1, RC_SENDER_3}, RC_RECEIVER{RC_RECEIVER_1, RC_RECEIVER_7};
constexpr Types DELIVERY_BOX{DELIVERY_BOX_LV_1, DELIVERY_BOX_LV_3}, ICE_BOX{ICE_BOX_LV_1, ICE_BOX_LV_3};
constexpr Types HONEY{HONEY_LV_1, HONEY_LV_3}, PAINT_BUCKET{PAINT_BUCKET_LV_1, PAINT_BUCKET_LV_2};
constexpr Types BOOK{BOOK_LV_1, BOOK_LV_2};
constexpr Types STRIPES_AND_BOMB{SPECIAL_MATCH_4_V, SPECIAL_MATCH_LT},
    RAINBOW_AND_CROSS{SPECIAL_RAINBOW, SPECIAL_CROSS};
constexpr Types TACO{SPECIAL_TACO_V, SPECIAL_TACO_H};
constexpr Types DOUBLE_BOMB{SPECIAL_DOUBLE_BOMB_LV_1, SPECIAL_DOUBLE_BOMB_LV_2};

constexpr auto Only = BlockRule::Only;
constexpr auto AllBut = BlockRule::AllBut;

}  // namespace

// Families.
constexpr BlockRule IsBabyBlock = Only({BABY});
constexpr BlockRule IsWoodBlock = Only({WOOD});
constexpr BlockRule IsBushBlock = Only({BUSH});
constexpr BlockRule IsDroneBlock = Only({DRONE});
constexpr BlockRule IsBlenderBlock = Only({BLENDER});
constexpr BlockRule IsJellyBlock = Only({JELLY});
constexpr BlockRule IsCandyBlock = Only({CANDY});
constexpr BlockRule IsCupCakeBlock = Only({CUP_CAKE, CUP_CAKE_COVER});
constexpr BlockRule IsRCSenderBlock = Only({RC_SENDER});
constexpr BlockRule IsRCReceiverBlock = Only({RC_RECEIVER});
constexpr BlockRule IsDeliveryBox = Only({DELIVERY_BOX});
constexpr BlockRule IsHoneyBlock = Only({HONEY});
constexpr BlockRule IsPaintBucketBlock = Only({PAINT_BUCKET});
constexpr BlockRule IsBookBlock = Only({BOOK});
constexpr BlockRule IsIceBox = Only({ICE_BOX});
constexpr BlockRule IsSpecialItemBlock = Only({SPECIAL_CLEANER, SPECIAL_ZUDAVU, SPECIAL_SKUNK});
constexpr BlockRule IsSpecialEventBlock = Only({TACO});

// How it moves.
constexpr BlockRule IsSlidableBlock =
    AllBut({WOOD, BUSH, DRONE, TOASTER, TRAM, BLENDER, SEAL, POPCORN_MACHINE, JELLY, CANDY, PIGEON, CUP_CAKE,
            CUP_CAKE_COVER, RC_SENDER, RC_RECEIVER, DELIVERY_BOX, PAINT_BUCKET, BOOK, EMPTY_BLOCK});
constexpr BlockRule IsSwappableType = IsSlidableBlock.But({SPECIAL_DOUBLE_BOMB_LV_1});
constexpr BlockRule IsMatchableType = Only({NORMAL});
constexpr BlockRule IsShufflableType = Only({RANDOM, NORMAL});
constexpr BlockRule IsSlidableDelayedRemovingBlock = Only({SPECIAL_DOUBLE_BOMB_LV_1});
constexpr BlockRule IsSliadableBlockHavingLayer = Only({HONEY, ICE_BOX});
constexpr BlockRule ModifyZPosMovingEachTile = Only({CHEESE_BALL_MACHINE});

// What hits it.
constexpr BlockRule IsRemovableByAroundMatch = Only(
    {WOOD,         BUSH,       TOASTER,     TRAM,     CHEESE_BALL_MACHINE, CHEESE_BALL, POPCORN,      POPCORN_MACHINE,
     JELLY,        CANDY_LV_1, PIGEON_BOSS, CUP_CAKE, CUP_CAKE_COVER,      RC_SENDER,   DELIVERY_BOX, HONEY,
     PAINT_BUCKET, BOOK_LV_2,  BOOK_PAPER,  ICE_BOX});
constexpr BlockRule TensionRequiredOnAroundMatch = Only({CANDY_LV_2, PIGEON_NORMAL, BOOK_LV_1});
constexpr BlockRule HasTensionBySpecialBlock = Only({PIGEON_NORMAL});
constexpr BlockRule IsGettingAttackByRainbowMatch = AllBut({POPCORN, CANDY_LV_2});
constexpr BlockRule IsMatchableWithRainbow = Only({NORMAL, CHEESE_BALL, BABY, POPCORN});
constexpr BlockRule IsRainbowMatchWithRandomBlock = Only({BABY});
constexpr BlockRule IsRemovalbleByOneShot = AllBut({SPECIAL_DOUBLE_BOMB_LV_2,
                                                    TOASTER,
                                                    TRAM,
                                                    POPCORN_MACHINE,
                                                    RC_SENDER,
                                                    RC_RECEIVER,
                                                    {WOOD_LV_1 + 1, WOOD_LV_5},
                                                    {BUSH_LV_1 + 1, BUSH_LV_5},
                                                    CHEESE_BALL_MACHINE_LV_2,
                                                    JELLY_LV_2,
                                                    CANDY_LV_2,
                                                    PIGEON_BOSS_LV_2,
                                                    {CUP_CAKE_LV_2, CUP_CAKE_LV_3},
                                                    {DELIVERY_BOX_LV_2, DELIVERY_BOX_LV_3},
                                                    {HONEY_LV_2, HONEY_LV_3},
                                                    PAINT_BUCKET_LV_2,
                                                    BOOK_LV_2,
                                                    {ICE_BOX_LV_2, ICE_BOX_LV_3}});
constexpr BlockRule IsBlockHavingLayer =
    Only({WOOD, BUSH, SPECIAL_DOUBLE_BOMB_LV_2, TOASTER, TRAM, CHEESE_BALL_MACHINE, POPCORN_MACHINE, JELLY, CANDY,
          PIGEON_BOSS, CUP_CAKE, RC_SENDER, RC_RECEIVER, DELIVERY_BOX, HONEY, PAINT_BUCKET, BOOK, ICE_BOX});
constexpr BlockRule IsNotRemovableType = Only({TOASTER, BLENDER, POPCORN_MACHINE, RC_SENDER, RC_RECEIVER});
constexpr BlockRule IsRemovableBySpecialBlock =
    AllBut({SPECIAL_RAINBOW, SPECIAL_CLEANER, SPECIAL_ZUDAVU, SPECIAL_SKUNK, SPECIAL_QUILLON, DRONE, BLENDER, BABY,
            SEAL, PIGEON_NORMAL, RC_RECEIVER, BOOK_LV_1});
constexpr BlockRule IsRemovableByRobotCleaner = IsRemovableBySpecialBlock;
constexpr BlockRule IsRemovableByAxItem = AllBut({SPECIAL_RAINBOW, SPECIAL_CLEANER, SPECIAL_QUILLON, DRONE, BLENDER,
                                                  BABY, SEAL, PIGEON_NORMAL, RC_RECEIVER, BOOK_LV_1});
constexpr BlockRule IsRemovableByChildBlock =
    Only({NORMAL, STRIPES_AND_BOMB, RAINBOW_AND_CROSS, TACO, SPECIAL_POINT_ATTACKER, SPECIAL_PIZZA});
constexpr BlockRule IsChildBlockRemovedByParent = Only({CUP_CAKE_COVER, BOOK_LV_1});
constexpr BlockRule IsTramRemovableBlockType = AllBut({SPECIAL_QUILLON,
                                                       SPECIAL_BURRITO,
                                                       LOWER_WOOD,
                                                       LOWER_BUSH,
                                                       DRONE,
                                                       TOASTER,
                                                       TRAM,
                                                       CHEESE_BALL_MACHINE,
                                                       BLENDER,
                                                       BABY,
                                                       SEAL,
                                                       POPCORN_MACHINE,
                                                       JELLY,
                                                       CANDY,
                                                       PIGEON,
                                                       CUP_CAKE,
                                                       CUP_CAKE_COVER,
                                                       DELIVERY_BOX,
                                                       HONEY,
                                                       PAINT_BUCKET,
                                                       BOOK,
                                                       BOOK_PAPER,
                                                       ICE_BOX,
                                                       EMPTY_BLOCK});
constexpr BlockRule IsAttackableByCrossBlock =
    AllBut({SPECIAL_RAINBOW, SPECIAL_CLEANER, SPECIAL_QUILLON, SPECIAL_BURRITO, DRONE, BLENDER, BABY, SEAL,
            PIGEON_NORMAL, BOOK_LV_1});
constexpr BlockRule IsCrossBlockTrackingTarget =
    Only({NORMAL, CHEESE_BALL_MACHINE, CHEESE_BALL, POPCORN, CUP_CAKE_LV_1, HONEY, BOOK_PAPER, ICE_BOX});
constexpr BlockRule IsAttackableByHoneyBeeBlock = IsAttackableByCrossBlock.But({RC_RECEIVER});
constexpr BlockRule IsJellyAttackableType =
    Only({NORMAL, STRIPES_AND_BOMB, RAINBOW_AND_CROSS, TACO, DOUBLE_BOMB, SPECIAL_POINT_ATTACKER});
constexpr BlockRule IsPoppingBlockTarget = AllBut({SPECIAL,
                                                   DRONE,
                                                   TOASTER,
                                                   TRAM,
                                                   CHEESE_BALL_MACHINE,
                                                   CHEESE_BALL,
                                                   BLENDER,
                                                   BABY,
                                                   BUSH_BUNNY,
                                                   SEAL,
                                                   POPCORN_MACHINE,
                                                   JELLY,
                                                   CANDY,
                                                   PIGEON,
                                                   CUP_CAKE,
                                                   CUP_CAKE_COVER,
                                                   RC_SENDER,
                                                   RC_RECEIVER,
                                                   HONEY,
                                                   PAINT_BUCKET,
                                                   BOOK,
                                                   BOOK_PAPER,
                                                   ICE_BOX});
constexpr BlockRule IsToasterBreadTarget =
    AllBut({DRONE, TOASTER, BLENDER, BUSH_BUNNY, SEAL, POPCORN_MACHINE, RC_SENDER, RC_RECEIVER});
constexpr BlockRule IsAbleToBeLockedByShield = Only({NORMAL,
                                                     WOOD,
                                                     BUSH,
                                                     CHEESE_BALL,
                                                     POPCORN,
                                                     PIGEON_BOSS,
                                                     {CUP_CAKE_LV_2, CUP_CAKE_LV_3},
                                                     DELIVERY_BOX,
                                                     HONEY,
                                                     BOOK_LV_2,
                                                     BOOK_PAPER,
                                                     ICE_BOX});
constexpr BlockRule IsAttackableBoardTile =
    Only({NORMAL, {SPECIAL_MATCH_4_V, SPECIAL_MATCH_5_H}, {SPECIAL_RAINBOW, SPECIAL_BURRITO}, PAINT_BUCKET_LV_1});
constexpr BlockRule CanChangeToSeaTile =
    AllBut({WOOD, BUSH, CHEESE_BALL_MACHINE, CHEESE_BALL, POPCORN, POPCORN_MACHINE, JELLY, PIGEON, CUP_CAKE,
            CUP_CAKE_COVER, RC_SENDER, LOWER_RC_RECEIVER, DELIVERY_BOX, HONEY, BOOK, BOOK_PAPER, ICE_BOX});

// How it looks.
constexpr BlockRule IsOverSizeBlock = Only({DELIVERY_BOX});
constexpr BlockRule IsMultiTileObject = Only({BOOK_LV_1});
constexpr BlockRule IsTensionable = Only({NORMAL, STRIPES_AND_BOMB, RAINBOW_AND_CROSS, TACO, SPECIAL_BURRITO});
constexpr BlockRule HasCutionAnimation =
    Only({NORMAL, BABY, STRIPES_AND_BOMB, RAINBOW_AND_CROSS, TACO, {SPECIAL_POINT_ATTACKER, SPECIAL_PIZZA_PIECE}});
constexpr BlockRule IgnoreCutionAnimationInCreation = Only({SPECIAL_RAINBOW, TACO});
constexpr BlockRule HasSlideAnimation = Only({BABY});
constexpr BlockRule HasSliceBlockImage = Only({NORMAL_1, NORMAL_3, NORMAL_4, NORMAL_6});

// The goal it counts for.
constexpr BlockRule IsMissionType = Only({NORMAL, SPECIAL, WOOD, TRAM, CHEESE_BALL, BLENDER, BLENDER_RESULT, BABY,
                                          BUSH_BUNNY, SEAL, POPCORN, JELLY, CUP_CAKE_LV_1, HONEY, BOOK_LV_1});
constexpr BlockRule IsLazyMissionType = Only({BLENDER_RESULT, SEAL});
constexpr BlockRule IsFlickeringMissionBlock = Only({WOOD_LV_1, JELLY_LV_1, CANDY_LV_1});
constexpr BlockRule IsBlockFlyingToMissionUI =
    Only({NORMAL, CHEESE_BALL, BLENDER_RESULT, BABY, CUP_CAKE_LV_1, BOOK_LV_1});
constexpr BlockRule IsBlockHavingMaxCount = Only({NORMAL, CHEESE_BALL, BABY, POPCORN, HONEY});

// For the stage editor.
constexpr BlockRule IsBlockToChangeLayerByNumberKey =
    Only({WOOD_LV_1, BUSH_LV_1, CHEESE_BALL_MACHINE_LV_1, BLENDER_1, JELLY_LV_1, CANDY_LV_1, PIGEON_NORMAL, RC_SENDER_1,
          RC_RECEIVER_1, DELIVERY_BOX_LV_1, HONEY_LV_1, PAINT_BUCKET_LV_1, ICE_BOX_LV_1});
constexpr BlockRule IsValidDeliveryBoxItemType =
    Only({NORMAL, SPECIAL, TOASTER, CHEESE_BALL_MACHINE_LV_2, CHEESE_BALL, BLENDER, BABY_BLOCK_TOBBLE, SEAL, POPCORN,
          POPCORN_MACHINE, JELLY, CANDY, PIGEON, CUP_CAKE_LV_3, RC_SENDER, HONEY, PAINT_BUCKET, BOOK_LV_2});
constexpr BlockRule IsValidIceBoxItemType = IsValidDeliveryBoxItemType.And({RANDOM});

int GetSkeletonBlockZPos(int type) { return type == BOOK_LV_1 ? -10 : type == BOOK_PAPER ? -11 : 0; }

std::vector<Vector2> GetMultiTileObjectSize(int type) {
    if (type == BOOK_LV_1) return {{0, 0}, {0, -1}};
    return {{0, 0}};
}

// Levels.
namespace {

const Types* FamilyOf(int type, std::span<const Types> families) {
    const auto family = std::ranges::find_if(families, [type](Types f) { return type >= f.first && type <= f.last; });
    return family == families.end() ? nullptr : &*family;
}

int FirstOfFamily(int type, std::span<const Types> families) {
    const Types* family = FamilyOf(type, families);
    return family ? family->first : type;
}

}  // namespace

int GetLayerCount(int type) {
    static constexpr Types LAYERED[] = {WOOD,         BUSH,  CHEESE_BALL_MACHINE, JELLY, PIGEON_BOSS, CUP_CAKE,
                                        DELIVERY_BOX, HONEY, PAINT_BUCKET,        BOOK,  ICE_BOX};
    return type - FirstOfFamily(type, LAYERED) + 1;
}

int GetTypeBaseId(int type) {
    static constexpr Types FAMILIES[] = {LOWER_WOOD, LOWER_BUSH, CHEESE_BALL_MACHINE, JELLY,        CANDY, PIGEON,
                                         CUP_CAKE,   RC_SENDER,  LOWER_RC_RECEIVER,   DELIVERY_BOX, HONEY, PAINT_BUCKET,
                                         BOOK,       ICE_BOX};
    return FirstOfFamily(type, FAMILIES);
}

int GetPrimaryTypeId(int type) {
    static constexpr Types FAMILIES[] = {{RANDOM, NORMAL_7},
                                         WOOD,
                                         LOWER_BUSH,
                                         DRONE,
                                         CHEESE_BALL_MACHINE,
                                         BLENDER,
                                         BABY,
                                         JELLY,
                                         CANDY,
                                         PIGEON,
                                         CUP_CAKE,
                                         RC_SENDER,
                                         RC_RECEIVER,
                                         DELIVERY_BOX,
                                         HONEY,
                                         PAINT_BUCKET,
                                         BOOK,
                                         ICE_BOX};
    return FirstOfFamily(type, FAMILIES);
}

std::vector<int> GetBlockGroupIds(int type) {
    static constexpr Types FAMILIES[] = {WOOD,  LOWER_BUSH,   CANDY, CUP_CAKE, DELIVERY_BOX,
                                         HONEY, PAINT_BUCKET, BOOK,  ICE_BOX};
    std::vector<int> levels;
    if (const Types* family = FamilyOf(type, FAMILIES))
        for (int level = family->first; level <= family->last; ++level) levels.push_back(level);
    return levels;
}

int GetMaxBlockTarget(int type) { return IsHoneyBlock(type) ? HONEY_LV_3 : type; }

// Goals

int ConvertMissionId(int type) {
    switch (type) {
        case TOASTER: return MissionData::TYPE_BOARD_TILE_DELTA + EBoardTileType::BREAD_LV_1;
        case POPCORN_MACHINE: return POPCORN;
        case CUP_CAKE_COVER: return CUP_CAKE_LV_1;
    }
    if (FamilyOf(type, {&LOWER_BUSH, 1})) return BUSH_BUNNY;
    if (FamilyOf(type, {&CHEESE_BALL_MACHINE, 1})) return CHEESE_BALL;
    static constexpr Types FAMILIES[] = {LOWER_WOOD, BABY, CANDY, CUP_CAKE, DELIVERY_BOX, HONEY, BOOK, ICE_BOX};
    return FirstOfFamily(type, FAMILIES);
}

int GetRelatedMissionId(int type) {
    if (IsPaintBucketBlock(type)) return MissionData::TYPE_BOARD_TILE_DELTA + EBoardTileType::PAINT;
    return type == BOOK_PAPER ? int(BOOK_LV_1) : -1;
}

float GetDelayMissionUpdateTime(int type, int cell) {
    const float byColumn = float(cell % BoardSize::columns) * 0.02f;
    const float flight = byColumn + InGameMissionUI::FLYING_MIN_TIME;
    if (IsNormalBlock(type) || type == CHEESE_BALL || IsBabyBlock(type)) return flight + 0.4f;
    if (IsBlenderBlock(type) || type == BLENDER_RESULT) return flight - 0.1f;
    switch (type) {
        case SEAL: return 1.5f;
        case CUP_CAKE_LV_1: return 1.8f;
        case BOOK_LV_1: return byColumn + 1.4f;
    }
    return flight;
}

int GetBlenderTargetType(int blenderType) {
    static constexpr int COLOURS[] = {NORMAL_1, NORMAL_3, NORMAL_4, NORMAL_6};
    return IsBlenderBlock(blenderType) ? COLOURS[blenderType - BLENDER_1] : -1;
}

int GetRandomLastPangSpecialBlock() { return Random::Int(0, 2) == 0 ? SPECIAL_MATCH_4_V : SPECIAL_MATCH_4_H; }

std::string GetName(int type) {
    if (IsWoodBlock(type)) return "WoodBlock";
    if (IsDeliveryBox(type)) return "DeliveryBox";
    if (IsCandyBlock(type)) return "CandyBlock";
    return std::to_string(type);
}

}  // namespace EBlockTypeUtil
