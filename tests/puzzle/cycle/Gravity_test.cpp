/*
 * Tests which cell lies where for a given pull, whether a block may slide from one cell to
 * another, which cells feed a cell, what a step is called and in what order removed cells are
 * emptied. Cells are numbered row by row, eleven to a row, so 49 is row 4, column 5, counted from
 * zero. The gravity of the cells is held by a manager that the tests reach as a singleton, so they
 * build a Board before they change or query it.
 */
#include <gmock/gmock.h>

#include "Board.h"
#include "Headless.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/cycle/BlockPlantManager.h"
#include "puzzle/cycle/GravityIndexHelper.h"
#include "puzzle/cycle/GravityManager.h"

namespace {

using namespace EDirection;

class Gravity : public Headless {
protected:
    static GravityManager& It() { return GravityManager::it(); }
};

// The cells around 49, the middle of the board, as each gravity sees them; and what lies off the board.
TEST_F(Gravity, TurnsRelativeDirections) {
    struct Case {
        int cell, gravity;
        int right, rightAhead, ahead, leftAhead, left;
    };
    // With TOP the sides swap as well: the relative right of 49 is 48, ahead is 38 and right ahead
    // 37. In the corner, 0 under TOP has nothing ahead and just 1 on its left.
    const Case cases[] = {
        {49, BOTTOM, 50, 61, 60, 59, 48},
        {49, TOP, 48, 37, 38, 39, 50},
        {49, RIGHT, 38, 39, 50, 61, 60},
        {49, LEFT, 60, 59, 48, 37, 38},
        {10, BOTTOM, -1, -1, 21, 20, 9},
        {98, BOTTOM, -1, -1, -1, -1, 97},
        {0, TOP, -1, -1, -1, -1, 1},
        {49, BOTTOM_LEFT, -1, -1, -1, -1, -1},
        {49, END_POINT_BOTTOM, -1, -1, -1, -1, -1},
    };
    for (const Case& c : cases) {
        const auto next = [&c](int relative) { return GravityIndexHelper::GetNextIndex(c.cell, c.gravity, relative); };
        SCOPED_TRACE(testing::Message() << "cell " << c.cell << ", gravity " << c.gravity);
        EXPECT_EQ(next(RIGHT), c.right);
        EXPECT_EQ(next(BOTTOM_RIGHT), c.rightAhead);
        EXPECT_EQ(next(BOTTOM), c.ahead);
        EXPECT_EQ(next(BOTTOM_LEFT), c.leftAhead);
        EXPECT_EQ(next(LEFT), c.left);
        EXPECT_EQ(next(TOP), -1);
    }
}

TEST_F(Gravity, LetsBlocksPass) {
    struct Case {
        int gravity, nextGravity, to;
        bool passes;
    };
    const int from = 49;
    // A diagonal target needs the same gravity, unless it is an end point: END_POINT_RIGHT in 61
    // takes a block that RIGHT refuses, while END_POINT_TOP, which points back, doesn't. Out of an
    // end point nothing slides, not even straight on.
    const Case cases[] = {
        {BOTTOM, BOTTOM, 60, true},
        {BOTTOM, TOP, 60, true},  // straight on into anything
        {BOTTOM, BOTTOM, 59, true},
        {BOTTOM, BOTTOM, 61, true},  // diagonally among equals
        {BOTTOM, RIGHT, 61, false},
        {BOTTOM, TOP, 61, false},
        {BOTTOM, BOTTOM, 50, false},
        {BOTTOM, BOTTOM, 38, false},  // never sideways or back
        {BOTTOM, END_POINT_BOTTOM, 59, true},
        {BOTTOM, END_POINT_RIGHT, 61, true},
        {BOTTOM, END_POINT_TOP, 61, false},
        {END_POINT_BOTTOM, BOTTOM, 60, false},
        {END_POINT_BOTTOM, END_POINT_BOTTOM, 60, false},
        {RIGHT, RIGHT, 50, true},
        {RIGHT, RIGHT, 39, true},
        {RIGHT, BOTTOM, 61, false},
    };
    const Board board(Board::Full("1 2 3 4 5"));
    for (const Case& c : cases) {
        // One board serves all cases, so both cells get their gravity anew before the question.
        // CanSlideTo sees the change without a call of UpdateTable.
        It().SetGravityAt(from, c.gravity);
        It().SetGravityAt(c.to, c.nextGravity);
        EXPECT_EQ(It().CanSlideTo(from, c.to), c.passes) << c.gravity << " to " << c.nextGravity << " in " << c.to;
    }
}

TEST_F(Gravity, KnowsWhereBlocksComeFrom) {
    StageData stage = Board::Read(Board::Full("1 2 3 4 5"));
    stage.SetBoardDataAt(5, 0);  // nothing comes in above 16
    stage.obstacleData.AddStickData({24, 35, 101});
    const Board board(stage);
    // The top row is fed from outside: 1003 is the place above cell 3. It is no cell of the board,
    // so the direct source is -1.
    EXPECT_EQ(It().GetAdjacentSlidableIndice(3), (std::vector{1003}));
    EXPECT_EQ(It().GetSlidableIndexDirectly(3), -1);
    // Straight above comes first, then above right, then above left.
    EXPECT_EQ(It().GetAdjacentSlidableIndice(49), (std::vector{38, 39, 37}));
    EXPECT_EQ(It().GetSlidableIndexDirectly(49), 38);
    // The gap in 5 is dropped from the sources of 16. The diagonals 6 and 4 remain, but there is
    // no direct source.
    EXPECT_EQ(It().GetAdjacentSlidableIndice(16), (std::vector{6, 4}));
    EXPECT_EQ(It().GetSlidableIndexDirectly(16), -1);
    EXPECT_EQ(It().GetAdjacentSlidableIndice(35), (std::vector{25, 23}));  // a stick is above it
    EXPECT_TRUE(It().GetAdjacentSlidableIndice(99).empty());

    EXPECT_EQ(It().GetGravityAt(1003), BOTTOM);
    EXPECT_EQ(It().GetGravityAt(2003), NONE);  // no block comes in there
    EXPECT_EQ(It().GetGravityAt(150), NONE);
    // Cell 3 lies at the edge where blocks come in, 14 one row below it.
    EXPECT_TRUE(BlockPlantManager::it().IsCradleIndex(3));
    EXPECT_FALSE(BlockPlantManager::it().IsCradleIndex(14));
}

TEST_F(Gravity, NamesMoves) {
    struct Case {
        int from, to, direction;
    };
    // The thousands tell at which edge an outside place lies, the rest tells its cell: 1005 is
    // above 5, 2010 right of 10, 3098 below 98 and 4011 left of 11. Steps out of the board have
    // names too, so 10 to 2010 is RIGHT.
    for (const Case& c : {Case{5, 16, BOTTOM},
                          {16, 5, TOP},
                          {5, 6, RIGHT},
                          {5, 4, LEFT},
                          {5, 17, BOTTOM_RIGHT},
                          {17, 5, TOP_LEFT},
                          {5, 15, BOTTOM_LEFT},
                          {15, 5, TOP_RIGHT},
                          {5, 5, NONE},
                          {1005, 5, BOTTOM},
                          {2010, 10, LEFT},
                          {3098, 98, TOP},
                          {4011, 11, RIGHT},
                          {5, 1005, TOP},
                          {10, 2010, RIGHT}})
        EXPECT_EQ(GravityManager::GetMovingDirectionByIndex(c.from, c.to), c.direction) << c.from << " to " << c.to;
}

// The cells of a removal are emptied in the order in which the blocks above can follow.
TEST_F(Gravity, SortsWhatIsRemoved) {
    const Board board(Board::Full("1 2 3 4 5"));
    const auto sorted = [](std::vector<int> cells) {
        It().Sort(cells);
        return cells;
    };
    EXPECT_EQ(sorted({23, 12}), (std::vector{12, 23}));
    EXPECT_EQ(sorted({34, 12, 23}), (std::vector{12, 23, 34}));
    // Only the removed cell straight above counts: 25, 46 and 48 have none and come first, 36
    // waits for 25, and 47 for 36. That 36 lies diagonally above 46 and 48 doesn't hold them back.
    EXPECT_EQ(sorted({47, 25, 46, 36, 48}), (std::vector{25, 46, 48, 36, 47}));
    EXPECT_EQ(sorted({}), std::vector<int>());

    // Gravity that leads in a ring has no first cell, but an end.
    for (const auto& [cell, direction] : {std::pair(48, RIGHT), {49, BOTTOM}, {60, LEFT}, {59, TOP}})
        It().SetGravityAt(cell, direction);
    // The table is brought up to date with the ring 48, 49, 60, 59 before the sorting. The order
    // within a ring is left open, but no cell may be lost or doubled.
    It().UpdateTable();
    EXPECT_THAT(sorted({48, 49, 60, 59}), testing::UnorderedElementsAre(48, 49, 59, 60));
}

}  // namespace
