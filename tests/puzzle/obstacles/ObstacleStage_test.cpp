#include "puzzle/obstacles/ObstacleStage.h"

#include <gmock/gmock.h>
#include <gtest/gtest-spi.h>

#include "Board.h"

namespace {

using ObstacleStages = ObstacleStage;

// Otherwise a test of an obstacle is red for a reason that it doesn't show.
TEST_F(ObstacleStages, SayWhatIsWrongWithTheStageOfATest) {
    const Board board(Board::Row("j jelly 2\n", "1 2 3 j 1 2 3"));
    Hit(49);
    BlockStableJudgeManager::it().Look();
    Wait(5);
    EXPECT_FATAL_FAILURE(Hit(49), "without a move");

    const auto read = [] { Board::Read("colours 1 2\nsoup 3\nboard\n  1 2 1"); };
    EXPECT_THAT(read, testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr("line 2 begins with an unknown")));
}

}  // namespace
