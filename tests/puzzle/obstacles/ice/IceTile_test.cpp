#include "puzzle/board/EBoardTileType.h"
#include "puzzle/obstacles/ObstacleStage.h"

namespace {

class IceFloors : public ObstacleStage {};

TEST_F(IceFloors, BearRoughPlay) {
    PlayRoughly(Written(40));
    for (int type = EBoardTileType::ICE_LV_1; type <= EBoardTileType::ICE_LV_5; ++type)
        EXPECT_TRUE(seenFloors.contains(type)) << type;
}

}  // namespace
