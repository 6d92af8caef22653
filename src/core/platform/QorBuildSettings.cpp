/*
 * Keeps the deploy level, the versions and the build data in one record, read from a JSON resource
 * on first use. The level picks which of three sets of versions is given out, so changing it
 * changes the versions too. Setters alter the record in memory only, and their changes end with
 * the program.
 */
#include "core/platform/QorBuildSettings.h"

#include <cstdlib>

#include "app/StartOptions.h"
#include "core/GameConfig.h"
#include "engine/files/Resources.h"
#include "engine/values/FieldsJson.h"

namespace {

using DEPLOY = QorBuildSettings::DEPLOY;

struct BuildSettings {
    DEPLOY deploy = DEPLOY::DEV;
    std::string dev_clientVersion, stage_clientVersion, service_clientVersion;
    int dev_marketVersion = 0, stage_marketVersion = 0, service_marketVersion = 0;
    std::string build_time, build_machine;
    bool parlo_inspection_mode = false;

    // Reading the JSON reaches the members through this list, so a new setting has to be added
    // here as well.
    void Describe(Fields& field) {
        FIELDS(field, deploy, dev_clientVersion, dev_marketVersion, stage_clientVersion, stage_marketVersion,
               service_clientVersion, service_marketVersion, build_time, build_machine, parlo_inspection_mode);
    }
};

BuildSettings& Build() {
    // Runs once, at the first call. If reading throws, the record stays unmade and the next call
    // tries again.
    static BuildSettings settings = [] {
        BuildSettings read;
        FromJson(Json::Parse(Resources::Text("settings/BuildSettings")), read);
        // Set after the read, so that it wins over the level in the resource.
        if (StartOptions::isForPlayers) read.deploy = DEPLOY::SERVICE;
        return read;
    }();
    return settings;
}

}  // namespace

DEPLOY QorBuildSettings::Deploy() { return Build().deploy; }
std::string QorBuildSettings::DEPLOY_LEVEL() { return std::string(NameOf(Deploy())); }
// DEV and DEV_STABLE both become "DEV"; the other levels keep their own names.
std::string QorBuildSettings::REFINED_DEPLOY_LEVEL() { return IsDev() ? "DEV" : DEPLOY_LEVEL(); }
bool QorBuildSettings::IsDev() { return Deploy() == DEPLOY::DEV || Deploy() == DEPLOY::DEV_STABLE; }
bool QorBuildSettings::IsStage() { return Deploy() == DEPLOY::STAGE; }
bool QorBuildSettings::IsService() { return Deploy() == DEPLOY::SERVICE; }

std::string QorBuildSettings::CLIENT_VERSION() {
    const BuildSettings& build = Build();
    // A level that is neither for development nor SERVICE takes the stage version.
    return IsDev() ? build.dev_clientVersion : IsService() ? build.service_clientVersion : build.stage_clientVersion;
}

int QorBuildSettings::MARKET_VERSION() {
    const BuildSettings& build = Build();
    return IsDev() ? build.dev_marketVersion : IsService() ? build.service_marketVersion : build.stage_marketVersion;
}

void QorBuildSettings::ChangeClientVersionAndMarketVersion(const std::string& clientVersion, int marketVersion) {
    BuildSettings& build = Build();
    // All three sets are overwritten, so the new version also holds after the level changes.
    build.dev_clientVersion = build.stage_clientVersion = build.service_clientVersion = clientVersion;
    build.dev_marketVersion = build.stage_marketVersion = build.service_marketVersion = marketVersion;
}

std::string QorBuildSettings::BUILD_TIME() { return Build().build_time; }
std::string QorBuildSettings::BUILD_MACHINE() { return Build().build_machine; }

bool QorBuildSettings::PARLO_INSPECTION_MODE() { return Build().parlo_inspection_mode; }
void QorBuildSettings::SetPARLO_INSPECTION_MODE(bool on) { Build().parlo_inspection_mode = on; }

void QorBuildSettings::SetDeployForInGameTester(DEPLOY deploy) {
    if (GameConfig::INGAME_TESTER) Build().deploy = deploy;
}

std::string QorBuildSettings::SLACK_CHANNEL_URL() {
    // The service level never reads the environment. A variable that isn't set gives null, which
    // must not reach std::string, so it becomes an empty text.
    const char* address = IsService() ? nullptr : std::getenv("GAME_ERROR_CHANNEL");
    return address ? address : "";
}
