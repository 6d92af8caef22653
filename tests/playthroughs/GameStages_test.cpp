#include <algorithm>
#include <iostream>
#include <optional>

#include "Headless.h"
#include "Player.h"
#include "engine/files/Files.h"
#include "engine/values/Random.h"

// The stages of the game itself, played by their hints.
class GameStages : public Headless, public testing::WithParamInterface<int> {
protected:
    static constexpr int SEEDS = 20;
    static constexpr size_t FEWEST_WINS = 4;
    static constexpr size_t HARD_BELOW = 8, EASY_FROM = 11;  // wins
    static constexpr int ALWAYS_WON = 3;                     // the first ones, where nobody may fail

    static std::string Text(int number) {
        return Files::ReadContent("stages/STAGE_" + std::to_string(number) + ".stage").value_or("");
    }

    static bool IsWon() {
        const auto& goals = StageDataManager::it().stageData.missionData.MissionTypes();
        return std::ranges::all_of(goals, [](int goal) {
            if (goal != EBlockType::JELLY_LV_1) return MissionManager::it().CheckItemAllCollected(goal);
            return LayerManager::it().BlockLayer()->GetCurrentBlockCount({goal, EBlockType::JELLY_LV_2}) == 0;
        });
    }

    // How many moves it took to win; none when they ran out.
    static std::optional<int> Play(const StageData& stage, int seed) {
        Random::Seed(std::uint64_t(seed));
        const Board board(stage);
        for (int move = 1; move <= stage.turnCount; ++move) {
            if (Player::Move() <= 0) {
                ADD_FAILURE() << "no move, or one that never ends: seed " << seed << ", move " << move;
                break;
            }
            if (IsWon()) return move;
        }
        return std::nullopt;
    }

    static bool IsEasy(const StageData& stage) {
        size_t wins = 0;
        for (int seed = 1; seed <= SEEDS && wins < EASY_FROM; ++seed) wins += Play(stage, seed).has_value();
        return wins == EASY_FROM;
    }
};

// Run it for one stage to see the figures by which goals and turns are tuned: --gtest_filter='*AreWonAndLost/13'
TEST_P(GameStages, AreWonAndLost) {
    const int number = GetParam();
    const auto stage = StageText::Read(Text(number));
    ASSERT_TRUE(stage);
    EXPECT_EQ(stage->stageName, "STAGE_" + std::to_string(number));
    EXPECT_LE(stage->missionData.MissionTypes().size(), 3u) << "the panel has no room for more goals";

    std::vector<int> moves;
    for (int seed = 1; seed <= SEEDS; ++seed)
        if (const auto won = Play(*stage, seed)) moves.push_back(*won);

    std::cout << stage->stageName << " won " << moves.size() << " of " << SEEDS << " in " << stage->turnCount
              << " moves:";
    std::ranges::sort(moves);
    for (const int count : moves) std::cout << " " << count;
    std::cout << std::endl;

    EXPECT_GE(moves.size(), FEWEST_WINS);
    if (number <= ALWAYS_WON) EXPECT_EQ(moves.size(), SEEDS);
    else EXPECT_LT(moves.size(), SEEDS) << "it can't be lost";

    if (moves.size() >= HARD_BELOW || Text(number + 1).empty()) return;
    const auto next = StageText::Read(Text(number + 1));
    ASSERT_TRUE(next);
    EXPECT_TRUE(IsEasy(*next)) << "an easy stage has to follow a hard one";
}

static std::vector<int> WrittenStageNumbers() {
    std::vector<int> numbers;
    for (const std::string& file : Files::ListContent("stages"))
        if (file.ends_with(".stage")) numbers.push_back(std::stoi(file.substr(file.rfind('_') + 1)));
    std::ranges::sort(numbers);
    return numbers;
}

INSTANTIATE_TEST_SUITE_P(Each, GameStages, testing::ValuesIn(WrittenStageNumbers()), testing::PrintToStringParamName());
