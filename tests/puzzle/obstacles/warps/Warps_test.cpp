#include "Board.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/obstacles/InGameFacilityController.h"
#include "puzzle/obstacles/ObstacleStage.h"
#include "puzzle/obstacles/warps/WarpController.h"

class WarpStages : public ObstacleStage {
protected:
    static InGameFacilityController& Facility() { return *InGameController::Instance().Facility(); }

    static void ExpectFullBoard() {
        for (int cell = 0; cell < BoardSize::cells; ++cell) {
            if (StageDataManager::it().stageData.GetBoardDataAt(cell) != 1) continue;
            ASSERT_TRUE(Board::At(cell)) << "cell " << cell;
            EXPECT_EQ(Vector2(Board::At(cell)->transform->LocalScale()), Vector2(1, 1)) << "cell " << cell;
        }
    }
    // A block on its way into the cell, whose picture fills it, is as large as there is room.
    static void ExpectToFitInto(int cradle) {
        const Ref<Block> block = BlockSlidingManager::it().GetBlockMovingTo(cradle);
        if (!block) return;
        const Vector2 way = Coordinate::ToBlockPosition(cradle) - Vector2(block->transform->LocalPosition());
        const float room = std::max(0.0f, GameConfig::BLOCK_HALF_HEIGHT - way.Length());
        EXPECT_NEAR(GameConfig::BLOCK_HALF_HEIGHT * block->transform->LocalScale().x, room, 0.01) << way.Length();
    }
};

TEST_F(WarpStages, BlocksKeepTheirOrderOnTheWayThrough) {
    struct Case {
        const char* what;
        const char* stage;
        int entrance, cradle, onwards;  // the last is the step from the cradle to the next cell
    };
    const char* const AT_THE_RIM = R"(
board
    o . . a o . . . . . .
    o . . o o . . . . . .
    o . . o o . . . . . .
    o . . o o . . . . . .
    o . . o o . . . . . .
    o . . o o . . . . . .
    o . . o o . . . . . .
    o . . o o . . . . . .
    A . . o o . . . . . .)";
    const char* const ROUND_A_CORNER = R"(
board
    o o . . . . . . . . .
    o o . . . . . . . . .
    o o . . . . . . . . .
    o A . . . . . . . . .
    o . . . . . . . . . .
    o . . . . . . . . . .
    o . . . a o o o . . .
    o . . . . . . . . . .
    o . . . . . . . . . .
gravity
    v v v v v v v v v v v
    v v v v v v v v v v v
    v v v v v v v v v v v
    v v v v v v v v v v v
    v v v v v v v v v v v
    v v v v v v v v v v v
    v v v v > > > > v v v
    v v v v v v v v v v v
    v v v v v v v v v v v)";
    for (const Case& c : {Case{"off the board and onto it", AT_THE_RIM, 88, 3, 11},
                          {"between holes, round a corner", ROUND_A_CORNER, 34, 70, 1}}) {
        SCOPED_TRACE(c.what);
        Begin(std::string("colours 1 2 3 4 5\ngoal apple 5\nwarp A a") + c.stage);
        EXPECT_TRUE(Facility().IsWarpCradleIndex(c.cradle));
        EXPECT_FALSE(Facility().IsWarpCradleIndex(c.cradle + c.onwards));
        EXPECT_EQ(Facility().GetSrcWarpIndexByDstCradleIndex(c.cradle), c.entrance);
        EXPECT_FALSE(Facility().CheckWarpToSlide(c.entrance, EDirection4::BOTTOM)) << "the exit is taken";

        // Colours that the stage doesn't have.
        Board::Put(c.entrance, EBlockType::NORMAL_6);
        Board::Put(c.entrance - 11, EBlockType::NORMAL_7);
        Board::Put(c.cradle + 3 * c.onwards, EBlockType::SPECIAL_RAINBOW);  // so that nothing is shuffled
        everyFrame = [&c] { ExpectToFitInto(c.cradle); };
        Hit(c.cradle);
        Hit(c.cradle + c.onwards);
        ASSERT_TRUE(ComesToRest());
        EXPECT_EQ(Board::TypeAt(c.cradle + c.onwards), EBlockType::NORMAL_6);
        EXPECT_EQ(Board::TypeAt(c.cradle), EBlockType::NORMAL_7);
        ExpectFullBoard();

        Board::Put(c.entrance, EBlockType::SPECIAL_DOUBLE_BOMB_LV_2);
        Hit(c.entrance);
        Hit(c.cradle);
        EXPECT_TRUE(WaitUntil([&c] {
            ExpectToFitInto(c.cradle);
            return Board::TypeAt(c.cradle) == EBlockType::SPECIAL_DOUBLE_BOMB_LV_1;
        })) << "it ticks on";
    }
}

// Their blocks would never come to rest.
TEST_F(WarpStages, ThatLeadBackToTheirEntranceAreRefused) {
    struct Case {
        const char* board;
        bool isRefused;
    };
    for (const Case& c : {Case{"warp A a\nboard\n  a\n  o\n  A", true},
                          {"warp A a\nboard\n  a .\n  o o\n  . A", true},
                          {"warp A a\nwarp B b\nboard\n  a . b\n  o . o\n  B . A", true},
                          {"warp A a\nboard\n  a . o\n  o . o\n  o . A", false},
                          {"warp A a\nboard\n  a\n  o\n  A\nsticks\n  .\n  _\n  .", false},
                          {"warp A a >\nboard\n  a\n  o\n  A", false}}) {  // no block leaves the cell over that edge
        SCOPED_TRACE(c.board);
        EXPECT_EQ(!StageText::Read("colours 1 2 3\n" + std::string(c.board)), c.isRefused);
        if (c.isRefused) ExpectLog(ELog::ERROR, "feeds itself");
    }
}

// An upper room whose blocks are warped into a lower one. A gully at its far end makes more room in the rain.
constexpr const char* TWO_ROOMS = R"(turns    25
colours  star pear drop gem toffee
goal     star 34
goal     toffee 34

warp   A a
gully  g
rain   20 7

board
    . . o o o o o o o . .
    . . o o o o o o o . .
    . . o o o o o o o . .
    . . o A A o A A o . .
    . . . . . . . . . . .
    . a o o o o o o o g .
    . a o o o o o o g g .
    . a o o o o o o g g .
    . a o o o o o o o g .

gravity
    v v v v v v v v v v v
    v v v v v v v v v v v
    v v v v v v v v v v v
    v v v v v v v v v v v
    v v v v v v v v v v v
    > > > > > > > > > > >
    > > > > > > > > > > >
    > > > > > > > > > > >
    > > > > > > > > > > >

waterway
    . . . . . . . . . . .
    . . > > > > > > > . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .)";

TEST_F(WarpStages, FillTheirPartOfTheBoard) {
    for (const auto& [stage, text] : {std::pair(19, Written(19)), {24, std::string(TWO_ROOMS)}}) {
        SCOPED_TRACE(stage);
        Begin(text);
        Picture("warps" + std::to_string(stage));
        for (int move = 0; move < 6; ++move) {
            Throw(EBlockType::SPECIAL_MATCH_LT);
            Frames(45);
            Picture("warps" + std::to_string(stage) + "_passing" + std::to_string(move));
            ASSERT_TRUE(ComesToRest());
            ExpectFullBoard();
        }
    }
}

TEST_F(WarpStages, BearRoughPlay) { PlayRoughly(Written(19)); }

class ChainedWarps : public WarpStages, public testing::WithParamInterface<int> {};

TEST_P(ChainedWarps, WorkInTheMiddleOfTheBoardAndOneAfterAnother) {
    constexpr const char* STAGE = R"(
colours 1 2 3 4 5
goal apple 5
warp A a
warp B C
warp C b
warp D d
warp E e
warp F f
board
    o o o o o o o o o
    o o o o o o o o o
    o A A o o o o o o
    o o o o o o a a o
    o E o o o o o o o
    o f o o o o o B o
    o o o o C o e o F
    D o b o o o o o o
    d o o o o o o o o)";
    PlayRoughly(STAGE, GetParam());
}

INSTANTIATE_TEST_SUITE_P(Seed, ChainedWarps, testing::Values(1, 2, 3), testing::PrintToStringParamName());
