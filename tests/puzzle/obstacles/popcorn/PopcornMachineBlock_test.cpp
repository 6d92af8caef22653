#include "Board.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/obstacles/ObstacleStage.h"

namespace {

using namespace EBlockType;

class Popcorn : public ObstacleStage {
protected:
    static int Pieces() { return LayerManager::it().BlockLayer()->GetBlockCountByType(POPCORN, false); }
};

TEST_F(Popcorn, ComesInOneBatchWithTheThirdHit) {
    const struct {
        const char *count, *row;
        int pieces;
    } cases[] = {
        {"5", "1 2 1 P 2 1 s", 5}, {"0", "1 2 1 P 2 1 s", 3}, {"3", "1 w w P w 1 s", 2}, {"3", "w w w P w w s", 0}};
    for (const auto& [count, row, pieces] : cases) {
        SCOPED_TRACE(testing::Message() << count << " in " << row);
        const Board board(Board::WithoutPlants(
            std::string("colours 1 2 3\ngoal apple 9\nw crate\ns bomb\nP popcorn\n  popcorn_count ") + count +
            "\nboard\n  " + row));
        Hit(49);
        Hit(49);
        Wait(2);
        EXPECT_EQ(Pieces(), 0);

        for (int hit = 0; hit < 4; ++hit) Hit(49);  // those during the batch are lost
        Wait(0.6);
        EXPECT_EQ(BlockSlidingManager::it().IsAllStopped(), pieces > 0);
        Wait(2);
        EXPECT_EQ(Pieces(), pieces);
        EXPECT_FALSE(BlockSlidingManager::it().IsAllStopped());
        EXPECT_EQ(MissionManager::it().GetRemainItemCount(NORMAL_1), 9) << "what it replaces isn't collected";
    }
}

TEST_F(Popcorn, IsGoneWithARestartInMidFlight) {
    Begin(Written(31));
    for (const int cell : {69, 73, 73, 49, 49, 49}) Hit(cell);
    Wait(0.7);
    Picture("popcorn");
    EXPECT_TRUE(BlockSlidingManager::it().IsAllStopped());
    Restart();
    EXPECT_TRUE(ComesToRest());
    EXPECT_EQ(Pieces(), 2);
}

TEST_F(Popcorn, BearsRoughPlay) { PlayRoughly(Written(31)); }
TEST_F(Popcorn, BearsRoughPlayBesideToasters) { PlayRoughly(Written(34)); }

}  // namespace
