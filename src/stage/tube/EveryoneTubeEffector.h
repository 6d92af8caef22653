#pragma once

#include "engine/objects/Component.h"

// What is shown during a run: loading between its levels, and rewards that fly off the board.
// Not built: tube
class EveryoneTubeEffector : public Object {
public:
    static constexpr float LOADING_ANIMATION_OPEN_TIME = 0.34f;  // seconds

    void Init() {}
    void Clear() {}

    void DisplayEveryoneTubeLoading() {}
    void HideEveryoneTubeLoading() {}
    void DisplayHiddenLevelEffect() {}
    void HideHiddenLevelEffect() {}
    void DisplayTubeRewardLikeEffect(int cell, int count);
    void DisplayTubeRewardTurnEffect(int cell, int count);
    void DisplayTubeRewardNormalItemEffect(int /*cell*/, int /*itemType*/, int /*itemId*/, int /*count*/) {}
    bool HasActiveBonusTurnEffect() const { return false; }
    Routine Co_WaitForFlyingSmallLikes() { co_return; }
};
