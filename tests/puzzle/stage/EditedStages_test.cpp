#include "core/GameConfig.h"
#include "puzzle/obstacles/ObstacleStage.h"

namespace {

class EditedStages : public ObstacleStage {};

// The stage editor tries its stages out in the scene of the game.
TEST_F(EditedStages, ArePlayedLikeOthers) {
    GameConfig::INGAME_MAP_EDITOR = true;
    ASSERT_NO_FATAL_FAILURE(Begin(Written(24)));  // with water, warps and rain
    for (int run = 0; run < 2; ++run) {
        for (int move = 0; move < 3; ++move) {
            FollowHint();
            ASSERT_TRUE(ComesToRest());
        }
        ASSERT_NO_FATAL_FAILURE(Restart());
    }
}

}  // namespace
