/*
 * Checks what follows from the cause of a removal: which special block a match leaves, what else
 * the cause hits, and when each cell of a rainbow goes. A removal info is plain data made of a
 * type, an origin cell and further cells, so no board is needed.
 */
#include "puzzle/cycle/BlockRemovalInfo.h"

#include <gtest/gtest.h>

#include "puzzle/blocks/Block.h"
#include "puzzle/blocks/EBlockType.h"

namespace {

TEST(BlockRemovalInfo, MatchesLeaveTheirSpecialBlock) {
    using enum EBlockRemovalType;
    struct Case {
        EBlockRemovalType type;
        std::vector<int> indice;
        int special;
    };
    // The origin, 40, is not in the list, so a match of three names two more cells. Row and column
    // share the type NORMAL_4, and only the cells tell them apart: 41 to 43 lie in its row, while
    // 29, 51 and 62 are steps of 11 in its column.
    for (const auto& [type, indice, special] :
         std::vector<Case>{{NORMAL_3, {41, 42}, -1},
                           {NORMAL_4_RECT, {41, 51, 52}, EBlockType::SPECIAL_CROSS},
                           {NORMAL_4, {41, 42, 43}, EBlockType::SPECIAL_MATCH_4_V},  // a row clears the column
                           {NORMAL_4, {38, 39, 41}, EBlockType::SPECIAL_MATCH_4_V},
                           {NORMAL_4, {29, 51, 62}, EBlockType::SPECIAL_MATCH_4_H},
                           {NORMAL_5, {29, 51, 41, 42}, EBlockType::SPECIAL_MATCH_LT},
                           {NORMAL_7, {29, 51, 41, 42, 39, 38}, EBlockType::SPECIAL_RAINBOW},
                           {SPECIAL_STRIPE_H, {41, 42}, -1}}) {
        const BlockRemovalInfo info(type, 40, indice);
        EXPECT_EQ(EBlockRemovalTypeUtil::GetSpecialBlockType(info), special) << int(type) << " of " << indice.size();
        EXPECT_EQ(info.IsCreatingSpecialBlock(), special != -1) << int(type);
    }
}

TEST(BlockRemovalInfo, EachCauseHitsItsOwnThings) {
    using enum EBlockRemovalType;
    struct Case {
        EBlockRemovalType type;
        bool isBlast, hitsAround, breaksMachine;
    };
    // The three answers don't follow from each other: a rainbow is a blast that also hits around
    // but breaks no machine, and a cross block's attack breaks one without being a blast.
    for (auto [type, isBlast, hitsAround, breaksMachine] :
         std::vector<Case>{{NORMAL_3, false, true, false},
                           {SPECIAL_STRIPE_V, true, false, true},
                           {SPECIAL_RAINBOW, true, true, false},
                           {SPECIAL_POINT_ATTACKER_REMOVAL, true, false, false},
                           {SPECIAL_BURRITO, true, false, true},
                           {CROSS_BLOCK_ATTACK, false, false, true},
                           {AROUND_ATTACK, false, false, false},
                           {REMOVE_BY_CLEANER, true, false, true},
                           {REMOVED_BY_SPECIAL_BLOCK, false, true, false},
                           {SMASH_HANDS, false, false, true},
                           {CHAMS_TOBBLE, true, false, true},
                           {REMOVE_BOOK_COVER, false, false, false},
                           {NOT_DEFINED, false, true, false}}) {
        EXPECT_EQ(BlockRemovalInfo(type, 5).IsSpecialMatch(), isBlast) << int(type);
        EXPECT_EQ(EBlockRemovalTypeUtil::IsRemovableAroundBlock(type), hitsAround) << int(type);
        EXPECT_EQ(EBlockRemovalTypeUtil::IsRemovableCheeseBallMachineByOneShot(type), breaksMachine) << int(type);
    }
}

TEST(BlockRemovalInfo, LaterLinksOfARainbowMoveUp) {
    using enum EBlockRemovalType;
    // Delays are looked up by cell number, so the list needs ten entries to reach cell 9. Cells 4,
    // 7 and 9 start with 0.05, 0.1 and 0.15 seconds.
    BlockRemovalInfo rainbow(SPECIAL_RAINBOW, 9, {2, 4, 7, 9}, {0, 0, 0, 0, 0.05f, 0, 0, 0.1f, 0, 0.15f}, {});
    rainbow.RemoveDataInRainbowMatch(4);
    EXPECT_EQ(rainbow.indice, (std::vector{2, 7, 9}));
    // Without 4, cell 7 takes over its 0.05 and cell 9 the 0.1 of cell 7, so no pause is left in
    // the chain. Cell 50 is beyond the list and gets 0.
    for (auto [index, seconds] : {std::pair(2, 0.f), {7, 0.05f}, {9, 0.1f}, {50, 0.f}})
        EXPECT_FLOAT_EQ(rainbow.GetDelayTimeAt(index), seconds) << index;
}

}  // namespace
