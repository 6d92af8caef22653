/*
 * Measures a leap in the constructor and plays it as a tween in Start. The time is the distance
 * over a fixed speed, so 1400 units take 2 seconds; it stays 0 without a goal. Start needs the
 * panel, and counts the leap among its fliers until the tween completes.
 */
#include "puzzle/goals/GoalJump.h"

#include "engine/motion/Tween.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/goals/InGameMissionUI.h"
#include "puzzle/obstacles/machines/InGamePoppingBlockController.h"

GoalJump::GoalJump(Transform& figure, int goal, int cell)
    : _figure(&figure), _height(InGamePoppingBlockController::GetJumpHeight(cell)) {
    if (const Ref<InGameMissionUI> panel = LayerManager::it().InGameMissionUI())
        _goal = panel->GetMissionItemTransform(goal);
    if (!_goal) return;
    _target = LayerManager::it().InGameMissionUI()->GetMissionUIPosition(goal);
    _seconds = IndexUtil::GetDistanceBetween(Vector3(_target), Vector3(Vector2(figure.Position()))) / SPEED;
}

void GoalJump::Start() const {
    const Ref<InGameMissionUI> panel = LayerManager::it().InGameMissionUI();
    // Taken before the count goes up: with 3 already flying, this one gets depth -3.
    const float depth = -float(panel->FlyingBlockCount());
    panel->SetFlyingBlockCount(panel->FlyingBlockCount() + 1);
    _figure->SetLocalPosition({Vector2(_figure->LocalPosition()), depth});
    Tween::Jump(*_figure, {_target, depth}, _height, 1, _seconds).Ease(EEase::LINEAR).OnComplete([panel] {
        if (panel) panel->SetFlyingBlockCount(panel->FlyingBlockCount() - 1);
    });
}
