/*
 * Pins down, as tables, what the rules and lookups for block types answer. The first table turns
 * yes-or-no rules into strings of words, so that one row shows all that is asked about a type. The
 * second follows a type to its pool, first level, layer count, goal and group. The last test
 * checks how long a goal waits before it is updated. Apart from the board size, which that test
 * sets itself, nothing has to be set up.
 */
#include <gtest/gtest.h>

#include "puzzle/blocks/EBlockType.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/stage/MissionData.h"

namespace {

using namespace EBlockType;
using namespace EBlockTypeUtil;

// Goals for board tiles are tile types shifted by a fixed delta, so they share one range of ids
// with goals for blocks.
constexpr int BREAD = MissionData::TYPE_BOARD_TILE_DELTA + EBoardTileType::BREAD_LV_1,
              PAINT = MissionData::TYPE_BOARD_TILE_DELTA + EBoardTileType::PAINT;  // goals

struct Named {
    const char* name;
    // Held by reference, so the rule has to outlive the entry that names it.
    const BlockRule& rule;
};

// The types for which a rule holds, of those that tests ask for.
std::string HoldingFor(int type, std::initializer_list<Named> rules) {
    std::string names;
    // Names are joined with single spaces in the order of the list, and the result is empty if no
    // rule holds. Expected strings therefore need the same words in the same order as the lists in
    // the test.
    for (const Named& named : rules)
        if (named.rule(type)) names += std::string(names.empty() ? "" : " ") + named.name;
    return names;
}

TEST(EBlockType, EachTypeKeepsToItsRules) {
    struct Case {
        int type;
        const char* moves;
        const char* hitBy;
        const char* looks;
    };
    // The last row, 1 << 30, shows what a type without rules of its own gets: it slides and swaps,
    // and blast, axe, cross, bee and tram hit it. Levels of one family can differ: a match beside
    // CANDY_LV_1 removes it but leaves CANDY_LV_2 alone, and the tram removes WOOD_LV_1 + 3 but
    // not WOOD_LV_1 + 2.
    for (auto [type, moves, hitBy, looks] : std::vector<Case>{
             {NOT_DEFINED, "slides swaps", "blast axe cross bee tram", ""},
             {RANDOM, "slides swaps shuffles", "blast axe cross bee tram", ""},
             {NORMAL_3, "slides swaps matches shuffles", "blast axe cross bee tram floor", "tension bounce slice"},
             {SPECIAL_MATCH_4_V, "slides swaps", "blast axe cross bee tram floor", "tension bounce"},
             {SPECIAL_MATCH_6, "slides swaps", "blast axe cross bee tram", ""},
             {SPECIAL_RAINBOW, "slides swaps", "tram floor", "tension bounce"},
             {SPECIAL_ZUDAVU, "slides swaps", "axe cross bee tram floor", ""},
             {SPECIAL_DOUBLE_BOMB_LV_1, "slides", "blast axe cross bee tram floor", ""},
             {SPECIAL_DOUBLE_BOMB_LV_2, "slides swaps", "blast axe cross bee tram floor", ""},
             {SPECIAL_BURRITO, "slides swaps", "blast axe floor", "tension"},
             {WOOD_LV_1 + 2, "", "match blast axe cross bee", ""},
             {WOOD_LV_1 + 3, "", "match blast axe cross bee tram", ""},
             {CHEESE_BALL, "slides swaps", "match blast axe cross bee tram", ""},
             {BABY_BLOCK_PIBBO, "slides swaps", "", "bounce"},
             {CANDY_LV_1, "", "match blast axe cross bee", ""},
             {CANDY_LV_2, "", "blast axe cross bee", ""},
             {PIGEON_NORMAL, "", "", ""},
             {RC_RECEIVER_1 + 4, "", "cross tram", ""},
             {PAINT_BUCKET_LV_1, "", "match blast axe cross bee floor", ""},
             {BOOK_LV_1, "", "", ""},
             {BOOK_PAPER, "slides swaps", "match blast axe cross bee", ""},
             {ICE_BOX_LV_3, "slides swaps", "match blast axe cross bee", ""},
             {EMPTY_BLOCK, "", "blast axe cross bee", ""},
             {MAP_TOOL_PICKER, "slides swaps", "blast axe cross bee tram", ""},
             {1 << 30, "slides swaps", "blast axe cross bee tram", ""}}) {
        EXPECT_EQ(HoldingFor(type, {{"slides", IsSlidableBlock},
                                    {"swaps", IsSwappableType},
                                    {"matches", IsMatchableType},
                                    {"shuffles", IsShufflableType}}),
                  moves)
            << type;
        // These rules are asked one by one and don't imply each other. SPECIAL_RAINBOW, for
        // instance, answers only to tram and floor, and BABY_BLOCK_PIBBO to none of them.
        EXPECT_EQ(HoldingFor(type, {{"match", IsRemovableByAroundMatch},
                                    {"blast", IsRemovableBySpecialBlock},
                                    {"axe", IsRemovableByAxItem},
                                    {"cross", IsAttackableByCrossBlock},
                                    {"bee", IsAttackableByHoneyBeeBlock},
                                    {"tram", IsTramRemovableBlockType},
                                    {"floor", IsAttackableBoardTile}}),
                  hitBy)
            << type;
        EXPECT_EQ(
            HoldingFor(type,
                       {{"tension", IsTensionable}, {"bounce", HasCutionAnimation}, {"slice", HasSliceBlockImage}}),
            looks)
            << type;
    }
}

TEST(EBlockType, LevelsBelongToTheirFamily) {
    struct Case {
        // In order: the type whose pool is shared, the type that the levels start from, the number
        // of layers, and the type that a mission counts.
        int type, pool, first, layers, goal;
        // Stays empty for a type without a group, even if it has a pool or a first level in common
        // with others, as JELLY_LV_2 does.
        std::vector<int> levels;
    };
    // The columns don't follow from one another. WOOD_LV_1 + 3 is its own first level and its own
    // goal, yet it has 4 layers, uses the pool of WOOD_LV_1 and is in the same group of five.
    // BUSH_LV_1 + 3 also has 4 layers but shares neither pool nor group with the lower bushes.
    // CANDY_LV_2 has one layer although it is a second level.
    for (const auto& [type, pool, first, layers, goal, levels] : std::vector<Case>{
             {NOT_DEFINED, NOT_DEFINED, NOT_DEFINED, 1, NOT_DEFINED, {}},
             {NORMAL_5, RANDOM, NORMAL_5, 1, NORMAL_5, {}},
             {WOOD_LV_1 + 2,
              WOOD_LV_1,
              WOOD_LV_1,
              3,
              WOOD_LV_1,
              {WOOD_LV_1, WOOD_LV_1 + 1, WOOD_LV_1 + 2, WOOD_LV_1 + 3, WOOD_LV_5}},
             {WOOD_LV_1 + 3,
              WOOD_LV_1,
              WOOD_LV_1 + 3,
              4,
              WOOD_LV_1 + 3,
              {WOOD_LV_1, WOOD_LV_1 + 1, WOOD_LV_1 + 2, WOOD_LV_1 + 3, WOOD_LV_5}},
             {BUSH_LV_1 + 1, BUSH_LV_1, BUSH_LV_1, 2, BUSH_BUNNY, {BUSH_LV_1, BUSH_LV_1 + 1, BUSH_LV_1 + 2}},
             {BUSH_LV_1 + 3, BUSH_LV_1 + 3, BUSH_LV_1 + 3, 4, BUSH_LV_1 + 3, {}},
             {TOASTER, TOASTER, TOASTER, 1, BREAD, {}},
             {CHEESE_BALL_MACHINE_LV_2, CHEESE_BALL_MACHINE_LV_1, CHEESE_BALL_MACHINE_LV_1, 2, CHEESE_BALL, {}},
             {BABY_BLOCK_PIBBO, BABY_BLOCK_TOBBLE, BABY_BLOCK_PIBBO, 1, BABY_BLOCK_TOBBLE, {}},
             {POPCORN_MACHINE, POPCORN_MACHINE, POPCORN_MACHINE, 1, POPCORN, {}},
             {JELLY_LV_2, JELLY_LV_1, JELLY_LV_1, 2, JELLY_LV_2, {}},
             {CANDY_LV_2, CANDY_LV_1, CANDY_LV_1, 1, CANDY_LV_1, {CANDY_LV_1, CANDY_LV_2}},
             {PIGEON_BOSS_LV_2, PIGEON_NORMAL, PIGEON_NORMAL, 2, PIGEON_BOSS_LV_2, {}},
             {CUP_CAKE_COVER, CUP_CAKE_COVER, CUP_CAKE_COVER, 1, CUP_CAKE_LV_1, {}},
             {RC_SENDER_3, RC_SENDER_1, RC_SENDER_1, 1, RC_SENDER_3, {}},
             {RC_RECEIVER_1 + 5, RC_RECEIVER_1, RC_RECEIVER_1 + 5, 1, RC_RECEIVER_1 + 5, {}},
             {HONEY_LV_3, HONEY_LV_1, HONEY_LV_1, 3, HONEY_LV_1, {HONEY_LV_1, HONEY_LV_2, HONEY_LV_3}},
             {PAINT_BUCKET_LV_2,
              PAINT_BUCKET_LV_1,
              PAINT_BUCKET_LV_1,
              2,
              PAINT_BUCKET_LV_2,
              {PAINT_BUCKET_LV_1, PAINT_BUCKET_LV_2}},
             {BOOK_LV_2, BOOK_LV_1, BOOK_LV_1, 2, BOOK_LV_1, {BOOK_LV_1, BOOK_LV_2}}}) {
        EXPECT_EQ(GetPrimaryTypeId(type), pool) << type;
        EXPECT_EQ(GetTypeBaseId(type), first) << type;
        EXPECT_EQ(GetLayerCount(type), layers) << type;
        EXPECT_EQ(ConvertMissionId(type), goal) << type;
        EXPECT_EQ(GetBlockGroupIds(type), levels) << type;
    }
    // A related goal is one besides the type's own: the bucket's is a board tile, the paper's is
    // the book. A type without one gives -1.
    EXPECT_EQ(GetRelatedMissionId(PAINT_BUCKET_LV_2), PAINT);
    EXPECT_EQ(GetRelatedMissionId(BOOK_PAPER), BOOK_LV_1);
    EXPECT_EQ(GetRelatedMissionId(NORMAL_1), -1);
}

TEST(EBlockType, GoalsCountWhenTheirBlockArrives) {
    // There is no stage here to set the size. With 11 columns, cell 13 is the third cell of the
    // second row, since 13 = 11 + 2.
    BoardSize::Set(9, 11);
    // The cell is the same in each row, so the differences come from the type alone. The delays
    // are worked out in floats, hence the comparison that allows for rounding.
    for (auto [type, cell, seconds] : std::vector<std::tuple<int, int, float>>{{NORMAL_1, 13, 0.84f},
                                                                               {BLENDER_2, 13, 0.34f},
                                                                               {WOOD_LV_1, 13, 0.44f},
                                                                               {BOOK_LV_1, 13, 1.44f},
                                                                               {SEAL, 13, 1.5f},
                                                                               {CUP_CAKE_LV_1, 13, 1.8f}})
        EXPECT_FLOAT_EQ(GetDelayMissionUpdateTime(type, cell), seconds) << type;
}

}  // namespace
