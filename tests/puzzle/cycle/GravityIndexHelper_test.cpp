/*
 * Asks for the neighbours of a cell by directions relative to its gravity and compares the answers
 * with a table of cells, on a board eleven wide where one row down is +11.
 */
#include "puzzle/cycle/GravityIndexHelper.h"

#include <gtest/gtest.h>

#include "puzzle/board/EDirection.h"

// The cells around 49, the middle of the board, as each gravity sees them; and what lies off the board.
TEST(GravityIndexHelper, TurnsWithTheGravity) {
    struct Case {
        int cell, gravity;
        int right, rightAhead, ahead, leftAhead, left;
    };
    // Gravity RIGHT turns all directions with it: ahead of 49 is 50, its relative right is 38
    // above and its relative left 60 below. -1 stands for a neighbour off the board, and for a
    // gravity other than the four straight ones.
    const Case cases[] = {
        {49, EDirection::BOTTOM, 50, 61, 60, 59, 48},   {49, EDirection::TOP, 48, 37, 38, 39, 50},
        {49, EDirection::RIGHT, 38, 39, 50, 61, 60},    {49, EDirection::LEFT, 60, 59, 48, 37, 38},
        {10, EDirection::BOTTOM, -1, -1, 21, 20, 9},    {98, EDirection::BOTTOM, -1, -1, -1, -1, 97},
        {0, EDirection::TOP, -1, -1, -1, -1, 1},        {49, EDirection::BOTTOM_LEFT, -1, -1, -1, -1, -1},
        {49, EDirection::END_POINT_BOTTOM, -1, -1, -1, -1, -1},
    };
    for (const Case& c : cases) {
        const auto next = [&c](int relative) { return GravityIndexHelper::GetNextIndex(c.cell, c.gravity, relative); };
        SCOPED_TRACE(testing::Message() << "cell " << c.cell << ", gravity " << c.gravity);
        EXPECT_EQ(next(EDirection::RIGHT), c.right);
        EXPECT_EQ(next(EDirection::BOTTOM_RIGHT), c.rightAhead);
        EXPECT_EQ(next(EDirection::BOTTOM), c.ahead);
        EXPECT_EQ(next(EDirection::BOTTOM_LEFT), c.leftAhead);
        EXPECT_EQ(next(EDirection::LEFT), c.left);
        // Behind the cell there is no next one, whatever the gravity.
        EXPECT_EQ(next(EDirection::TOP), -1);
    }
}
