/*
 * Hits candies in a single row and checks how many levels they lose and how a break spreads to the
 * cells beside them.
 */
#include "Board.h"
#include "puzzle/obstacles/ObstacleStage.h"

namespace {

using namespace EBlockType;

class Candy : public ObstacleStage {
protected:
    // Cells 46 to 52.
    static StageData Row(std::string_view row) {
        return Board::Row("goal candy 9\nc candy\nC candy 2\nw crate 2\n", row);
    }
};

TEST_F(Candy, LosesOneLevelToHitsInQuickSuccession) {
    const Board board(Row("1 2 3 C 1 2 3"));
    Hit(49);
    Wait(0.2);
    Hit(49);
    Wait(1);
    EXPECT_EQ(Board::TypeAt(49), CANDY_LV_1);
    EXPECT_TRUE(Board::At(48) && IsAtRest());
}

TEST_F(Candy, BreaksIntoItsNeighboursOneAfterTheOther) {
    const Board board(Row("1 w c c C 2 3"));
    Hit(48);
    EXPECT_FALSE(Board::At(49)->IsRemoving());
    Wait(2);
    std::vector<int> types;
    for (int cell = 46; cell <= 52; ++cell) types.push_back(Board::TypeAt(cell));
    // 48 breaks 49, which then breaks into 50. The candy there has two levels, so it drops to one
    // and ends the chain, and 51 keeps its block. The crate on 47 loses one level too.
    EXPECT_EQ(types, (std::vector<int>{1, WOOD_LV_1, -1, -1, CANDY_LV_1, 2, 3}));
    EXPECT_EQ(MissionManager::it().GetCollectItemCount(CANDY_LV_1), 2);
}

TEST_F(Candy, BearsRoughPlay) {
    PlayRoughly(Written(27));
    EXPECT_TRUE(seenBlocks.contains(CANDY_LV_1) && seenBlocks.contains(CANDY_LV_2));
}

}  // namespace
