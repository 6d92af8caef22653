#include <algorithm>

#include "Board.h"
#include "Headless.h"
#include "engine/values/Random.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/cycle/BlockBoardManager.h"

class Boards : public Headless {
protected:
    static const std::vector<int>& Map() { return BlockBoardManager::it().InitialBlockMap(); }
    static bool HasMatch() { return MatchFinder().HasMatchedBlockWithTypes(Map()); }
    static bool HasMove() { return HintFinder().FindHintBlocks(Map()); }
};

TEST_F(Boards, BeginWithAMoveAndNoMatch) {
    for (const std::string colours : {"1 2 3", "1 2 3 4 5", "1 2 3 4 5 6 7"})
        for (int seed = 1; seed <= 10; ++seed) {
            SCOPED_TRACE(colours + ", seed " + std::to_string(seed));
            Random::Seed(std::uint64_t(seed));
            Board board(Board::Full(colours));
            EXPECT_FALSE(HasMatch());
            EXPECT_TRUE(HasMove());
            for (int cell = 0; cell < BoardSize::cells; ++cell) ASSERT_EQ(Board::TypeAt(cell), Map()[size_t(cell)]);
        }
}

TEST_F(Boards, AreTheSameForTheSameSeed) {
    std::vector<int> first;
    for (int i = 0; i < 2; ++i) {
        Random::Seed(7);
        Board board(Board::Full("1 2 3 4"));
        if (i == 0) first = Map();
        else EXPECT_EQ(Map(), first);
    }
}

// When no move comes about by chance there are two more ways to make one, and at last a board without a match has to
// do.
TEST_F(Boards, AreMadeWhateverTheStageAsksFor) {
    struct Case {
        std::vector<int> colours;  // no stage file has only one, but blenders can leave no more for a cell
        std::string row;
        std::vector<int> failedSteps;
        int lastStep;
        std::vector<int> result;  // empty for anything without a match
    };
    const Case cases[] = {
        {{1}, "o o o o", {1, 2, 3}, 4, {}},
        {{1, 2, 3, 4, 5, 6, 7}, "o o", {1, 3}, 4, {}},
        {{2}, "1 o", {1, 3}, 4, {1, EBlockType::SPECIAL_CROSS}},
        {{1, 2}, "1 2", {1, 3}, 5, {1, 2}},
        {{1, 2, 3, 4, 5, 6, 7}, "1 1 1", {1, 3}, 5, {EBlockType::SPECIAL_CROSS, 1, 1}},
    };
    for (const Case& stage : cases) {
        SCOPED_TRACE(stage.row);
        StageData data = Board::Read("colours 1 2\nboard\n    " + stage.row + "\n");
        data.ClearPossibleBlockType();
        for (const int colour : stage.colours) data.AddPossibleBlockType(colour);
        Board board(data);
        for (const int step : stage.failedSteps)
            ExpectLog(ELog::LOG, "Fail to init block board - step : " + std::to_string(step));
        ExpectLog(ELog::LOG, "try to init block board - step : " + std::to_string(stage.lastStep));
        EXPECT_FALSE(HasMatch());
        const auto first = std::ranges::find_if(Map(), [](int type) { return type >= 0; });
        EXPECT_TRUE(std::ranges::equal(stage.result, std::vector<int>(first, first + long(stage.result.size()))));
    }
}

// A blender takes one colour from the cells around it, and doesn't find it there at the start.
TEST_F(Boards, KeepColoursAwayFromTheirBlender) {
    static constexpr int BLENDER = 49;
    Board board(Board::Full("1 2 3 4"));
    StageDataManager::it().stageData.SetBlockDataAt(BLENDER, EBlockType::BLENDER_1);
    BlockBoardManager::it().Init();
    EXPECT_EQ(Map()[BLENDER], EBlockType::BLENDER_1);
    for (const int cell : IndexUtil::GetAdjacentIndice(BLENDER))
        EXPECT_NE(Map()[size_t(cell)], EBlockType::NORMAL_1) << cell;
}
