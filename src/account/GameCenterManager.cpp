/*
 * Turns a stage number into achievement unlocks and a score while the player is connected, and
 * leaves the sending to the class of the system. The table that both reports read is filled
 * through SetAchievements, which the derived constructors call.
 */
#include "account/GameCenterManager.h"

#include "account/GameCenterMangerAOS.h"
#include "account/QorVXP.h"
#include "engine/Log.h"
#include "engine/Single.h"
#include "engine/values/Text.h"

GameCenterManager& GameCenterManager::Instance() { return Single<GameCenterMangerAOS>(); }

void GameCenterManager::AchievementRefresh(int nStage) {
    if (!QorVXP::IsGameCenterConnected()) return;
    for (const auto& [stage, id] : AchivementDict)
        if (stage <= nStage) UnlockAchievement(stage, id);
}

void GameCenterManager::Level_N_Clear(int nStage) {
    if (!QorVXP::IsGameCenterConnected()) return;
    if (const std::string id = AchivementDict.Get(nStage); !id.empty()) UnlockAchievement(nStage, id);
    ReportScore(nStage);
}

void GameCenterManager::SetAchievements(const std::function<std::string(int, int)>& idOf) {
    int number = 0;
    // idOf gets the achievement's number and its stage: (1, 3), (2, 6) and so on to (13, 1000).
    for (const int stage : STAGES_WITH_ACHIEVEMENT) AchivementDict.Set(stage, idOf(++number, stage));
}

void GameCenterManager::LogUnknownDeploy(int deploy) {
    Log::Error(Text::Format("GameCenterManager::Constructor()->정의되지 않은 배포환경입니다. deploy : {0}", deploy));
}
