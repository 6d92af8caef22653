#include "Board.h"
#include "Setting.h"
#include "assets/Installed.h"
#include "data/model/records/events/QuillonInfo.h"
#include "engine/values/Text.h"
#include "events/quillon/InGameQuillonController.h"
#include "events/quillon/Quillon.h"
#include "events/quillon/QuillonBlock.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "stage/InGame.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/events/EventStage.h"
#include "ui/popup/PopupManager.h"

namespace {

class QuillonBombs : public EventStage {
protected:
    QuillonBombs() {
        for (const char* bundle : {"quillon", "ingame_bg"}) InstallBundle(bundle);
        Schedule(EventHelper::Quillon::It());
        const auto info = std::make_shared<ServerDatas::QuillonInfo>();
        info->race_id = "1";
        info->gauge = EventHelper::Quillon::MaxBattery();
        ServerModel::Instance().quillon_info = info;
    }
    static void Set(const std::string& data) { UseSetting("ingame_quillon_block_data", data); }
    static std::vector<Ref<QuillonBlock>> Bombs() {
        std::vector<Ref<QuillonBlock>> bombs;
        for (int cell = 0; cell < BoardSize::cells; ++cell)
            if (const auto bomb = Cast<QuillonBlock>(LayerManager::it().BlockLayer()->GetBlockAt(cell)))
                bombs.push_back(bomb);
        return bombs;
    }
};

constexpr const char* SQUARE = "-1:-1,-1:0,-1:1,0:-1,0:0,0:1,1:-1,1:0,1:1";

}  // namespace

TEST_F(QuillonBombs, ComeInThrowsAndGoOffByTheirTurns) {
    Set(std::string(R"({"active_turn": {"used_turn_base": "0:3,3:2", "remain_turn_base": "1:x"},
                        "bomb_turn_count": 2, "range": ")") +
        SQUARE + "\"}");
    int picture = 0;
    everyFrame = [&, frame = 0]() mutable {
        if (++frame % 12 == 0 && picture < 24) Picture(Text::Format("quillon_{0:D2}", picture++));
    };
    Begin(Written(9));
    ASSERT_EQ(Bombs().size(), 3u);
    const int turns = Turns().RemainTurn();
    for (const auto& bomb : Bombs()) EXPECT_EQ(bomb->TurnToRemove(), turns - 2);

    FollowHint();
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(Bombs().size(), 3u);
    FollowHint();
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(Bombs().size(), 0u) << "the second move sets them off";
    FollowHint();
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(Bombs().size(), 2u);
    Restart();
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(Bombs().size(), 3u) << "a new try has its own";
}

// As Quenby's hammers do, which open a stage as well.
static Routine Co_LetBoardRest() {
    while (!InGame::isInitialized) co_await NextFrame();
    BlockStableJudgeManager::it().Look();
}

TEST_F(QuillonBombs, OfTheOpeningAreThrownOnce) {
    Set(R"({"active_turn": {"used_turn_base": "0:3,6:2"}, "bomb_turn_count": 2, "range": "0:0"})");
    const RoutineHandle looking = PopupManager::Instance().StartRoutine(Co_LetBoardRest());
    Begin(Written(9));
    EXPECT_FALSE(looking);
    EXPECT_EQ(Bombs().size(), 3u);
}

TEST_F(QuillonBombs, WithoutPatienceGoOffAtOnce) {
    Set(R"({"active_turn": {"used_turn_base": "1:4"}, "bomb_turn_count": 0, "range": "0:999,999:0"})");
    Begin(Written(9));
    EXPECT_TRUE(Bombs().empty());
    FollowHint();
    ASSERT_TRUE(ComesToRest());
    EXPECT_TRUE(Bombs().empty());
    EXPECT_FALSE(InGameQuillonController::InStage()->IsTurn()) << "the drop is over";
}

TEST_F(QuillonBombs, ThatCannotGoOffTryAgainWithTheNextMove) {
    Set(R"({"active_turn": {"used_turn_base": "0:2"}, "bomb_turn_count": 1, "range": "0:0"})");
    Begin(Written(9));
    ASSERT_EQ(Bombs().size(), 2u);
    const auto flow = InGameController::Instance().Flow();
    flow->SetCurrentStatus(EInGameFlowState::FAIL);  // nothing is removed then
    for (const auto& bomb : Bombs()) bomb->Attack();
    Wait(2);
    for (const auto& bomb : Bombs()) EXPECT_FALSE(bomb->IsAttacking()) << "the board would never rest";
    flow->SetCurrentStatus(EInGameFlowState::NORMAL);
    EXPECT_EQ(Bombs().size(), 2u);
    FollowHint();
    ASSERT_TRUE(ComesToRest());
    EXPECT_TRUE(Bombs().empty());
}

TEST_F(QuillonBombs, NeedASetting) {
    Begin(Written(9));
    for (const char* data : {"", "{", "[]", R"({"bomb_turn_count": 2})"}) {
        Set(data);
        InGameQuillonController controller;
        controller.Init();
        EXPECT_FALSE(controller.IsTurn()) << data;
        EXPECT_FALSE(controller.DropsBeforeFirstMove()) << data;
        EXPECT_FALSE(controller.BlockRange()) << data;
        controller.Clear();
    }
}

// Drops after every move, among obstacles that spread, flow, fall and lock.
class QuillonBombsAmongObstacles : public QuillonBombs, public testing::WithParamInterface<int> {};

TEST_P(QuillonBombsAmongObstacles, AlwaysLetTheBoardRest) {
    std::string turns;
    for (int used = 0; used < 30; ++used) turns += Text::Format("{0}:{1},", used, 1 + used % 4);
    Set(R"({"active_turn": {"used_turn_base": ")" + turns + R"("}, "bomb_turn_count": 1, "range": ")" + SQUARE + "\"}");
    PlayRoughly(Written(GetParam()), GetParam());
    EXPECT_TRUE(seenBlocks.contains(EBlockType::SPECIAL_QUILLON));
}

INSTANTIATE_TEST_SUITE_P(On, QuillonBombsAmongObstacles, testing::Values(18, 20, 24, 26, 31, 42, 47, 58));
