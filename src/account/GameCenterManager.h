#pragma once

#include <functional>
#include <string>

#include "engine/values/OrderedMap.h"

// Reports the player's progress to the system's game service: achievements that are earned at fixed stages, and a
// leaderboard of stages. Nothing is reported while they aren't connected, and nothing is remembered here.
class GameCenterManager {
public:
    static GameCenterManager& Instance();
    virtual ~GameCenterManager() = default;

    void AchievementRefresh(int nStage);  // all that are earned up to this stage, whether or not they have them
    void Level_N_Clear(int nStage);       // this stage's achievement, if it has one, and the stage as their score

    std::string LeaderboardId;
    OrderedMap<int, std::string> AchivementDict;  // the service's ids by stage, in rising order

protected:
    // Achievements are numbered from 1.
    void SetAchievements(const std::function<std::string(int number, int stage)>& idOf);
    static void LogUnknownDeploy(int deploy);

    // Each system has its own calls and log lines.
    virtual void UnlockAchievement(int stage, const std::string& id) = 0;
    virtual void ReportScore(int stage) = 0;

private:
    static constexpr int STAGES_WITH_ACHIEVEMENT[] = {3, 6, 9, 16, 19, 23, 26, 50, 100, 200, 300, 500, 1000};
};
