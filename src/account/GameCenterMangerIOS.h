/*
 * Gives GameCenterManager its iOS calls and the ids they need, which depend on the deployment and
 * region passed to the constructor.
 */
#pragma once

#include "account/GameCenterManager.h"
#include "core/platform/QorBuildSettings.h"
#include "core/platform/QorPaymentSettings.h"

// The game service of iOS, where the game names its ids itself: "achievement_eu_1.stage".
class GameCenterMangerIOS : public GameCenterManager {
public:
    explicit GameCenterMangerIOS(QorBuildSettings::DEPLOY deploy = QorBuildSettings::Deploy(),
                                 QorPaymentSettings::REGION group = QorPaymentSettings::BuildGroup());

private:
    static std::string GetMidString(QorPaymentSettings::REGION inCountry);
    // Either part may be empty: in service outside Europe both are, which gives "leaderboard_1".
    void UseIds(const std::string& middle, const std::string& ending);

    void UnlockAchievement(int stage, const std::string& id) override;
    void ReportScore(int stage) override;
};
