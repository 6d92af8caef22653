/*
 * Passes every flag write on to the offline manager's SetUserFlag.
 */
#include "data/model/PlayerFlag.h"

#include "server/offline/OfflineValidationDataManager.h"

void UserFlagExtension::Write(const std::string& key, const std::string& value, ETogether how) {
    OfflineValidationDataManager::Instance().SetUserFlag(key, value, true, how);
}
