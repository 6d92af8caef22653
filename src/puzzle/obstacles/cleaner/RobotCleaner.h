#pragma once

#include <memory>
#include <vector>

#include "core/QORBehaviour.h"

class Block;
class EffectAnimation;
struct CleanerRemovalInfo;

// Runs a cleaner block along the path of its shot, and lets it explode at the end. No block falls meanwhile. Then it
// goes back to RobotCleanerFactory.
class RobotCleaner : public QORBehaviour {
public:
    // The width of what it clears, in board units.
    static constexpr float RED_CLEANER_REMOVAL_RANGE = 150, CLEANER_ORIGIN_REMOVAL_RANGE = 66;

    void Init(Ref<Block> target);
    void Run(std::shared_ptr<CleanerRemovalInfo> removalInfo);
    void Clear();

private:
    static constexpr float STEP_TIME = 0.05f, DELAY_SLIDING = 0.7f;  // seconds

    void DisplayTrailEffect();
    Routine Co_Move(std::shared_ptr<CleanerRemovalInfo> removalInfo);
    void FollowBlockToItsCell();
    void RemoveSelf(std::vector<int> removedOnTheWay, const std::shared_ptr<CleanerRemovalInfo>& removalInfo);
    Routine Co_WaitAndSlideAgain();

    Ref<Block> _targetBlock;  // until it explodes
    Ref<EffectAnimation> _trailEffect;
    int _oldIndex = -1;  // the cell that it is in
};
