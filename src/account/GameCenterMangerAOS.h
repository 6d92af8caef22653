#pragma once

#include "account/GameCenterManager.h"
#include "core/platform/QorBuildSettings.h"
#include "core/platform/QorPaymentSettings.h"

// The game service of Android, whose console issues three sets of ids: for tests, for Europe and for everywhere else.
class GameCenterMangerAOS : public GameCenterManager {
public:
    explicit GameCenterMangerAOS(QorBuildSettings::DEPLOY deploy = QorBuildSettings::Deploy(),
                                 QorPaymentSettings::REGION group = QorPaymentSettings::BuildGroup());

private:
    void SetServiceAchivement(QorPaymentSettings::REGION inGroup);
    void UseIds(const std::string& set);

    void UnlockAchievement(int stage, const std::string& id) override;
    void ReportScore(int stage) override;
};
