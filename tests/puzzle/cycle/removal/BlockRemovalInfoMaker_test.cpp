/*
 * Checks the removal records that blasts and matches are turned into: which cells they list, in
 * what order and with what delays. CreateSpecialRemovalInfoAt() is told the type of the blast,
 * whatever lies at the cell, while CreateSpecialRemovalInfo() goes by the block on the board and
 * may refuse with an empty record. CreateRemovalInfo() makes the record of a match from a list of
 * cells. The fixture builds a board with 33 blocks of each colour for each test, which then puts
 * in the blocks it needs.
 */
#include "puzzle/cycle/removal/BlockRemovalInfoMaker.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <numeric>
#include <string>

#include "Board.h"
#include "Headless.h"

namespace {

// Row 4, column 5: 4 * 11 + 5, the middle of the board. Adding or taking away 11 changes the row,
// 1 the column.
constexpr int CENTRE = 49;  // of 11 columns and 9 rows

class BlastRange : public Headless {
protected:
    // No three of a colour anywhere.
    Board board{R"(
colours 1 2 3
board
    1 2 3 1 2 3 1 2 3 1 2
    2 3 1 2 3 1 2 3 1 2 3
    3 1 2 3 1 2 3 1 2 3 1
    1 2 3 1 2 3 1 2 3 1 2
    2 3 1 2 3 1 2 3 1 2 3
    3 1 2 3 1 2 3 1 2 3 1
    1 2 3 1 2 3 1 2 3 1 2
    2 3 1 2 3 1 2 3 1 2 3
    3 1 2 3 1 2 3 1 2 3 1
)"};

    // The cells that go, as they lie on the board.
    static std::string Picture(const RemovalRecord& info) {
        std::string picture;
        for (int cell = 0; cell < 99; ++cell) {
            // Cell 0 opens a row too, so the picture begins with a line break, as the raw strings
            // below do.
            if (cell % 11 == 0) picture += '\n';
            // Exactly one, so a cell that is listed twice shows as '.' and fails the comparison
            // like a missing one.
            picture += std::ranges::count(info->indice, cell) == 1 ? '#' : '.';
        }
        return picture;
    }
};

TEST_F(BlastRange, IsThatOfTheSpecialBlock) {
    const std::string cross = R"(
...........
...........
...........
.....#.....
....###....
.....#.....
...........
...........
...........)";
    const std::string circle = R"(
...........
...........
....###....
...#####...
...#####...
...#####...
....###....
...........
...........)";
    const std::string square = R"(
...........
...........
...........
....###....
....###....
....###....
...........
...........
...........)";
    struct Case {
        int blockType;
        // Doesn't follow from the block type one to one: two block types give SPECIAL_CIRCLE, and
        // of the double bomb LV_1 gives STEP_2 and LV_2 gives STEP_1.
        EBlockRemovalType type;
        std::string range;
        float delayAbove, delayTwoAbove;  // of the cells above the middle
    };
    using enum EBlockRemovalType;
    // The delays show how a blast spreads. Vertical stripes and tacos take 0.02 s for each cell,
    // so 0.04 two above; the skunk and the cleaner bomb take 0.15 s, so 0.3. SPECIAL_CIRCLE has
    // steps of its own, 0.1 and 0.15. A cell outside the range has a delay of 0, such as the one
    // two above the middle of a cross.
    const Case cases[] = {
        {EBlockType::SPECIAL_MATCH_LT, SPECIAL_CIRCLE, circle, 0.1f, 0.15f},
        {EBlockType::SPECIAL_CLEANER, SPECIAL_CIRCLE, circle, 0.1f, 0.15f},
        {EBlockType::SPECIAL_CLEANER_BOMB, SPECIAL_CLEANER_BOMB, circle, 0.15f, 0.3f},
        {EBlockType::SPECIAL_CROSS, SPECIAL_CROSS, cross, 0.15f, 0},
        {EBlockType::SPECIAL_PIZZA, SPECIAL_PIZZA_DRON, cross, 0.15f, 0},
        {EBlockType::SPECIAL_DOUBLE_BOMB_LV_1, SPECIAL_DOUBLE_BOMB_STEP_2, square, 0.15f, 0},
        {EBlockType::SPECIAL_DOUBLE_BOMB_LV_2, SPECIAL_DOUBLE_BOMB_STEP_1, square, 0.15f, 0},
        {EBlockType::SPECIAL_QUILLON, SPECIAL_QUILLON, circle, 0.15f, 0.3f},  // without data of its event
        {EBlockType::SPECIAL_MATCH_4_V, SPECIAL_STRIPE_V, R"(
.....#.....
.....#.....
.....#.....
.....#.....
.....#.....
.....#.....
.....#.....
.....#.....
.....#.....)",
         0.02f, 0.04f},
        {EBlockType::SPECIAL_MATCH_4_H, SPECIAL_STRIPE_H, R"(
...........
...........
...........
...........
###########
...........
...........
...........
...........)",
         0, 0},
        {EBlockType::SPECIAL_ZUDAVU, SPECIAL_ZUDAVU_REMOVAL, R"(
.....#.....
.....#.....
.....#.....
.....#.....
###########
.....#.....
.....#.....
.....#.....
.....#.....)",
         0.02f, 0.04f},
        {EBlockType::SPECIAL_SKUNK, SPECIAL_SKUNK_REMOVAL, R"(
...........
...#####...
..#######..
..#######..
..#######..
..#######..
..#######..
...#####...
...........)",
         0.15f, 0.3f},
        {EBlockType::SPECIAL_TACO_V, SPECIAL_TACO_V, R"(
.....#.....
.....#.....
.....#.....
....###....
...#####...
....###....
.....#.....
.....#.....
.....#.....)",
         0.02f, 0.04f},
        {EBlockType::SPECIAL_TACO_H, SPECIAL_TACO_H, R"(
...........
...........
.....#.....
....###....
###########
....###....
.....#.....
...........
...........)",
         0.02f, 0.04f},
        {EBlockType::SPECIAL_POINT_ATTACKER, SPECIAL_POINT_ATTACKER_REMOVAL, R"(
...........
...........
...........
...........
.....#.....
...........
...........
...........
...........)",
         0, 0},
        {EBlockType::CANDY_LV_1, CANDY_EXPLOSTION, R"(
...........
...........
...........
.....#.....
....#.#....
.....#.....
...........
...........
...........)",
         0.15f, 0},
        {EBlockType::SPECIAL_MATCH_6, NOT_DEFINED, R"(
...........
...........
...........
...........
...........
...........
...........
...........
...........)",
         0, 0},
    };
    for (const Case& c : cases) {
        // A type without a blast, like SPECIAL_MATCH_6, still gets a record, with its source but
        // no cells. A candy's record leaves out its own cell.
        const RemovalRecord info = BlockRemovalInfoMaker::CreateSpecialRemovalInfoAt(CENTRE, c.blockType, -1);
        SCOPED_TRACE(c.blockType);
        EXPECT_EQ(info->type, c.type);
        EXPECT_EQ(info->srcIndex, CENTRE);
        EXPECT_EQ(Picture(info), c.range);
        EXPECT_FLOAT_EQ(info->GetDelayTimeAt(CENTRE), 0);
        EXPECT_FLOAT_EQ(info->GetDelayTimeAt(CENTRE - 11), c.delayAbove);
        EXPECT_FLOAT_EQ(info->GetDelayTimeAt(CENTRE - 22), c.delayTwoAbove);
    }
    EXPECT_EQ(BlockRemovalInfoMaker::CreateSpecialRemovalInfoAt(-1, EBlockType::SPECIAL_CROSS, -1), nullptr);
    // Cell 10 is the upper right corner. Rows 0 to 2 and columns 8 to 10 of the circle are on the
    // board, less its missing corner at row 2, column 8: 9 - 1 = 8. Going by index alone would add
    // cells from the left rim, such as 11.
    EXPECT_EQ(BlockRemovalInfoMaker::CreateSpecialRemovalInfoAt(10, EBlockType::SPECIAL_MATCH_LT, -1)->indice.size(),
              8u)
        << "a circle doesn't go round the corner of the board";
}

TEST_F(BlastRange, OfARemoteControlIsALineToTheRim) {
    // Clockwise from 0 for up. The lists run outwards from the cell beside the source, which isn't
    // in them, and the comparison holds this order too.
    const std::vector<int> byDirection[] = {
        {38, 27, 16, 5}, {50, 51, 52, 53, 54}, {60, 71, 82, 93}, {48, 47, 46, 45, 44}};
    for (int direction = 0; direction < 4; ++direction) {
        const RemovalRecord info = BlockRemovalInfoMaker::CreateRCReceiverRemovalInfoAt(CENTRE, direction);
        EXPECT_EQ(info->type, EBlockRemovalType::RC_RECEIVER_ATTACK);
        EXPECT_EQ(info->indice, byDirection[direction]);
        // The third cell is three steps of 0.02 s away.
        EXPECT_FLOAT_EQ(info->GetDelayTimeAt(info->indice[2]), 0.06f);
    }
}

TEST_F(BlastRange, LeavesWhatNoBlastRemoves) {
    Board::Put(CENTRE + 1, EBlockType::SPECIAL_RAINBOW);
    Board::Put(CENTRE - 1, EBlockType::NOT_DEFINED);
    RemovalRecord info = BlockRemovalInfoMaker::CreateSpecialRemovalInfoAt(CENTRE, EBlockType::SPECIAL_MATCH_4_H, -1);
    // The two blocks that withstand the blast are listed apart in impactIndice, and don't stop it:
    // the line goes on behind them to both rims.
    EXPECT_EQ(info->indice, (std::vector{44, 45, 46, 47, 49, 51, 52, 53, 54}));
    EXPECT_EQ(info->impactIndice, (std::vector{48, 50}));

    // Its own cell always goes, but for the bomb of a robot cleaner.
    Board::Put(CENTRE, EBlockType::SPECIAL_RAINBOW);
    // The blast is a stripe because the call says so; the rainbow is just what lies in its cell.
    // The cleaner bomb treats that cell like the others, and did take it in the table above, where
    // a colour lay there.
    info = BlockRemovalInfoMaker::CreateSpecialRemovalInfoAt(CENTRE, EBlockType::SPECIAL_MATCH_4_V, -1);
    EXPECT_TRUE(std::ranges::count(info->indice, CENTRE));
    info = BlockRemovalInfoMaker::CreateSpecialRemovalInfoAt(CENTRE, EBlockType::SPECIAL_CLEANER_BOMB, -1);
    EXPECT_FALSE(std::ranges::count(info->indice, CENTRE));
}

TEST_F(BlastRange, OfARainbowIsTheColourOfItsPartner) {
    Board::Put(CENTRE, EBlockType::SPECIAL_RAINBOW);
    const int partner = CENTRE + 1, colour = Board::TypeAt(partner);
    const RemovalRecord info = BlockRemovalInfoMaker::CreateSpecialRemovalInfo(CENTRE, partner);
    ASSERT_TRUE(info);
    ASSERT_EQ(info->indice.back(), CENTRE);
    // The 33 blocks of the partner's colour and the rainbow itself. As the last in the list it
    // goes after 33 * 0.05 = 1.65 s, so the order of the cells matters here.
    ASSERT_EQ(info->indice.size(), 34u);
    for (size_t i = 0; i + 1 < info->indice.size(); ++i) EXPECT_EQ(Board::TypeAt(info->indice[i]), colour);
    for (size_t i = 0; i < info->indice.size(); ++i)
        EXPECT_FLOAT_EQ(info->GetDelayTimeAt(info->indice[i]), float(i) * 0.05f) << "the links follow each other";

    Board::Put(partner, EBlockType::SPECIAL_MATCH_4_H);
    EXPECT_FALSE(BlockRemovalInfoMaker::CreateSpecialRemovalInfo(CENTRE, partner))
        << "swapped with a special block it rests";
}

// Without a partner it takes a colour that is neither the most nor the least frequent, if there is one.
TEST_F(BlastRange, OfALonelyRainbowIsAMiddlingColour) {
    const auto takenColour = [] {
        return Board::TypeAt(
            BlockRemovalInfoMaker::GetSpecialBlockRange(EBlockType::SPECIAL_RAINBOW, CENTRE, -1).front());
    };
    Board::Put(CENTRE, EBlockType::SPECIAL_RAINBOW);
    // With the rainbow in place there are 32 of 1 and 33 each of 2 and 3. This line turns two 2s
    // and a 3 into 1s, the next one a 3 and a 1 into 2s.
    for (int cell : {0, 1, 2, 3, 4}) Board::Put(cell, 1);
    for (int cell : {5, 6}) Board::Put(cell, 2);
    EXPECT_EQ(takenColour(), 2) << "34 of 1, 33 of 2, 31 of 3";

    // The rainbow has an odd cell, which leaves 48 odd and 50 even ones. Counting cell 0 with the
    // odd ones gives 49 of each colour.
    for (int cell = 0; cell < 99; ++cell)
        if (cell != CENTRE) Board::Put(cell, cell % 2 || cell == 0 ? 4 : 5);
    EXPECT_EQ(takenColour(), 5) << "of two equal ones it takes the second";
    // Now 48 against 50: one colour is the least and the other the most frequent, so there is no
    // middle one.
    Board::Put(1, 5);
    EXPECT_THAT(takenColour(), testing::AnyOf(4, 5)) << "of two others any";
    for (int cell = 0; cell < 99; ++cell)
        if (cell != CENTRE) Board::Put(cell, 4);
    // A single colour is taken although it is the most and the least frequent at once.
    EXPECT_EQ(takenColour(), 4);
}

TEST_F(BlastRange, WaitsForItsBlock) {
    Board::Put(CENTRE, EBlockType::SPECIAL_MATCH_4_H);
    EXPECT_TRUE(BlockRemovalInfoMaker::CreateSpecialRemovalInfo(CENTRE, -1));
    Board::At(CENTRE + 1)->SetRemoving(true);
    // The block itself is still whole here; a partner that is being removed is enough for a
    // refusal.
    EXPECT_FALSE(BlockRemovalInfoMaker::CreateSpecialRemovalInfo(CENTRE, CENTRE + 1));
    Board::At(CENTRE)->SetRemoving(true);
    EXPECT_FALSE(BlockRemovalInfoMaker::CreateSpecialRemovalInfo(CENTRE, -1));
    // Given the block instead of its cell, the maker makes a record even while the block is being
    // removed.
    EXPECT_TRUE(BlockRemovalInfoMaker::CreateSpecialRemovalInfo(Board::At(CENTRE)))
        << "a candy blasts when it is half gone";
}

TEST_F(BlastRange, OfAMatchLeavesRoomForASpecialBlock) {
    using enum EBlockRemovalType;
    // Cells 0 to count - 1, with cell 1 as the source. They aren't of one colour on the board: the
    // maker trusts the list and doesn't look for the match again.
    const auto create = [](EBlockRemovalType type, int count) {
        std::vector<int> cells(size_t(count), 0);
        std::iota(cells.begin(), cells.end(), 0);
        return BlockRemovalInfoMaker::CreateRemovalInfo(type, 1, cells);
    };
    struct Case {
        EBlockRemovalType found;
        int count;
        EBlockRemovalType type;
    };
    // With NOT_DEFINED the number of cells decides, and nine still count as NORMAL_7. A type that
    // was already found stays, so a square with a fifth cell doesn't become NORMAL_5.
    const Case cases[] = {{NOT_DEFINED, 3, NORMAL_3}, {NOT_DEFINED, 4, NORMAL_4}, {NOT_DEFINED, 5, NORMAL_5},
                          {NOT_DEFINED, 6, NORMAL_6}, {NOT_DEFINED, 9, NORMAL_7}, {NORMAL_4_RECT, 5, NORMAL_4_RECT}};
    for (const Case& c : cases) {
        const RemovalRecord info = create(c.found, c.count);
        EXPECT_EQ(info->type, c.type);
        // From four cells on, the source isn't in the list, so the special block can appear there.
        // Three make none, and the source goes with the others.
        EXPECT_EQ(std::ranges::count(info->indice, 1), c.type == NORMAL_3 ? 1 : 0);
    }
    EXPECT_EQ(create(SPECIAL_CIRCLE, 4), nullptr);
}

}  // namespace
