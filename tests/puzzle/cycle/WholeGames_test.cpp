/*
 * Lets an automatic player play on full boards and looks at every cell after each move. One test
 * asks whether the board is sound whenever it rests, the other whether a game repeats itself.
 * Random is seeded before the Board is built, so that the first filling follows the seed too.
 */
#include "AutomaticPlayer.h"
#include "Headless.h"
#include "engine/Random.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/Coordinate.h"

class WholeGames : public Headless {
protected:
    static std::string FullBoard(const std::string& colours) {
        std::string stage = "colours " + colours + "\nboard\n";
        for (int row = 0; row < BoardSize::rows; ++row) stage += "    o o o o o o o o o o o\n";
        return stage;
    }
};

// Whatever a move sets off: in the end all cells have their block, and no match is left.
TEST_F(WholeGames, ComeToRestAfterEveryMove) {
    for (int seed = 1; seed <= 4; ++seed) {
        Random::Seed(std::uint64_t(seed));
        Board board(FullBoard("1 2 3 4 5"));
        for (int turn = 1; turn <= 30 && AutomaticPlayer::Move(); ++turn) {
            SCOPED_TRACE("seed " + std::to_string(seed) + ", turn " + std::to_string(turn));
            ASSERT_FALSE(BlockStableJudgeManager::it().StableJudgeRequired());
            // With -1 for both there is no swapped pair, and matches anywhere count.
            ASSERT_TRUE(BlockBoardManager::it().GetMatchedBlockInfos(-1, -1).empty());
            for (int cell = 0; cell < BoardSize::cells; ++cell) {
                const Ref<Block> block = Board::At(cell);
                ASSERT_TRUE(block) << cell;
                // The block's own index has to agree with the cell in which the layer holds it.
                ASSERT_EQ(block->Index(), cell);
                ASSERT_EQ(Vector2(block->transform->LocalPosition()), Coordinate::ToBlockPosition(cell)) << cell;
            }
        }
    }
}

TEST_F(WholeGames, AreTheSameForTheSameSeed) {
    std::vector<std::vector<int>> games;
    for (int i = 0; i < 2; ++i) {
        Random::Seed(9);
        Board board(FullBoard("1 2 3 4"));
        // The reference is used in this round only, since the next emplace_back may move the inner
        // vectors.
        std::vector<int>& game = games.emplace_back();
        for (int turn = 0; turn < 15; ++turn) {
            // Move fills a new entry through the pointer before the push_backs below can move the
            // contents of game.
            AutomaticPlayer::Move(&game.emplace_back());
            for (int cell = 0; cell < BoardSize::cells; ++cell) game.push_back(Board::TypeAt(cell));
        }
    }
    EXPECT_EQ(games[0], games[1]);
}
