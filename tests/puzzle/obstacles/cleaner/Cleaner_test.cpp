/*
 * Plays the cleaner, a block that the player aims by dragging and that clears a line of cells,
 * together with the gauge that brings more of them. Blasts are fed straight into the energy
 * manager, the energy flies to the gauge, and a full gauge puts cleaners on the board before the
 * turn may end. Aiming goes through real input or straight through the robot manager, which lights
 * the path and has to put it back when no shot follows. Most cases use a full board of 99 cells,
 * numbered row by row from the top left.
 */
#include "Board.h"
#include "data/PTEnums.h"
#include "engine/Input.h"
#include "engine/files/Files.h"
#include "engine/interface/Image.h"
#include "engine/motion/Animator.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/cycle/BlockRemovalInfo.h"
#include "puzzle/obstacles/ObstacleStage.h"
#include "puzzle/obstacles/cleaner/CleanerEnergyManager.h"
#include "puzzle/obstacles/cleaner/CleanerGaugeUI.h"
#include "puzzle/obstacles/cleaner/RobotCleaner.h"
#include "puzzle/obstacles/cleaner/RobotCleanerManager.h"
#include "stage/InGameFlowController.h"
#include "stage/items/InGameItemManager.h"
#include "tools/journey/Sight.h"

class Cleaners : public ObstacleStage {
protected:
    using Cells = std::vector<int>;
    static constexpr int CLEANER = EBlockType::SPECIAL_CLEANER;

    // The cleaner stands on 46, and 50 is a hole.
    static std::string Room(std::string_view lines = "") {
        return "turns 20\ncolours 1 2 3 4 5\ngoal apple 5\n" + std::string(lines) + R"(
C  cleaner
board
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o C o o o . o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o)";
    }

    // The direction is added to the cell's own position, with y pointing up: {0, 1} leads from 46
    // to 35.
    static Cells PathOf(int cell, Vector2 direction) {
        return RobotCleanerManager::it().GetRemovableBlocks(cell, Coordinate::ToBlockPosition(cell) + direction);
    }

    // Adds energy without removing a block, so the board stays as it is until the gauge is full.
    static void Blast(EBlockRemovalType type, int times) {
        const BlockRemovalInfo info(type, 5, {5});
        for (int i = 0; i < times; ++i) CleanerEnergyManager::it().CreateGaugeEnergy(info);
    }

    static int CleanerCount() { return LayerManager::it().BlockLayer()->GetBlockCountByType(CLEANER, false); }
    static float Fill() { return GameObject::Find("progressBar")->GetComponent<Image>()->fill; }
};

TEST_F(Cleaners, RunToTheFirstHoleOrTheRim) {
    Begin(Room());
    EXPECT_EQ(PathOf(46, {1, 0}), (Cells{47, 48, 49}));
    EXPECT_EQ(PathOf(46, {0, 1}), (Cells{35, 24, 13, 2}));
    // A slanted run: 56 is one column to the left of 46 and one row down, 55 is one more column to
    // the left, and 66 one more row down. The next step would leave the board.
    EXPECT_EQ(PathOf(46, {-3, -2}), (Cells{56, 55, 66}));
    EXPECT_EQ(PathOf(49, {1, 0}), Cells{});
    EXPECT_EQ(PathOf(46, {0, 0}), Cells{});
}

TEST_F(Cleaners, AreShotByADragThatIsLongEnough) {
    Begin(Room("cleaner 99"));
    const int turns = Turns().RemainTurn();
    // Too short for a shot: the block has to go back to its exact place, and no turn is spent.
    Drag(PointOf(46), PointOf(46, {30, 0}));
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(Board::TypeAt(46), CLEANER);
    EXPECT_EQ(Vector2(Board::At(46)->transform->LocalPosition()), Coordinate::ToBlockPosition(46));
    EXPECT_EQ(Turns().RemainTurn(), turns);

    RobotCleanerManager::it().DisplayTargetEffect(46, Coordinate::ToBlockPosition(20));
    Wait(0.8);
    Picture("cleaner_aim");
    RobotCleanerManager::it().HideTargetEffect();

    const Ref<Block> above = Board::At(35);
    Drag(PointOf(46), PointOf(48));
    Wait(0.3);
    Picture("cleaner_run");
    Wait(0.4);
    // 46 to 49 is the run up to the hole. 38 and 60 lie above and below 49, so the place where the
    // run ends is cleared on both sides too.
    for (const int cell : {46, 47, 48, 49, 38, 60})
        EXPECT_TRUE(!Board::At(cell) || Board::At(cell)->IsRemoving()) << cell;
    EXPECT_EQ(Board::At(35), above) << "nothing falls while it runs";
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(Turns().RemainTurn(), turns - 1);
    EXPECT_EQ(CleanerCount(), 0);
    EXPECT_FALSE(GameObject::Find("RobotCleaner"));
}

TEST_F(Cleaners, LeaveNoPathLitUnderAFingerThatHasComeBack) {
    Begin(Room("cleaner 99"));
    const auto depth = [] { return Board::At(47)->transform->Position().z; };
    const float atRest = depth();
    Input::Press(PointOf(46));
    Frames(2);
    Input::MoveTo(PointOf(48));
    Wait(0.4);
    EXPECT_LT(depth(), atRest - 10) << "in front of the darkness";
    // This close to the start there is no shot, so the path has to go dark, and the release below
    // must leave the cleaner where it is.
    Input::MoveTo(PointOf(46, {10, 0}));
    Wait(0.3);
    EXPECT_NEAR(depth(), atRest, 0.001);
    Input::Release();
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(Board::TypeAt(46), CLEANER);
}

// More than three flashes a second can harm.
TEST_F(Cleaners, DontMakeTheBoardFlashUnderARestlessFinger) {
    constexpr int SECONDS = 3, FRAMES_BETWEEN_TURNS = 6;
    Begin(Room("cleaner 99"));
    const float atRest = Board::At(47)->transform->Position().z;
    const auto isLit = [atRest] { return Board::At(47)->transform->Position().z < atRest - 10; };
    Input::Press(PointOf(46));
    Frames(2);
    int lights = 0;
    bool wasLit = false;
    for (int frame = 0; frame < SECONDS * 60; ++frame, Frames(1)) {
        // Aiming at 48 lights cell 47, aiming at 24 does not. The aim changes every 6 frames, so
        // 48 comes up 180 / 12 = 15 times in three seconds, while at most 6 lights are allowed.
        Input::MoveTo(PointOf(frame / FRAMES_BETWEEN_TURNS % 2 == 0 ? 48 : 24));
        lights += isLit() && !wasLit;
        wasLit = isLit();
    }
    // Without this the test would also pass with a path that never lights up, or that stays lit
    // throughout.
    EXPECT_GT(lights, 1);
    EXPECT_LE(lights, SECONDS * 2);

    Input::MoveTo(PointOf(48));
    EXPECT_TRUE(WaitUntil(isLit, 1)) << "it has calmed down";
    Input::Release();
    EXPECT_TRUE(WaitUntil([] { return !Board::At(47) || Board::At(47)->IsRemoving(); }, 1));
    ASSERT_TRUE(ComesToRest());
}

// The hint that the player was about to get, or had.
TEST_F(Cleaners, GiveTheHintBackWhenTheyAreNotShot) {
    Begin(Room("cleaner 99"));
    const auto showsHint = [] {
        for (int cell = 0; cell < BoardSize::cells; ++cell) {
            const Ref<Block> block = Board::At(cell);
            const Ref<Animator> motions =
                block && block->BlockAnimator() ? block->BlockAnimator()->Animator() : nullptr;
            if (motions && motions->StateName().find("hint") != std::string::npos) return true;
        }
        return false;
    };
    ASSERT_TRUE(WaitUntil(showsHint, 5));
    for (const Vector2 way : {Vector2(), {20, 0}, {60, 0}}) {
        SCOPED_TRACE(testing::Message() << way.x);
        const auto letGo = [&] {
            Drag(PointOf(46), PointOf(46, way));
            Frames(1);
        };
        if (way.x < 50) {
            letGo();
        } else {  // aimed, and then the window loses the finger
            // Letting go would shoot, so the aim is shown and hidden directly.
            RobotCleanerManager::it().DisplayTargetEffect(46, Coordinate::ToBlockPosition(46) + way);
            RobotCleanerManager::it().HideTargetEffect();
        }
        EXPECT_TRUE(WaitUntil(showsHint, 5));
    }
}

TEST_F(Cleaners, ComeOutOfAFullGauge) {
    Begin(Room("cleaner 1\n    indice 90 92 94\n    forbidden 92"));
    Blast(EBlockRemovalType::SPECIAL_CIRCLE, 4);
    Blast(EBlockRemovalType::SPECIAL_CLEANER_BOMB, 3);
    Blast(EBlockRemovalType::SPECIAL_QUILLON, 3);
    Wait(0.7);
    Picture("cleaner_energy");
    EXPECT_FLOAT_EQ(Fill(), CleanerGaugeUI::MIN_VALUE) << "the energy is still in the air";
    Wait(2);
    Picture("cleaner_gauge");
    EXPECT_NEAR(Fill(), 0.749, 0.001);
    EXPECT_EQ(CleanerCount(), 1);

    Blast(EBlockRemovalType::SPECIAL_STRIPE_H, 13);  // two gauges and a tenth, with what was there
    // A full gauge holds the turn open: the judge reports it instead of STABLE until the cleaners
    // have come out.
    EXPECT_EQ(BlockStableJudgeManager::it().CheckStable(true), EBlockStableJudgeResult::CLEANER_GAUGE_FULL);
    Wait(2.25);
    Picture("cleaner_jump");
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(CleanerCount(), 3);
    EXPECT_EQ(Board::TypeAt(90), CLEANER);
    // 92 is listed but also forbidden, so no cleaner may land there.
    EXPECT_NE(Board::TypeAt(92), CLEANER);
    EXPECT_NEAR(Fill(), 0.168, 0.001);
}

TEST_F(Cleaners, GetTheEnergyThatWasCountedBeforeTheBonusPhase) {
    Begin(Room("cleaner 1"));
    CleanerEnergyManager& gauge = CleanerEnergyManager::it();
    int combos = 0;
    // Combo energy is counted first and sent flying later by CreateComboEnergyAt. A refusal ends
    // the test at once, which also keeps this loop from running forever.
    for (; !gauge.IsFull(); ++combos) ASSERT_TRUE(gauge.SetComboGaugeData(3));
    InGameController::Instance().Flow()->SetCurrentStatus(EInGameFlowState::LASTPANG);
    // No new combo counts from here on, but those counted before still have to fly and bring their
    // cleaner.
    EXPECT_FALSE(gauge.SetComboGaugeData(3));
    while (combos-- > 0) gauge.CreateComboEnergyAt({}, 3);
    EXPECT_TRUE(WaitUntil([] { return CleanerCount() == 2; }, 5));
    EXPECT_FALSE(gauge.IsFull());
}

// The turn waits for the cleaner of a full gauge, and only the display asks for it.
TEST_F(Cleaners, ComeAlsoWhenNoEnergyCanFly) {
    const std::string damaged = Files::TemporaryFolder() + "/content";
    Files::Write(damaged + "/Prefabs/Effects/InGame/MissionObjects/ScavengerObject/FX1_ScavenserGaugeTrail_0.template",
                 "");
    // The folder with the empty template comes first, so that one is found in place of the real
    // effect.
    Files::UseContentFolders({damaged, "content", "build/content"});
    AllowMissing("FX1_ScavenserGaugeTrail_0");
    Begin(Room("cleaner 1"));
    Blast(EBlockRemovalType::SPECIAL_CIRCLE, 5);
    // Put back before the ASSERT_TRUE below, which leaves the test when it fails.
    Files::UseContentFolders({});
    Wait(0.6);
    EXPECT_NEAR(Fill(), CleanerGaugeUI::MAX_VALUE, 0.001) << "sooner than any flight";
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(CleanerCount(), 2);
}

TEST_F(Cleaners, AreExplainedByATapOnTheGauge) {
    Begin(Room());
    const auto middle = Sight::Find(Sight::Buttons(), "cleanerGaugeUI");
    ASSERT_TRUE(middle);
    Tap(*middle);
    EXPECT_TRUE(WaitUntil([] { return Sight::TopPopup() == "PopupInGameImageTuto"; }, 3));
}

TEST_F(Cleaners, AreFirstMetInTheThirdStageWhereNothingCarriesOver) {
    Enter(2);
    Play(2);
    Blast(EBlockRemovalType::SPECIAL_CIRCLE, 12);
    EXPECT_FALSE(CleanerEnergyManager::it().IsFull());
    EXPECT_FALSE(GameObject::Find("cleanerGaugeUI"));
    Leave();

    Enter(3);
    Play(3);
    ExpectLog(ELog::ERROR, "no video_url");  // it has asked for the film
    Blast(EBlockRemovalType::SPECIAL_CIRCLE, 12);
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(CleanerCount(), 1);
    // Whatever twelve blasts bring beyond one full gauge is dropped: there is one cleaner, and the
    // bar is back at its minimum.
    EXPECT_NEAR(Fill(), CleanerGaugeUI::MIN_VALUE, 0.001);
}

TEST_F(Cleaners, OfTheBoosterAreRedWideAndCheaper) {
    InGameItemManager::it().EquipPassiveItem(PTEnums::INGAME_RED_CLEANER, InGameItemManager::EEquippedBy::NORMAL);
    Begin(Room());
    EXPECT_EQ(CleanerCount(), 2) << "the stage's own, and the booster's";
    // Three rows are cleared at each step, above and below before the middle: 36, 58 and 47, then
    // 37, 59 and 48, and so on up to the hole.
    EXPECT_EQ(PathOf(46, {1, 0}), (Cells{36, 58, 47, 37, 59, 48, 38, 60, 49}));
    // Two are enough here. Without the booster, four of these and six other blasts left the gauge
    // short of full.
    Blast(EBlockRemovalType::SPECIAL_CIRCLE, 2);
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(CleanerCount(), 3);

    Board::Put(46, CLEANER);
    RobotCleanerManager::it().DisplayTargetEffect(46, Coordinate::ToBlockPosition(20));
    Wait(0.8);
    Picture("cleaner_red");
    Restart();  // in the middle of the aim
    // The restart brings back the stage's own cleaner but not the booster's.
    EXPECT_EQ(CleanerCount(), 1);
    EXPECT_EQ(Board::At(46)->transform->LocalRotation(), 0);
    EXPECT_FALSE(GameObject::Find("RobotCleanerTargeter"));
}

TEST_F(Cleaners, BearRoughPlay) { PlayRoughly(Written(45)); }
