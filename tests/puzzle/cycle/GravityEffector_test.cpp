/*
 * Shows the arrows that point out where blocks fall, and reads them back from the effect layer as
 * cells and angles. They run in waves along each way, one cell further each time, and go out by
 * themselves.
 */
#include "Board.h"
#include "Headless.h"
#include "puzzle/blocks/effects/EffectAnimation.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/Coordinate.h"
#include "stage/InGameFlowController.h"
#include "stage/InGamePassedTimeManager.h"

namespace {

class GravityArrows : public Headless {
protected:
    // The cells in which arrows show, in the order in which they came, with their angles.
    struct Arrow {
        int cell;
        float angle;
        bool operator==(const Arrow&) const = default;
    };
    // Relies on children being returned in the order they were added. Reading changes nothing, so
    // it can be repeated after each wave.
    static std::vector<Arrow> Shown() {
        std::vector<Arrow> arrows;
        for (const auto& arrow :
             LayerManager::it().EffectLayer()->gameObject->GetComponentsInChildren<EffectAnimation>())
            arrows.push_back(
                {Coordinate::ToIndex(arrow->transform->LocalPosition()), arrow->transform->LocalRotation()});
        return arrows;
    }
    static void Show() { LayerManager::it().EffectLayer()->DisplayGravityEffect(); }
    static void NextWave() { Wait(0.075); }
};

TEST_F(GravityArrows, RunAlongTheWaysOfBlocks) {
    StageData stage = Board::Read(R"(
        colours 1 2 3 4
        board
            o o o o
            o . . o
            o . . o
        gravity
            v > > v
            v v v v
            v v v v)");
    // Two ways start here: from 36 straight down, and from 37 to the right. 270 degrees points
    // down and 0 to the right.
    stage.gravityEffectData.AddStartingIndex(36);
    stage.gravityEffectData.AddStartingIndex(37);
    stage.gravityEffectData.AddAtoBIndex(38, 39);  // on around the corner
    // Gravity leads from 39 down to 50, and this link leads back to 39.
    stage.gravityEffectData.AddAtoBIndex(50, 39);  // a ring comes to an end
    const Board board(stage);

    Show();
    Show();  // they run already
    EXPECT_TRUE(Shown().empty());
    NextWave();
    EXPECT_EQ(Shown(), (std::vector<Arrow>{{36, 270}, {37, 0}}));
    NextWave();
    EXPECT_EQ(Shown(), (std::vector<Arrow>{{36, 270}, {37, 0}, {47, 270}, {38, 0}}));
    NextWave();
    EXPECT_EQ(Shown(), (std::vector<Arrow>{{36, 270}, {37, 0}, {47, 270}, {38, 0}, {58, 270}, {39, 270}}));
    Wait(1);
    EXPECT_TRUE(Shown().empty());
    InGamePassedTimeManager::it().InitStartTime();
    EXPECT_TRUE(WaitUntil([] { return !Shown().empty(); }, 5.2));  // nobody plays
    // These arrows have to be gone first, or the last check would find them instead of new ones.
    Wait(1);

    InGameController::Instance().Flow()->SetCurrentStatus(EInGameFlowState::LASTPANG);
    Show();
    NextWave();
    EXPECT_TRUE(Shown().empty());
}

}  // namespace
