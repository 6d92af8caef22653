/*
 * Plays a written stage roughly, with two of its ice floors thickened to 4 and 5 so that the five
 * levels can be seen.
 */
#include "engine/values/Text.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/obstacles/ObstacleStage.h"

namespace {

class IceFloors : public ObstacleStage {};

TEST_F(IceFloors, BearRoughPlay) {
    PlayRoughly(Text::Replace(Text::Replace(Written(40), "d  ice 2", "d  ice 4"), "e  ice 3", "e  ice 5"));
    for (int type = EBoardTileType::ICE_LV_1; type <= EBoardTileType::ICE_LV_5; ++type)
        EXPECT_TRUE(seenFloors.contains(type)) << type;
}

}  // namespace
