#include "world/camera/WorldCameraLimits.h"

#include "Headless.h"
#include "core/GameConfig.h"

namespace {

class WorldCameraLimits : public Headless {};

TEST_F(WorldCameraLimits, EncloseTheGround) {
    using namespace GameConfig;
    ProcessCameraLimit();
    EXPECT_LT(WORLD_CAMERA_LEFT_LIMIT.x, WORLD_CAMERA_RIGHT_LIMIT.x);
    EXPECT_LT(WORLD_CAMERA_BOTTOM_LIMIT.y, WORLD_CAMERA_TOP_LIMIT.y);
    EXPECT_FLOAT_EQ(WORLD_CAMERA_LEFT_INNER_LIMIT.x - WORLD_CAMERA_LEFT_LIMIT.x, TILE_WIDTH / 2.f);
    EXPECT_NEAR(WORLD_CAMERA_LEFT_INNER_LIMIT.x, -WORLD_CAMERA_RIGHT_INNER_LIMIT.x, 0.01);  // the ground is a rhomb
}

}  // namespace
