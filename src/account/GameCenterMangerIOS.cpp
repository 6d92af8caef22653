/*
 * Builds the ids from a region part and a deployment part in the constructor, then reports
 * achievements and scores to GameServices under them. The answers are only logged.
 */
#include "account/GameCenterMangerIOS.h"

#include "engine/Log.h"
#include "engine/platform/GameServices.h"
#include "engine/values/Text.h"

GameCenterMangerIOS::GameCenterMangerIOS(QorBuildSettings::DEPLOY deploy, QorPaymentSettings::REGION group) {
    using enum QorBuildSettings::DEPLOY;
    Log::Info(Text::Format("GameCenterMangerIOS::Constructor()-> deploy : {0}", deploy));
    // The region counts in service and staging; the development builds share one set for all.
    if (deploy == SERVICE) UseIds(GetMidString(group), "");
    else if (deploy == STAGE) UseIds(GetMidString(group), ".stage");
    else if (deploy == DEV || deploy == DEV_STABLE) UseIds("", ".dev");
    else LogUnknownDeploy(int(deploy));
}

std::string GameCenterMangerIOS::GetMidString(QorPaymentSettings::REGION inCountry) {
    return inCountry == QorPaymentSettings::REGION::EU ? "_eu" : "";
}

void GameCenterMangerIOS::UseIds(const std::string& middle, const std::string& ending) {
    LeaderboardId = Text::Format("leaderboard{0}_1{1}", middle, ending);
    // Ids go by the achievement's number, not its stage: stage 9 is the third, so in Europe's
    // staging it is "achievement_eu_3.stage".
    SetAchievements([&](int number, int) { return Text::Format("achievement{0}_{1}{2}", middle, number, ending); });
}

void GameCenterMangerIOS::UnlockAchievement(int stage, const std::string& id) {
    Log::Info("GameCenterManagerIOS id : " + id);
    // A stage is cleared or not, so progress goes out as complete at once.
    GameServices::ReportProgress(id, GameServices::WHOLE_PERCENT, [stage](bool isSuccess) {
        Log::Info(Text::Format("GameCenterManager::Level_N_Clear()-> isSuccess : {0}, stage : {1}", isSuccess, stage));
    });
}

void GameCenterMangerIOS::ReportScore(int stage) {
    GameServices::ReportScore(stage, LeaderboardId, [](bool isSuccess) {
        Log::Info(Text::Format("GameCenterManager::Level_N_Clear()-> isSuccess : {0}", isSuccess));
    });
}
