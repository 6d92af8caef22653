#pragma once

#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "stage/StageScene.h"

// A stage in the real scene, with touches, turns and the goal panel, that is neither won nor lost:
//
//   TEST_F(Crates, BearRoughPlay) {
//       PlayRoughly(Written(13));
//       EXPECT_TRUE(seenBlocks.contains(EBlockType::WOOD_LV_1));
//   }
//
// With PICTURES=FOLDER in the environment it has a window, for Picture.
class ObstacleStage : public StageScene {
protected:
    ObstacleStage();

    static std::string Written(int number);  // the text of content/stages/STAGE_number.stage

    // Begins with boosters, follows hints, throws each special block, a cleaner and the ax at the board, restarts in
    // mid-motion, plays on, and leaves in mid-motion. After each move the board has to come to rest and stay so; after
    // the restart it has to be as new.
    void PlayRoughly(std::string_view stage, int seed = 1, int rounds = 2);

    // Its steps. Only Begin waits for the board.
    void Begin(std::string_view stage, int seed = 1);
    static void FollowHint();
    static void Throw(int specialBlockType, int cell = -1);  // in place of a colour, and sets it off; -1 for any cell
    static void Hit(int cell);                               // once, at once; not on a stage that is lost
    static void SwingAx(int cell, int hits);
    testing::AssertionResult ComesToRest();
    void Restart();

    std::set<int> seenBlocks, seenFloors;  // the types that were on the board while it was waited for
    std::function<void()> everyFrame;      // of that time, to look for other states

private:
    void Watch();
    void WaitUntilPlayable();

    std::vector<int> _lastBlocks, _lastFloors;  // by cell, as Watch last saw them
};
