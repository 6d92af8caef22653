/*
 * Collects the kind of warning, the stage, the episode id, the caller's numbers and the call stack
 * in one JSON object and sends it to the server's statistics log. It does so only in builds whose
 * deploy level the setting names; elsewhere Send returns before it gathers anything.
 */
#include "puzzle/InGameWarning.h"

#include <string>

#include "core/platform/QorBuildSettings.h"
#include "data/statics/Setting.h"
#include "engine/Log.h"
#include "puzzle/goals/MissionManager.h"
#include "server/Server.h"
#include "stage/records/InGameDataManager.h"

// The builds that report a board in a state that can't be
static constexpr Setting INGAME_ACTIVATE_SET_BLOCK_ERROR_LOG{"ingame_activate_set_block_error_log",
                                                             "DEV,DEV_STABLE,STAGE"};

void InGameWarning::Send(const char* type, std::initializer_list<std::pair<const char*, int>> details) {
    const std::string deploys = INGAME_ACTIVATE_SET_BLOCK_ERROR_LOG();
    // This looks for a piece of text, not for a whole list entry: DEV is found in
    // "DEV,DEV_STABLE,STAGE", but would also be found in a list with DEV_STABLE alone.
    if (deploys.find(QorBuildSettings::DEPLOY_LEVEL()) == std::string::npos) return;

    Json values = Json::Object();
    values.Set("type", type)
        .Set("lv", std::to_string(MissionManager::it().TrimmedStageId()))
        .Set("ep", std::to_string(InGameDataManager::it().CurrentEpId()));
    for (const auto& [key, value] : details) values.Set(key, std::to_string(value));
    values.Set("stacktrace", Log::CallStack()).Set("ver", QorBuildSettings::CLIENT_VERSION());
    Server::Instance().logs_stats({}, "INGAME_WARNING", values, false);
}
