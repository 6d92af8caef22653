#pragma once

#include "engine/Single.h"

// The achievements at the system's game service.
// Not built: achievements
class GameCenterManager {
public:
    static GameCenterManager& Instance() { return Single<GameCenterManager>(); }

    bool IsAuthenticated() const { return false; }
    void AchievementRefresh(int /*stage*/) {}
};
