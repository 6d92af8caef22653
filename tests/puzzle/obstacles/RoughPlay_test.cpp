#include "puzzle/obstacles/ObstacleStage.h"

class RoughPlay : public ObstacleStage {};

TEST_F(RoughPlay, OnABoardWithoutObstacles) { PlayRoughly(Written(11)); }
