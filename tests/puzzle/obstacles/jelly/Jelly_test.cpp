/*
 * Checks when jelly is owed a spread, how it pays it out and what cancels it. Most tests don't
 * play a match: they report one to the flow controller, which raises the jelly controller's count
 * if the move missed the jelly. The spread then starts when the board rests, or at once after a
 * second miss. Running effects are read through their animation names, so those checks depend on
 * the time waited. The last tests play written stages.
 */
#include "Board.h"
#include "core/listeners/ObserverManager.h"
#include "engine/motion/Skeleton.h"
#include "puzzle/cycle/BlockRemovalInfo.h"
#include "puzzle/cycle/BlockSwapManager.h"
#include "puzzle/goals/InGameMissionUI.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "puzzle/obstacles/ObstacleStage.h"
#include "puzzle/obstacles/jelly/JellyAttackEffect.h"
#include "puzzle/obstacles/jelly/JellyBlockController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameTouchController.h"

namespace {

using namespace EBlockType;

class Jelly : public ObstacleStage {
protected:
    // Cells 46 to 52.
    static StageData Row(std::string_view row) {
        return Board::Row("j jelly\nJ jelly 2\nw crate\np pretzel\ns bomb\n", row);
    }

    static JellyBlockController& Controller() { return *MissionBlockManager::it().JellyBlockController(); }
    static int Count() { return LayerManager::it().BlockLayer()->GetCurrentBlockCount({JELLY_LV_1, JELLY_LV_2}); }

    // Only tells of a move; nothing is removed.
    static void Report(EBlockRemovalType type = EBlockRemovalType::NORMAL_3, int source = 0,
                       std::vector<int> cells = {0}) {
        InGameController::Instance().Flow()->OnBlockMatched({std::make_shared<BlockRemovalInfo>(type, source, cells)});
    }

    static std::set<std::string> Motions() {
        std::set<std::string> names;
        for (const auto& effect : GameObject::FindComponents<JellyAttackEffect>())
            names.insert(effect->gameObject->GetComponentInChildren<Skeleton>()->AnimationName());
        // An effect that plays no animation gives an empty name, which would spoil the comparisons
        // with an empty set.
        names.erase("");
        return names;
    }
};

TEST_F(Jelly, IsOwedASpreadByMovesThatMissIt) {
    using enum EBlockRemovalType;
    struct Case {
        EBlockRemovalType type;
        int source;
        std::vector<int> cells;
        int spreads;
    };
    // The jelly is at 49. A match counts as a hit if it takes a free cell beside it, such as 48,
    // or makes its special block there. A blast has to run over 49 itself: the one that clears
    // just 48 is still a miss.
    for (const Case& c : {Case{NORMAL_3, 46, {46, 47}, 1},
                          {NORMAL_3, 46, {46, 48}, 0},
                          {NORMAL_3, 50, {50, 51}, 1},  // in a pretzel
                          {NORMAL_4, 48, {46, 47}, 0},  // its special block is born beside it
                          {SPECIAL_STRIPE_V, 48, {48}, 1},
                          {SPECIAL_STRIPE_H, 48, {48, 49}, 0}}) {
        const Board board(Row("1 2 3 j p 2 3"));
        Report(c.type, c.source, c.cells);
        EXPECT_EQ(Controller().CountToAttack(), c.spreads) << int(c.type) << " from " << c.source;
    }
}

TEST_F(Jelly, SwallowsAFreeNeighbourWhenTheBoardRests) {
    // The jelly at 47 is shut in by a pretzel and a crate, so the one at 49 has to spread, and 50
    // is its free side.
    const Board board(Row("p j w J 1 2 3"));
    const Ref<Block> swallowed = Board::At(50);
    Report();
    Wait(0.5);
    EXPECT_EQ(Motions(), (std::set<std::string>{"center2_right", "move_right"}));
    EXPECT_FALSE(LayerManager::it().BlockLayer()->IsStable());
    Wait(1);
    // The new jelly starts at level 1 although the one that made it has level 2.
    EXPECT_EQ(Board::TypeAt(50), JELLY_LV_1);
    EXPECT_EQ(Count(), 3);
    EXPECT_EQ(swallowed->Index(), -1);
    EXPECT_TRUE(Motions().empty() && IsAtRest());
}

TEST_F(Jelly, LosesItsSpreadToALaterHit) {
    const Board board(Row("1 2 3 J 1 2 3"));
    Report();
    // The hit comes before the board has rested, so the spread that was owed is dropped and the
    // jelly just loses a level.
    Hit(49);
    EXPECT_EQ(Motions(), std::set<std::string>{"explode1"});
    Wait(2);
    EXPECT_EQ(Board::TypeAt(49), JELLY_LV_1);
    EXPECT_EQ(Count(), 1);
}

// The column of the swapped block takes the cell beside the jelly out of the match.
TEST_F(Jelly, RestsAfterAMatchThatSharesItsCellsWithABlast) {
    const Board board(Board::WithoutPlants("colours 1 2 3\nJ jelly 2\nC column\ns bomb\nboard\n"
                                           "  1 1 C J 3 s\n"
                                           "  2 3 1 2 3 2"));
    // The 1 from 48 completes 35 to 37, while the column now at 48 blasts 37 too. The match must
    // still count as a hit on the jelly at 38. The callback hands the swap on to the touch
    // controller, which carries on with it as a move.
    BlockSwapManager::it().SwapBlocks(37, 48, false, [](int source, int destination, EBlockSwapResult) {
        InGameController::Instance().Touch()->KeepSwappingByTutorial(source, destination);
    });
    Wait(0.3);
    EXPECT_EQ(Board::TypeAt(38), JELLY_LV_1);
    EXPECT_EQ(Controller().CountToAttack(), 0);
    Wait(3);
    EXPECT_EQ(Count(), 1);
}

TEST_F(Jelly, RestsAfterACleanerThatHasHitItOnItsWay) {
    const Board board(Row("1 2 j 3 j 1 s"));
    // The arrival names just cell 46, which touches no jelly, so by itself it would be a miss. In
    // the first round the hit on 48 in the same turn prevents that. In the second, 48 has no jelly
    // left to hit, while the one at 50 remains, so a spread is owed.
    const auto arrive = [] {
        Turns().UpdateTurn(true);
        Hit(48);  // by a block that the cleaner set off: the cells that it ran over are others
        Wait(1);
        ObserverManager::it().Dispatch(EObserverEventKey::INGAME_CLEANER_ARRIVED, {{"info", std::vector{46}}});
        return Controller().CountToAttack();
    };
    EXPECT_EQ(arrive(), 0);
    EXPECT_EQ(arrive(), 1) << "the next one finds nothing there";
}

TEST_F(Jelly, SpreadsAtOnceAfterASecondMiss) {
    const Board board(Row("1 2 3 j 1 2 3"));
    Report();
    ObserverManager::it().Dispatch(EObserverEventKey::INGAME_CLEANER_ARRIVED, {{"info", std::vector{46}}});
    EXPECT_TRUE(Board::At(49)->IsAttacking());
    Wait(4);
    // One jelly and two misses make three: the second miss starts a spread at once and doesn't use
    // up the other.
    EXPECT_EQ(Count(), 3);
}

// The player plays on during a second miss. A swap without a match has to come back.
TEST_F(Jelly, LeavesBlocksAloneThatChangePlaces) {
    // The crate leaves 50 as the jelly's free side, and that cell is busy with the swap.
    // Swallowing it would leave the swap nothing to bring back.
    const Board board(Row("1 2 w j 1 2 3"));
    const Ref<Block> first = Board::At(50), second = Board::At(51);
    BlockSwapManager::it().SwapBlocks(50, 51, false, [](int source, int destination, EBlockSwapResult) {
        InGameController::Instance().Touch()->KeepSwappingByTutorial(source, destination);
    });
    Report();
    Report();
    EXPECT_FALSE(Board::At(49)->IsAttacking());
    Wait(0.5);
    EXPECT_TRUE(Board::At(50) == first && Board::At(51) == second);
}

TEST_F(Jelly, AlwaysReportsTheEndOfASpread) {
    struct Case {
        const char* row;
        int framesToHit;
    };
    // The spread ends in three ways: it finds no free neighbour, it is hit after 3 frames, or it
    // is hit after 25. The callback has to come exactly once in each, as whoever waits for it
    // would otherwise hang or go on twice.
    for (const Case& c : {Case{"1 2 w j p 2 3", 0}, {"1 2 3 j 1 2 3", 3}, {"1 2 3 j 1 2 3", 25}}) {
        const Board board(Row(c.row));
        int reports = 0;
        Report();
        Controller().Proliferate([&] { ++reports; });
        Frames(c.framesToHit);
        Hit(49);
        Wait(2);
        EXPECT_EQ(reports, 1) << c.framesToHit;
        EXPECT_TRUE(IsAtRest());
    }
}

TEST_F(Jelly, IsCountedOnThePanelAsItGrows) {
    ASSERT_NO_FATAL_FAILURE(Begin(Written(26)));
    const auto shown = [] { return LayerManager::it().InGameMissionUI()->GetMissionItemCurrentUICount(JELLY_LV_1); };
    // Changes are compared instead of totals, so the panel may start from another number than the
    // board.
    const int before = Count(), shownBefore = shown();
    Report();
    Wait(0.6);
    Picture("jelly_spread");
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(shown(), shownBefore + 1);
    for (int move = 0; move < 6; ++move) {
        FollowHint();
        ASSERT_TRUE(ComesToRest());
        // Holds whether a move destroyed jelly or let it grow, since both sides may rise and fall.
        EXPECT_EQ(shown() - shownBefore, Count() - before);
    }
}

class JellyStages : public Jelly, public testing::WithParamInterface<int> {};

TEST_P(JellyStages, BearRoughPlay) {
    std::set<std::string> motions;
    // An effect lasts a short while, so the names are gathered in every frame and judged after the
    // play.
    everyFrame = [&] { motions.merge(Motions()); };
    PlayRoughly(Written(GetParam()));
    for (const char* motion : {"explode1", "explode2"}) EXPECT_TRUE(motions.contains(motion)) << motion;
    EXPECT_THAT(motions, testing::Contains(testing::StartsWith("move_")));
}

INSTANTIATE_TEST_SUITE_P(Each, JellyStages, testing::Values(26, 28), testing::PrintToStringParamName());

}  // namespace
