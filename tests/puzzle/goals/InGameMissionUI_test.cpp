/*
 * Plays one move on a tiny board and follows the collected apples as they fly to the goal panel.
 * Begin sets the goal and makes the move; Shown, FlyingBlockCount and IsTicked then tell how far
 * the panel has come, which the tests compare frame by frame with what MissionManager has counted.
 */
#include "puzzle/goals/InGameMissionUI.h"

#include <cmath>

#include "engine/interface/Image.h"
#include "puzzle/blocks/Block.h"
#include "puzzle/goals/MissionItem.h"
#include "puzzle/goals/MissionManager.h"
#include "stage/StageScene.h"

// Cell 38 goes down into a line of apples.
class GoalPanel : public StageScene {
protected:
    static constexpr const char* BOARD = "    2 3 1 4 5\n    3 1 2 1 4\n    4 5 3 2 2\n";
    // Row 4 of the full board begins at cell 44, so the apples beside the gap are in 48 and 50,
    // and the one from 38 completes the line in 49.
    static constexpr int APPLE = 1, APPLE_CELL = 38, GAP = 49;

    static void Begin(int apples) {
        Enter(7, "turns 25\ngoal apple " + std::to_string(apples), BOARD);
        Play(7);
        Drag(PointOf(APPLE_CELL), PointOf(GAP));
    }

    static InGameMissionUI& Panel() { return *LayerManager::it().InGameMissionUI(); }
    static int Shown() { return Panel().GetMissionItemCurrentUICount(APPLE); }
    static bool IsTicked() {
        // The tick may not exist yet, so it is looked for before its image is asked.
        return GameObject::Find("IMG_clear") && GameObject::Find("IMG_clear")->GetComponent<Image>()->IsEnabled();
    }
};

TEST_F(GoalPanel, CountsEachSweetInTheFrameInWhichItLands) {
    Begin(9);
    int shown = 0, flying = 0, landings = 0;
    for (int frame = 0; frame < 150; ++frame) {
        Frames(1);
        // Both numbers are compared with those of the frame before: when the count goes from 1 to
        // 2, the flying ones must drop by one in that same frame.
        if (Shown() > shown) {
            ++landings;
            EXPECT_EQ(Shown(), shown + 1) << "one by one";
            EXPECT_EQ(Panel().FlyingBlockCount(), flying - 1) << "with the one that lands";
        }
        shown = Shown();
        flying = Panel().FlyingBlockCount();
    }
    // The line gives three; blocks that fall in afterwards may match and add more.
    EXPECT_GE(landings, 3);
    EXPECT_EQ(flying, 0);
    EXPECT_EQ(shown, MissionManager::it().GetCollectItemCount(APPLE));
}

TEST_F(GoalPanel, TicksWithTheLastOneAlsoWhenThereAreMoreThanItNeeds) {
    Begin(2);
    ASSERT_TRUE(WaitUntil([] { return Shown() == 2; }, 5));
    // Three apples fly for a goal of two, so one is still in the air when the count is reached,
    // and the tick has to wait for it.
    EXPECT_GT(Panel().FlyingBlockCount(), 0);
    EXPECT_FALSE(IsTicked());
    ASSERT_TRUE(WaitUntil([] { return Panel().FlyingBlockCount() == 0; }, 1));
    EXPECT_TRUE(IsTicked());
}

TEST_F(GoalPanel, TheLastOneSettlesOnItsPictureAndLeavesTheFigureFree) {
    OpenWindow();
    Begin(9);
    const auto item = Panel().GetMissionItemTransform(APPLE);
    // The block that settles becomes a child of the goal's item, so finding one there ends the
    // loop below.
    const auto settled = [&]() -> Ref<Block> { return item->gameObject->GetComponentInChildren<Block>(); };
    for (int frame = 0; !settled() && frame < 150; ++frame) {
        Frames(1);
        if (Shown() > 0 || frame > 70) Picture("landing" + std::to_string(frame));
    }
    ASSERT_TRUE(settled());
    for (int i = 0; i < 18; ++i) {
        Frames(1);
        // Starting at 10 keeps the numbers at two digits, so the pictures sort in the order in
        // which they were taken.
        Picture("settling" + std::to_string(10 + i));
    }
    const Vector2 picture = settled()->transform->Find("Picture")->Position(),
                  goal = GameObject::Find("IMG_mission")->transform->Position();
    EXPECT_LT(std::hypot(picture.x - goal.x, picture.y - goal.y), 3);
}

// A cheese ball may land on a sweet that is just leaving, say.
TEST_F(GoalPanel, OneThatIsTakenAwayOnItsWayHoldsNobodyUp) {
    Play(7);
    // Counts an apple without a block that flies to the panel, so the two counts differ until the
    // panel gives up waiting for it.
    MissionManager::it().UpdateMission(APPLE);
    EXPECT_FALSE(MissionManager::it().CheckMissionCountSynced());
    Wait(5);
    EXPECT_TRUE(MissionManager::it().CheckMissionCountSynced());
}
