#pragma once

#include <vector>

#include "engine/Math.h"
#include "engine/Single.h"

// The robot cleaners of a stage. The player drags one to aim and lets go to send it over the board.
// Not built: the robot cleaner
class RobotCleanerManager {
public:
    static constexpr int CLEANER_TUTO_STAGE = 3;  // the stage of the first world that introduces it

    static RobotCleanerManager& it() { return Single<RobotCleanerManager>(); }

    void Init() {}
    void Clear() {}

    void DisplayTargetEffect(int /*cell*/, Vector2 /*boardPoint*/) {}
    void HideTargetEffect() {}
    const std::vector<int>& RemovableIndice() const { return _removableIndice; }  // the cells it is aimed at
    bool ShootCleaner(int /*cell*/, Vector2 /*boardPoint*/) { return false; }     // false when it stays

private:
    std::vector<int> _removableIndice;
};
