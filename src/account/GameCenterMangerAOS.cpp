/*
 * Chooses a set of ids once, in the constructor, by deployment and, in service, by region, and
 * sends unlocks and scores with them to GameServices. The service's answers are logged and change
 * nothing here.
 */
#include "account/GameCenterMangerAOS.h"

#include "engine/Log.h"
#include "engine/platform/GameServices.h"
#include "engine/values/Text.h"

GameCenterMangerAOS::GameCenterMangerAOS(QorBuildSettings::DEPLOY deploy, QorPaymentSettings::REGION group) {
    using enum QorBuildSettings::DEPLOY;
    Log::Info(Text::Format("GameCenterMangerAOS::Constructor()-> deploy : {0}, group : {1}", deploy, group));
    // An unknown deployment is logged and gets no ids; the test builds share one set whatever
    // their region.
    if (deploy == SERVICE) SetServiceAchivement(group);
    else if (deploy == DEV || deploy == DEV_STABLE || deploy == STAGE) UseIds("test");
    else LogUnknownDeploy(int(deploy));
}

void GameCenterMangerAOS::SetServiceAchivement(QorPaymentSettings::REGION inGroup) {
    UseIds(inGroup == QorPaymentSettings::REGION::EU ? "europe" : "world");
}

void GameCenterMangerAOS::UseIds(const std::string& set) {
    LeaderboardId = set + ".stages";
    // Ids go by stage and ignore the achievement's number: stage 16 in Europe is
    // "europe.stage_16".
    SetAchievements([&](int, int stage) { return Text::Format("{0}.stage_{1}", set, stage); });
}

void GameCenterMangerAOS::UnlockAchievement(int, const std::string& id) {
    Log::Info("GameCenterManagerAOS id : " + id);
    GameServices::Unlock(id, [](bool isSuccess) {
        Log::Info(Text::Format("GameCenterManager::Level_N_Clear(1)-> isSuccess : {0}", isSuccess));
    });
}

void GameCenterMangerAOS::ReportScore(int stage) {
    GameServices::ReportScore(stage, LeaderboardId, [](bool isSuccess) {
        Log::Info(Text::Format("GameCenterManager::Level_N_Clear(2)-> isSuccess : {0}", isSuccess));
    });
}
