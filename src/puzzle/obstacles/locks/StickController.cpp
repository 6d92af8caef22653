/*
 * Answers whether a wall stands between two cells, and keeps the objects that show the walls. Init
 * reads the stage's data once, and gives each entry a pooled stick; the questions are answered
 * from _walls alone, without touching the sticks.
 */
#include "puzzle/obstacles/locks/StickController.h"

#include <algorithm>
#include <utility>

#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/obstacles/ObstacleFactory.h"
#include "puzzle/obstacles/locks/Stick.h"
#include "puzzle/stage/StageDataManager.h"
#include "puzzle/stage/StageSheets.h"

static const bool loadsSticks =
    StageSheets::Add("sticks", [](const StageData& stage) { return stage.obstacleData.HasStickData(); });

void StickController::Init() {
    _walls = StageDataManager::it().stageData.obstacleData.StickDatas();
    for (const NormalStickData& wall : _walls) {
        _sticks.push_back(InGameObjectPoolManager::it().ObstacleFactory().GetStick());
        _sticks.back()->Init(wall);
    }
}

void StickController::Clear() {
    for (const auto& stick : std::exchange(_sticks, {}))
        InGameObjectPoolManager::it().ObstacleFactory().PushStick(stick);
    _walls.clear();
}

bool StickController::HasStickDataBetween(int cell, int other) const {
    const int upper = std::min(cell, other), lower = std::max(cell, other), distance = lower - upper;
    if (distance == 1 || distance == BoardSize::columns) return HasStickBetweenAdjacentIndice(upper, lower);

    // With 9 columns, cells 10 and 20 are 10 apart, which gives 1 (down and right), and 10 and 18
    // give -1 (down and left). Cells further apart are no neighbours and have no wall between
    // them.
    const int sideways = distance - BoardSize::columns;
    if (sideways != 1 && sideways != -1) return false;

    // A way around takes two steps, and a stick across either one closes it. From 10 to 20 the
    // corners are 11 and 19.
    const auto isWalledOff = [&](int corner) {
        return HasStickBetweenAdjacentIndice(upper, corner) || HasStickBetweenAdjacentIndice(corner, lower);
    };
    return isWalledOff(upper + sideways) && isWalledOff(upper + BoardSize::columns);
}

bool StickController::HasStickBetweenAdjacentIndice(int cell, int other) const {
    return std::ranges::any_of(_walls, [=](const NormalStickData& wall) { return wall.IsOn(cell, other); });
}
