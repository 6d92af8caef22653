/*
 * Plays seeded games on open, narrow and random boards and makes sure that every move comes to an
 * end. Where each cell can be reached, the board must be full again afterwards; on random boards
 * an empty cell has to be explained by what feeds it. Play seeds, builds a board, moves and writes
 * down a story, which serves both as a measure of how far the game got and for comparing two
 * games. Flows that meet head on get a test of their own.
 */
#include "Headless.h"
#include "Player.h"
#include "engine/values/Random.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/cycle/GravityManager.h"
#include "puzzle/obstacles/EObstacleType.h"
#include "puzzle/obstacles/ObstacleLayer.h"

namespace {

class WholeStage : public Headless {
protected:
    static constexpr const char* OPEN = R"(
        colours 1 2 3 4 5
        board
            o o o o o o o o o o o
            o o o o o o o o o o o
            o o o o o o o o o o o
            o o o o o o o o o o o
            o o o o o o o o o o o
            o o o o o o o o o o o
            o o o o o o o o o o o
            o o o o o o o o o o o
            o o o o o o o o o o o)";
    static constexpr const char* NARROW = R"(
        colours 1 2 3 4
        board
            o o o . o o o
            o o o . o o o
            o o o o o o o
            . o o o o o .
            o o . o . o o
            o o o o o o o
            o . o o o . o)";

    // Every cell has its block, at rest in the cell's centre, and no match was overlooked.
    static void ExpectFullBoard() {
        EXPECT_TRUE(BlockBoardManager::it().GetMatchedBlockInfos(-1, -1).empty());
        const StageData& stage = StageDataManager::it().stageData;
        for (int cell = 0; cell < BoardSize::cells; ++cell) {
            const Ref<Block> block = Board::At(cell);
            // A gap must be empty just as a cell must have its block. A failed ASSERT leaves this
            // function alone, which is why Play asks HasFailure after calling it.
            ASSERT_EQ(bool(block), stage.GetBoardDataAt(cell) != 0) << cell;
            if (!block) continue;
            EXPECT_EQ(block->Index(), cell);
            EXPECT_TRUE(block->IsStable()) << cell;
            EXPECT_EQ(Vector2(block->transform->LocalPosition()), Coordinate::ToBlockPosition(cell)) << cell;
        }
    }

    static std::vector<int> Play(const char* stage, int seed, int moves) {
        // Seeded first, so that the filling of the board follows the seed as well.
        Random::Seed(std::uint64_t(seed));
        const Board board(stage);
        std::vector<int> story;  // the board after each move, and how long that took
        for (int i = 0; i < moves; ++i) {
            const int frames = Player::Move(i % 3 == 2);
            EXPECT_GE(frames, 0) << "move " << i << " of game " << seed << " doesn't end";
            // A negative number has failed just above. 0 ends the game without a failure.
            if (frames <= 0) break;
            ExpectFullBoard();
            story.push_back(frames);
            for (int cell = 0; cell < BoardSize::cells; ++cell) story.push_back(Board::TypeAt(cell));
            if (HasFailure()) break;
        }
        return story;
    }
};

TEST_F(WholeStage, EachMoveEndsWithAFullBoard) {
    // A move adds 100 numbers to the story, its frames and 99 types, so more than 500 means at
    // least six moves.
    for (int seed = 1; seed <= 3 && !HasFailure(); ++seed)
        for (const char* stage : {OPEN, NARROW}) EXPECT_GT(Play(stage, seed, 30).size(), 500u);
}

// Blocks fall down, up and around corners, past gaps and sticks. Each game comes to rest, and only cells that nothing
// can reach stay empty.
TEST_F(WholeStage, BlocksFindTheirWayOnAnyBoard) {
    for (int seed = 1; seed <= 12; ++seed) {
        SCOPED_TRACE(testing::Message() << "game " << seed);
        Random::Seed(std::uint64_t(seed));
        std::string board, gravity;
        for (int cell = 0; cell < 99; ++cell) {
            const int row = cell / 11, column = cell % 11;
            // Odd games flow down in the five left columns and up in the other six. Even games
            // flow right in the upper four rows and down in the rest.
            const char* flow = seed % 2 ? (column < 5 ? " v" : " ^") : (row < 4 ? " >" : " v");
            board += Random::Int(0, 12) == 0 ? " ." : " o";
            gravity += flow;
            // Both texts break after every eleventh cell, so that a gravity stands at the same
            // place as its cell.
            if (column == 10) board += "\n   ", gravity += "\n   ";
        }
        StageData stage = Board::Read("colours 1 2 3 4\nboard\n   " + board + "\ngravity\n   " + gravity);
        for (int i = 0; i < 6; ++i) {
            const int cell = Random::Int(0, 98);
            stage.obstacleData.AddStickData({cell, cell + 1, EObstacleType::DEFAULT_STICK});
        }

        const Board game(stage);
        // 0 passes here, so a game in which no further move is made isn't a failure.
        for (int i = 0; i < 12; ++i) ASSERT_GE(Player::Move(i % 3 == 0), 0);
        for (int cell = 0; cell < 99; ++cell) {
            // Gaps are empty by design, and filled cells need no explanation.
            if (stage.GetBoardDataAt(cell) == 0 || Board::At(cell)) continue;
            for (const int source : GravityManager::it().GetAdjacentSlidableIndice(cell)) {
                if (LayerManager::it().ObstacleLayer()->HasStickBetween(source, cell)) continue;
                // An empty cell is in order if whatever could feed it is empty too. A source
                // outside the board would have sent blocks in, so it counts as a failure; IsCell
                // comes first so that At is asked about cells alone.
                EXPECT_TRUE(IndexUtil::IsCell(source) && !Board::At(source)) << cell << " is open to " << source;
            }
        }
    }
}

// No block comes past the crates, so the last one would fall to and fro for ever.
TEST_F(WholeStage, FlowsThatMeetHeadOnComeToRest) {
    // In both boards 1 and 2 flow towards each other between two crates, once along a row and once
    // along a column. When one is taken, the other can go straight on into the free cell, whose
    // gravity points back to where it came from.
    for (const char* flows :
         {"board\n a 1 2 a B\ngravity\n > > < < v", "board\n a B\n 1 .\n 2 .\n a .\ngravity\n v v\n v v\n ^ v\n ^ v"})
        for (const int taken : {EBlockType::NORMAL_1, EBlockType::NORMAL_2}) {
            SCOPED_TRACE(testing::Message() << flows << "\nwithout " << taken);
            const Board board(std::string("colours 1 2 3\na crate\nB bomb\n") + flows);
            BlockRemovalManager::it().RemoveAt(Board::CellsWith(taken).at(0), EBlockRemovalType::REMOVE_ONLY_AT);
            EXPECT_GE(Player::Rest(), 0);
        }
}

// The stories hold the frames of each move, so the timing has to repeat as well. Each Play seeds
// anew and builds its own board, so it doesn't matter which of the two calls runs first.
TEST_F(WholeStage, TheSameSeedGivesTheSameGame) { EXPECT_EQ(Play(OPEN, 7, 10), Play(OPEN, 7, 10)); }

}  // namespace
