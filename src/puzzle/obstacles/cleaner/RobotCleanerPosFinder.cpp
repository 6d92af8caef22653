/*
 * Picks one cell per call: the next predefined cell if it can be used, otherwise a random one.
 * Each cell given out is remembered in _currentTargets and refused until RemoveCurrentTarget frees
 * it. Init starts over with the lists of the stage.
 */
#include "puzzle/obstacles/cleaner/RobotCleanerPosFinder.h"

#include <algorithm>

#include "core/lists/RandomUtil.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/stage/StageDataManager.h"
#include "stage/tutorials/InGameTutoManager.h"

void RobotCleanerPosFinder::Init(bool isIncludePredefined, bool isIncludeForidden) {
    // Also forgets the targets given out and the turn of the predefined cells.
    Clear();
    const StageData& stage = StageDataManager::it().stageData;
    if (isIncludePredefined) _predefinedIndice = stage.GetIndiceToCreateCleaner();
    if (isIncludeForidden) _forbiddenIndice = stage.GetCleanerForbiddenIndice();
}

int RobotCleanerPosFinder::GetAttackTarget() {
    int target = GetPredefinedTarget();
    if (target < 0) target = GetRandomTarget();
    if (target >= 0) _currentTargets.push_back(target);
    return target;
}

void RobotCleanerPosFinder::RemoveCurrentTarget(int index) { std::erase(_currentTargets, index); }

int RobotCleanerPosFinder::GetPredefinedTarget() {
    if (_predefinedIndice.empty()) return -1;
    const int cell = _predefinedIndice[_predefinedTargetIndex];
    // Returns without moving on, so each later call meets the same entry and falls to the random
    // choice.
    if (cell < 0) return -1;
    // Moves on before the check, so a blocked cell loses its turn instead of holding up the list.
    // {12, 30} is tried as 12, 30, 12; if 30 is blocked, that call takes a random cell.
    _predefinedTargetIndex = (_predefinedTargetIndex + 1) % _predefinedIndice.size();
    const bool isAwaited = InGameTutoManager::it().AsksFor(cell);  // by a lesson, whatever has fallen there meanwhile
    return CheckTargetValid(cell, EPhase::NORMAL_BLOCK) || (isAwaited && CheckTargetValid(cell, EPhase::SPECIAL_BLOCK))
               ? cell
               : -1;
}

int RobotCleanerPosFinder::GetRandomTarget() const {
    const std::vector<int> cells = RandomUtil::GetIntList(0, BoardSize::cells);
    // The whole list is searched for one kind before the next, so an empty cell is taken only if
    // no plain or special block qualifies anywhere.
    for (const EPhase phase : {EPhase::NORMAL_BLOCK, EPhase::SPECIAL_BLOCK, EPhase::EMPTY_CELL})
        for (const int cell : cells)
            if (CheckTargetValid(cell, phase)) return cell;
    return -1;
}

bool RobotCleanerPosFinder::CheckTargetValid(int index, EPhase phase) const {
    const LayerManager& layers = LayerManager::it();
    // These conditions hold in every phase, so even a predefined cell is refused if it is
    // forbidden, already given out or locked by an obstacle.
    if (!layers.BoardLayer()->IsBlockPlaceablePosition(index) || std::ranges::count(_currentTargets, index) > 0 ||
        std::ranges::count(_forbiddenIndice, index) > 0 || layers.ObstacleLayer()->HasLockingBlockObstacleAt(index))
        return false;
    const int type = layers.BlockLayer()->GetBlockTypeAt(index);
    if (phase == EPhase::NORMAL_BLOCK) return EBlockTypeUtil::IsNormalBlock(type);
    if (phase == EPhase::EMPTY_CELL) return type == EBlockType::NOT_DEFINED;
    // A cell that already has a cleaner is no target for another.
    return EBlockTypeUtil::IsSpecialBlock(type) && type != EBlockType::SPECIAL_CLEANER;
}
