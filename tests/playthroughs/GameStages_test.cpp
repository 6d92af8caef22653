#include <algorithm>
#include <iostream>
#include <map>
#include <optional>

#include "Headless.h"
#include "Player.h"
#include "core/ExtensionMethod.h"
#include "data/statics/Statics.h"
#include "data/statics/TableReader.h"
#include "data/statics/rewards/IngameSupporter.h"
#include "engine/files/Files.h"
#include "engine/values/Outline.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "puzzle/stage/StageTextCell.h"
#include "stage/records/InGameSupporterManager.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "storage/LocalDataManager.h"
#include "tools/WrittenStages.h"

using ExtensionMethod::IntValue;

// The stages of the game itself, played by their hints.
class GameStages : public Headless, public testing::WithParamInterface<int> {
protected:
    static constexpr int SEEDS = 20;
    static constexpr size_t FEWEST_WINS = 4;
    static constexpr size_t HARD_BELOW = 8, EASY_FROM = 11;  // wins
    static constexpr int ALWAYS_WON = 3;                     // the first ones, where nobody may fail

    static std::string Written(int number) {
        return Files::ReadContent("stages/STAGE_" + std::to_string(number) + ".stage").value_or("");
    }

    static bool IsMet(int goal) {
        if (goal != EBlockType::JELLY_LV_1) return MissionManager::it().CheckItemAllCollected(goal);
        return LayerManager::it().BlockLayer()->GetCurrentBlockCount({goal, EBlockType::JELLY_LV_2}) == 0;
    }

    // How many moves it took to win; none when they ran out.
    std::optional<int> Play(const StageData& stage, int seed) {
        const auto& goals = stage.missionData.MissionTypes();
        Random::Seed(std::uint64_t(seed));
        const Board board(stage);
        for (int move = 1; move <= stage.turnCount; ++move) {
            if (Player::Move() <= 0) {
                ADD_FAILURE() << "no move, or one that never ends: seed " << seed << ", move " << move;
                break;
            }
            if (std::ranges::all_of(goals, IsMet)) return move;
        }
        for (const int goal : goals)
            if (!IsMet(goal)) ++timesLeft[goal];
        return std::nullopt;
    }

    // "; left over: jelly 5 times". Goals are called what their stage file calls them.
    std::string LeftGoals(int number) const {
        std::string left;
        for (const Outline& line : Outline::Read(Written(number)).below) {
            if (line.Word(0) != "goal") continue;
            const int goal = StageTextCell::Read(std::span(line.words).subspan(1, line.words.size() - 2)).Goal();
            if (const auto times = timesLeft.find(goal); times != timesLeft.end())
                left += (left.empty() ? "; left over: " : ", ") + line.Word(1) + " " + std::to_string(times->second) +
                        " times";
        }
        return left;
    }

    bool IsEasy(const StageData& stage) {
        size_t wins = 0;
        for (int seed = 1; seed <= SEEDS && wins < EASY_FROM; ++seed) wins += Play(stage, seed).has_value();
        return wins == EASY_FROM;
    }

    std::map<int, int> timesLeft;  // by goal: how often it wasn't met when the moves ran out
};

// content/README.md says how to see the figures of one stage.
TEST_P(GameStages, AreWonAndLost) {
    const int number = GetParam();
    const auto stage = StageText::Read(Written(number));
    ASSERT_TRUE(stage);
    EXPECT_EQ(stage->stageName, "STAGE_" + std::to_string(number));
    ASSERT_FALSE(stage->missionData.MissionTypes().empty()) << "it has no goal";
    ASSERT_GT(stage->turnCount, 0) << "it has no moves";
    EXPECT_LE(stage->missionData.MissionTypes().size(), 3u) << "the panel has no room for more goals";

    std::vector<int> moves;
    for (int seed = 1; seed <= SEEDS; ++seed)
        if (const auto won = Play(*stage, seed)) moves.push_back(*won);

    std::cout << stage->stageName << " won " << moves.size() << " of " << SEEDS << " in " << stage->turnCount
              << " moves:";
    std::ranges::sort(moves);
    for (const int count : moves) std::cout << " " << count;
    std::cout << LeftGoals(number) << std::endl;

    EXPECT_GE(moves.size(), FEWEST_WINS) << "lost too often" << LeftGoals(number);
    if (number <= ALWAYS_WON) EXPECT_EQ(moves.size(), SEEDS);
    else EXPECT_LT(moves.size(), SEEDS) << "it can't be lost";

    if (moves.size() >= HARD_BELOW || Written(number + 1).empty()) return;
    const auto next = StageText::Read(Written(number + 1));
    ASSERT_TRUE(next);
    EXPECT_TRUE(IsEasy(*next)) << "an easy stage has to follow a hard one";
}

// Whoever keeps losing gets more of one colour. It wins no stage by itself.
TEST_P(GameStages, AreUnwonBeforeTheFirstMoveWithEachHelp) {
    LocalDataManager::Instance().Init("player");
    Statics& tables = Statics::Instance();
    for (const std::string name : {"ingame_supporter", "systems"})
        TableReader::Read(tables, name, Json::Parse(Files::ReadContent("tables/" + name + ".json").value()));
    TableReader::Read(tables, "stage", Json::Parse(WrittenStages::Rows()));
    const auto stage = StageText::Read(Written(GetParam()));
    ASSERT_TRUE(stage);
    MissionManager::it().SetStageId(stage->stageName);
    const int losses = IntValue(Text::Split(tables.stage.Get(GetParam())->support_block, ',').back());
    for (const auto& [id, help] : tables.ingame_supporter) {
        Random::Seed(1);
        ELOCAL_DATA_KEY::INGAME_BLOCK_SUPPORTER_POINT.Set(losses + help->point);
        StageDataManager::it().stageData = *stage;
        InGameSupporterManager::it().Init();
        ASSERT_TRUE(InGameSupporterManager::it().SupportRequired());
        const Board board(*stage);
        EXPECT_GT(Player::Rest(), 0);
        EXPECT_FALSE(std::ranges::all_of(stage->missionData.MissionTypes(), IsMet))
            << "with the help for " << help->point << " points";
    }
}

static std::vector<int> WrittenStageNumbers() {
    std::vector<int> numbers;
    for (const std::string& file : Files::ListContent("stages"))
        if (file.ends_with(".stage")) numbers.push_back(std::stoi(file.substr(file.rfind('_') + 1)));
    std::ranges::sort(numbers);
    return numbers;
}

INSTANTIATE_TEST_SUITE_P(Each, GameStages, testing::ValuesIn(WrittenStageNumbers()), testing::PrintToStringParamName());
