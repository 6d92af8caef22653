#include "stage/events/InGameSupportBlockTargeter.h"

#include <algorithm>

#include "Board.h"
#include "Headless.h"

class SupportBlockTargets : public Headless {};

TEST_F(SupportBlockTargets, ArePlainBlocksFirstAndNeverWhatTheStageNeeds) {
    const Board board(Board::WithoutPlants(R"(
        colours 1 2 3
        W crate 2
        P pretzel
        F apple
        B bomb
        cleaner 1.5
            forbidden F
        board
            2 3 7 2 W P F B)"));
    const auto typesOf = [](int count) {
        std::vector<int> types;
        for (const int cell : InGameSupportBlockTargeter().Find(count)) types.push_back(Board::TypeAt(cell));
        std::ranges::sort(types);
        return types;
    };
    const int star = EBlockType::NORMAL_2, pear = EBlockType::NORMAL_3, flower = EBlockType::NORMAL_7;
    for (int draw = 0; draw < 10; ++draw) EXPECT_EQ(typesOf(3), (std::vector{star, star, pear}));
    EXPECT_EQ(typesOf(99), (std::vector{star, star, pear, flower}));
    EXPECT_TRUE(typesOf(0).empty());
}
