/*
 * Moves a flier to its goal along a quadratic Bezier curve, one step at a call. The constructor
 * fixes the start, the target and a randomly shifted control point; UpdatePosition then adds each
 * step's share of the total time and reports the arrival at the end. It must not be called again
 * once it has returned true.
 */
#include "puzzle/goals/FlyingBlockInfo.h"

#include "core/geometry/FlyingPath.h"
#include "engine/values/Random.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/goals/InGameMissionUI.h"

namespace {

constexpr int SPREAD = 60;  // of the curves, so that several fliers part

Vector2 NormalControl(Vector2 source, Vector2 target) {
    const float x = (source.x + target.x) / 2 + float(Random::Int(-SPREAD, SPREAD));
    return {x, (source.y + target.y) / 2 + float(Random::Int(-SPREAD, SPREAD))};
}

// Baby blocks leap over the goal before they come down on it.
Vector2 ArchControl(int cell, Vector2 source, Vector2 target) {
    const auto spread = [] { return float(Random::Int(-GameConfig::BLOCK_WIDTH, GameConfig::BLOCK_WIDTH)); };
    const float x = (source.x + target.x) / 2 + spread();
    // The curve is pulled above the higher of the two ends: two block heights over the target, or
    // one over the source. Cells of row 0 get no random height in the second case.
    if (source.y <= target.y) return {x, target.y + 2 * GameConfig::BLOCK_HEIGHT + spread()};
    return {x, source.y + GameConfig::BLOCK_HEIGHT + (cell / BoardSize::columns != 0 ? spread() : 0)};
}

}  // namespace

FlyingBlockInfo::FlyingBlockInfo(Transform& flier, int goal, int cell, float seconds, std::function<void()> onArrived,
                                 std::function<void()> onCancelled)
    : _flier(&flier),
      _source(flier.LocalPosition()),
      _totalTime(seconds),
      _onArrived(std::move(onArrived)),
      _onCancelled(std::move(onCancelled)) {
    if (auto panel = LayerManager::it().InGameMissionUI()) _target = panel->GetMissionUIPosition(goal);
    _control =
        EBlockTypeUtil::IsBabyBlock(goal) ? ArchControl(cell, _source, _target) : NormalControl(_source, _target);
}

bool FlyingBlockInfo::UpdatePosition(float seconds) {
    // A flier that is gone ends the flight with neither callback.
    if (!_flier) return true;
    // With a total of 0.5 seconds, a step of 0.1 adds 0.2. A total of zero or less arrives at
    // once, without a division.
    _part = _totalTime > 0 ? _part + seconds / _totalTime : 1;
    if (_part < 1) {
        _flier->SetLocalPosition(FlyingPath::Bezier2(_source, _control, _target, _part));
        return false;
    }
    _flier->SetLocalPosition(_target);
    _onArrived();
    return true;
}
