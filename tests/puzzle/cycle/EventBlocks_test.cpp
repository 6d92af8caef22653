/*
 * Sets off double bombs and point attackers and follows them until the board is at rest. Both act
 * with a delay, so the tests wait for moments between the hit and the effect, and check that the
 * board doesn't count as settled in the meantime. One test changes a server setting, which is
 * shared by the whole program and is cleared with the fixture.
 */
#include "Board.h"
#include "Headless.h"
#include "data/statics/Statics.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/obstacles/ObstacleStage.h"
#include "puzzle/obstacles/cleaner/CleanerRemovalInfo.h"
#include "puzzle/obstacles/cross/CrossBlockManager.h"

class EventBlocks : public Headless {
protected:
    // Settings outlive the board, so a count set by one test would otherwise reach the next.
    ~EventBlocks() override { Statics::Instance().systems.Clear(); }

    // Four rows of five columns stand in the middle of the large board and begin at cell 25. B is
    // in the second row, which begins at 36, so it is cell 38.
    static constexpr int CELL = 38;
    static constexpr std::string_view STAGE = R"(
colours 1 2 3 4 5
B block 117
A block 118
board
    o o o o o
    o o B o o
    o o o o o
    o A o o o
)";
};

// The first hit lowers it and lights its fuse. It can't be removed before it goes off, and the board waits for it.
TEST_F(EventBlocks, ADoubleBombGoesOffTwice) {
    Board board(STAGE);
    const auto explode = [] { BlockRemovalManager::it().RemoveAt(CELL, EBlockRemovalType::REMOVE_ONLY_AT); };
    int cell = 0;
    while (Board::TypeAt(cell) != EBlockType::SPECIAL_DOUBLE_BOMB_LV_2) ++cell;
    ASSERT_EQ(cell, CELL);
    const Ref<Block> bomb = Board::At(CELL);
    explode();
    Wait(0.5);
    EXPECT_EQ(bomb->Type(), EBlockType::SPECIAL_DOUBLE_BOMB_LV_1);
    EXPECT_FALSE(bomb->IsStable());
    // This hit falls into the burning of the fuse and must change nothing. The bomb is still there
    // 1.3 seconds after the first hit and gone after 1.8.
    explode();
    Wait(0.8);
    // Asks for the bomb at its own index, not at CELL, so the check holds wherever it stands by
    // then.
    EXPECT_EQ(Board::At(bomb->Index()), bomb);
    Wait(0.5);
    EXPECT_NE(Board::At(CELL), bomb);
    const auto isAtRest = [] {
        return BlockStableJudgeManager::it().CheckStable(false) == EBlockStableJudgeResult::STABLE;
    };
    EXPECT_TRUE(WaitUntil(isAtRest, 5));
    EXPECT_TRUE(Board::At(CELL));
}

// Half a second after it was hit its attackers fly out, each to a target of its own.
TEST_F(EventBlocks, APointAttackerReleasesSmallOnes) {
    static constexpr int ATTACKER = 59;
    // The 3 comes first because it is the count without a setting. The setting for 0 stays in
    // place until the fixture goes, so the other order would spoil the second round.
    for (const int count : {3, 0}) {
        SCOPED_TRACE(count);
        const auto setting = std::make_shared<ServerStatics::Systems>();
        setting->value = std::to_string(count);
        if (count != 3) Statics::Instance().systems.Set("ingame_point_attacker_children_count", setting);
        Board board(STAGE);
        ASSERT_EQ(Board::TypeAt(ATTACKER), EBlockType::SPECIAL_POINT_ATTACKER);
        BlockRemovalManager::it().RemoveAt(ATTACKER, EBlockRemovalType::REMOVE_ONLY_AT);
        Wait(0.4);
        // One object is counted for the attackers to come, even if there will be none. Without it
        // the board could settle in the gap before they fly.
        EXPECT_EQ(CrossBlockManager::it().GetActiveObjectCount(), 1) << "the board waits for what is still to come";
        Wait(0.2);
        EXPECT_EQ(CrossBlockManager::it().GetActiveObjectCount(), count);
        EXPECT_TRUE(WaitUntil([] { return CrossBlockManager::it().GetActiveObjectCount() == 0; }, 5));
    }
}

class LitPumpkins : public ObstacleStage {};

// A tap lights the fuse. Until it has burnt down, a second tap, a swap, a cleaner and a plain
// removal must all be turned away, and the second tap must not cost a turn.
TEST_F(LitPumpkins, RefuseEveryWayIn) {
    Begin("colours 1 2 3 4 5\ngoal apple 5\nP block 117\nboard\n  o o o o o\n  o o P o o\n  o o o o o");
    const int cell = Board::CellsWith(EBlockType::SPECIAL_DOUBLE_BOMB_LV_2).at(0), turns = Turns().RemainTurn();
    const Ref<Block> pumpkin = Board::At(cell);
    Tap(PointOf(cell));
    Frames(2);
    ASSERT_EQ(pumpkin->Type(), EBlockType::SPECIAL_DOUBLE_BOMB_LV_1);
    Tap(PointOf(cell));
    Frames(2);
    EXPECT_EQ(Turns().RemainTurn(), turns - 1) << "a double tap costs one turn";

    BlockRemovalManager& removals = BlockRemovalManager::it();
    EXPECT_FALSE(removals.CreateSpecialRemovalInfo(cell, cell - 1)) << "a swap";
    removals.RemoveByCleaner(cell, nullptr, std::make_shared<CleanerRemovalInfo>());
    removals.RemoveAt(cell, EBlockRemovalType::NOT_DEFINED);
    // Long enough for a removal to show, but shorter than the fuse, so the block must still be
    // whole here.
    Wait(0.5);
    EXPECT_FALSE(pumpkin->IsRemoving());
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(Board::Count(EBlockType::SPECIAL_DOUBLE_BOMB_LV_1), 0) << "it has gone off by itself";
}
