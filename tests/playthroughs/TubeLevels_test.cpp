#include "stage/tube/TubeRun.h"
#include "tools/WrittenStages.h"

// Each written level of the tube, played by the hints. A run has 25 moves to begin with, and boxes bring more: so a
// level takes about half of them.
class TubeLevel : public TubeRun, public testing::WithParamInterface<int> {
protected:
    static constexpr int MOST_MOVES = 40;
};

TEST_P(TubeLevel, IsShort) {
    Screen::Close();
    Json rows = Json::Array();
    for (const Json row : Json::Parse(WrittenStages::Runs()).Items())
        if (row["number"].AsInt() == GetParam()) rows.Add(row);
    ASSERT_EQ(rows.Count(), 1);
    EnterLevels(rows.WriteCompact(), MOST_MOVES, R"([{"id": 1, "item_id": 1, "rate": 1, "items": "1:1-1"}])");
    StartRun("tuto");
    EXPECT_TRUE(PlaysUntil([] { return Run().CurrentLevel() == 2; })) << Sight::Describe();
    const int moves = MOST_MOVES - Run().GetRemainTurn();
    EXPECT_GE(Likes(), 3) << "boxes";
    std::cout << "TUBE_" << GetParam() << " took " << moves << " moves and opened " << Likes() << " boxes\n";
}

INSTANTIATE_TEST_SUITE_P(On, TubeLevel, testing::Values(101, 102, 103, 104, 201, 202, 203, 204, 301, 302, 303, 304),
                         testing::PrintToStringParamName());
