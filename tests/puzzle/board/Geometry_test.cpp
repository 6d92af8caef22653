/*
 * Checks the arithmetic of the board: neighbours, blast shapes, distances, screen positions,
 * directions and the shapes of ways. Cells are numbered row by row, so on the usual 9 rows of 11
 * columns the cell below is 11 further on, and 49 is the one in the middle. The size is static
 * state that outlives a test, which is why the fixture sets it before and after. Most expectations
 * are literal cell numbers and follow from these 11 columns.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/Log.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/WayShapePainter.h"

namespace {

using Cells = std::vector<int>;

class Geometry : public testing::Test {
protected:
    // Rows come first, then columns. The destructor sets the same size again because a test may
    // shrink the board, and code that runs later would otherwise count with the wrong width.
    Geometry() { BoardSize::Set(9, 11); }
    ~Geometry() override { BoardSize::Set(9, 11); }
};

TEST_F(Geometry, StepsStayOnTheBoard) {
    struct Case {
        int from, direction, to;
    };
    // Directions go clockwise from 0 for up to 7 for up and left, so 3 from cell 0 is one row and
    // one column on, 0 + 11 + 1 = 12. The edges matter most: 10 + 1 and 11 - 1 are valid numbers
    // but lie in another row, so both have to give -1. So does 8, which is no direction.
    for (auto [from, direction, to] : std::vector<Case>{{0, 0, -1},
                                                        {0, 1, -1},
                                                        {0, 7, -1},
                                                        {0, 6, -1},
                                                        {0, 5, -1},
                                                        {0, 2, 1},
                                                        {0, 3, 12},
                                                        {10, 2, -1},
                                                        {11, 6, -1},
                                                        {88, 5, -1},
                                                        {98, 3, -1},
                                                        {87, 3, -1},
                                                        {87, 4, 98},
                                                        {49, 1, 39},
                                                        {49, 5, 59},
                                                        {49, 8, -1}})
        EXPECT_EQ(IndexUtil::GetIndexByDirection(from, direction), to) << from << " towards " << direction;

    // A plant outside the edge is numbered by its side and the cell it touches: 1000 above, 2000
    // to the right, 3000 below and 4000 to the left, plus the cell. Stepping down from 1005 leads
    // back to 5. Plants have no neighbours among themselves, as 1005 to the right shows, and none
    // lies diagonally from a corner.
    for (auto [from, direction, to] : std::vector<Case>{{0, 0, 1000},
                                                        {0, 6, 4000},
                                                        {10, 2, 2010},
                                                        {98, 4, 3098},
                                                        {5, 0, 1005},
                                                        {1005, 4, 5},
                                                        {1005, 2, -1},
                                                        {0, 1, -1}})
        EXPECT_EQ(IndexUtil::GetIndexByDirectionIncludingPlant(from, direction), to)
            << from << " towards " << direction;

    EXPECT_EQ(IndexUtil::GetPlantIndexByDirection(5, EDirection::END_POINT_BOTTOM), 1005);
    // A diagonal has no plant. The recorder takes in the error that this call logs, so that it can
    // be counted.
    Log::Recorder log;
    EXPECT_EQ(IndexUtil::GetPlantIndexByDirection(5, EDirection::TOP_RIGHT), -1);
    EXPECT_EQ(log.Count(ELog::ERROR), 1);
}

TEST_F(Geometry, BlastsCoverTheirShapes) {
    // Seen from the middle no shape is cut off by an edge, so these are full sizes. The smallest
    // is a square of 5 by 5 without its corners, 25 - 4 = 21.
    EXPECT_EQ(IndexUtil::GetCircleIndice(49, {}, {}, true).size(), 21u);
    EXPECT_EQ(IndexUtil::GetCircleBlockIndiceLv2(49, {}, {}, true).size(), 37u);
    EXPECT_EQ(IndexUtil::GetHyperCircleBlockIndice(49, {}, {}, true).size(), 45u);
    EXPECT_EQ(IndexUtil::GetSuperCircleBlockIndice(49, {}, {}, true).size(), 77u);
    // In the corner only a quarter is left. The order counts too: the lowest row comes first, and
    // each row goes from left to right.
    EXPECT_EQ(IndexUtil::GetCircleIndice(0, {}, {}, true), (Cells{22, 23, 11, 12, 13, 0, 1, 2}));
    // Cells of the third argument are left out, here 12 and 23, and without the last argument so
    // is the centre, 0.
    EXPECT_EQ(IndexUtil::GetCircleIndice(0, {}, {12, 23}), (Cells{22, 11, 13, 1, 2}));

    // The quick range check has to agree with the list for each cell of the board. A cell listed
    // twice would fail as well, since the count must be exactly 1.
    auto inCircle = IndexUtil::GetCircleIndice(30, {}, {}, true);
    for (int cell = 0; cell < BoardSize::cells; ++cell)
        EXPECT_EQ(IndexUtil::IsOnCircleRange(30, cell), std::count(inCircle.begin(), inCircle.end(), cell) == 1)
            << cell;

    EXPECT_EQ(IndexUtil::GetVerticalBlockIndice(5, -1, true).size(), 9u);
    // A row of 11 and a column of 9 share one cell, which is listed once: 11 + 9 - 1 = 19.
    EXPECT_EQ(IndexUtil::GetCrossAllIndice(0).size(), 19u);
    EXPECT_EQ(IndexUtil::GetCrossIndice(49, false, 1), (Cells{48, 50, 38, 60}));
    EXPECT_EQ(IndexUtil::GetAdjacentIndice(0), (Cells{1, 11, 12}));
    // With plants included they come before the cells: the one above, then the one to the left.
    EXPECT_EQ(IndexUtil::GetAdjacentIndice(0, true), (Cells{1000, 4000, 1, 11, 12}));
}

TEST_F(Geometry, DistancesAndPositions) {
    // Distance counts the cells in between, so touching cells are 0 apart, diagonal ones too: 61
    // is one row below 49 and one column to the right.
    EXPECT_EQ(IndexUtil::GetRectDistance(49, 61), 0);
    EXPECT_EQ(IndexUtil::GetRectDistance(49, 51), 1);
    EXPECT_EQ(IndexUtil::GetCrossDistance(49, 50), 0);
    EXPECT_EQ(IndexUtil::GetCrossDistance(49, 0), 4);
    // Angles grow counterclockwise from the right, and y grows upwards: the cell above is at 90
    // degrees, the one below at 270.
    EXPECT_NEAR(IndexUtil::GetAngleBetween(49, 38), 90, 1e-3);
    EXPECT_NEAR(IndexUtil::GetAngleBetween(49, 60), 270, 1e-3);

    EXPECT_EQ(Coordinate::ToBlockPosition(0), (Vector2{238, 584}));
    EXPECT_EQ(Coordinate::ToBlockPositionIncludingPlant(1000), (Vector2{238, 650}));
    EXPECT_EQ(Coordinate::ToIndex({GameConfig::LEFT_EDGE_POS_X - 0.5f, 300}), -1);
    // Cells are 66 units wide and high, so 32.9 from the middle is just inside the half of 33. A
    // point that close to the lower right corner must still belong to its own cell.
    for (int cell = 0; cell < BoardSize::cells; ++cell)
        EXPECT_EQ(Coordinate::ToIndex(Coordinate::ToBlockPosition(cell) + Vector2{32.9f, -32.9f}), cell);

    // Five rows of four columns: cell 3 now ends the first row, 19 is the last cell, and 20 is off
    // the board, which gives the position (-1, -1).
    BoardSize::Set(5, 4);
    EXPECT_EQ(IndexUtil::GetIndexByDirection(3, EDirection::RIGHT), -1);
    EXPECT_EQ(Coordinate::ToIndex(Coordinate::ToBlockPosition(19)), 19);
    EXPECT_EQ(Coordinate::ToBlockPosition(20), (Vector2{-1, -1}));
}

TEST_F(Geometry, Directions) {
    // The middle cell has all eight neighbours, so no step gives -1 and both conversions can be
    // checked there and back.
    for (int direction = 0; direction < 8; ++direction) {
        EXPECT_EQ(EDirectionUtil::DegreeToDirection(EDirectionUtil::DirectionToDegree(direction)), direction);
        EXPECT_EQ(EDirectionUtil::GetDirectionAToB(49, IndexUtil::GetIndexByDirection(49, direction)), direction);
    }
    EXPECT_EQ(EDirectionUtil::RotateDirection(EDirection::TOP, 90), EDirection::LEFT);
    EXPECT_EQ(EDirectionUtil::RotateDirection(EDirection::TOP_RIGHT, 720), EDirection::TOP_RIGHT);
    // The shorter way round counts: from 7 over 0 and 1 to 2 is three steps, not five. An end
    // point counts as its plain direction.
    EXPECT_EQ(EDirectionUtil::Diff(EDirection::TOP_LEFT, EDirection::END_POINT_RIGHT), 3);
    // The way goes up and then left, so the direction between the two legs is up and left. A way
    // that turns straight back has none.
    EXPECT_EQ(EDirectionUtil::GetCenterDirectionAToBToC(49, 38, 37), EDirection::TOP_LEFT);
    EXPECT_EQ(EDirectionUtil::GetCenterDirectionAToBToC(49, 50, 61), EDirection::BOTTOM_RIGHT);
    EXPECT_EQ(EDirectionUtil::GetCenterDirectionAToBToC(49, 50, 49), EDirection::NONE);
    EXPECT_TRUE(EDirectionUtil::IsMatchEndPoint(EDirection::TOP, EDirection::END_POINT_LEFT, true));
    EXPECT_FALSE(EDirectionUtil::IsMatchEndPoint(EDirection::TOP, EDirection::END_POINT_BOTTOM, true));
    EXPECT_EQ(EDirectionUtil::GetNewCharacterDirection(ECharacterDirection::TOP_LEFT, ECharacterDirection::RIGHT),
              ECharacterDirection::TOP_RIGHT);
}

TEST_F(Geometry, PaintableFloors) {
    // The sign alone doesn't decide: -2 can be painted, while -1 and 0 can't.
    for (int type : {27, 37, 11, 51, 60, 101, 201, -2})
        EXPECT_TRUE(EBoardTileTypeUtil::IsPaintDrawableType(type)) << type;
    for (int type : {-1, 0, 21, 36, 46, 69, 114}) EXPECT_FALSE(EBoardTileTypeUtil::IsPaintDrawableType(type)) << type;
}

TEST_F(Geometry, WaysFitTogether) {
    // Three by three cells around 24. With all eight neighbours in the way, 24 is a middle piece
    // and needs no corner.
    const Cells square = {12, 13, 14, 23, 24, 25, 34, 35, 36};
    EXPECT_EQ(WayShapePainter::DrawStaticWay(24, square, 51).type, EBoardTileType::WAY_DELTA_MIDDLE);
    EXPECT_FALSE(WayShapePainter::DrawStaticWay(24, square, 51).leftTop);
    // The way runs right to 13 and down to 23, but 24 between them is not part of it. That gap is
    // what sets the corner at the lower right.
    auto bend = WayShapePainter::DrawStaticWay(12, {12, 13, 23}, 31);
    EXPECT_EQ(bend.type, EBoardTileType::GULLY_CURVE);
    EXPECT_EQ(bend.rotation, 90);
    EXPECT_TRUE(bend.rightBottom);
    EXPECT_EQ(WayShapePainter::DrawStaticWay(12, square, 1).type, -1);

    // A flowing way is given in the order of its flow, and the first argument is a place in that
    // list, not a cell. Closed, 12 comes after 23 and before 13, so it is a curve; open, it is
    // merely an end.
    const Cells ring = {12, 13, 24, 23};
    EXPECT_EQ(WayShapePainter::DrawFlowingWay(0, ring, 21, true).type, EBoardTileType::WATER_CURVE);
    EXPECT_EQ(WayShapePainter::DrawFlowingWay(0, ring, 21, false).type, EBoardTileType::WATER_START_END);
    EXPECT_EQ(WayShapePainter::DrawFlowingWay(1, {12, 13, 14}, 21, false).rotation, 0);
}

}  // namespace
