#include <algorithm>

#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/UserInfo.h"
#include "locale/ProjectExtensions.h"
#include "server/offline/OfflineValidationDataManager.h"

// What becomes of all that the server hasn't answered when the player comes back from another device

// The next pull brings what was played there. So the cache is of no use, and neither are the changes that it has
// missed.
void OfflineValidationDataManager::MoveHere(const ServerDatas::UserInfo& before) {
    ServerModel::DeleteCacheFile();
    const auto attributes = ServerModel::Instance().user_attr;  // of the login; loading may bring older ones
    LoadIfNeeded();
    if (!_isLoaded || before.device_id == ServerModel::Instance().user_info->device_id) return;
    const OneChange change(false);
    _isSaveDue = true;
    _state.ForgetCached();
    const auto unanswered = ReadUpload();
    const bool isBooked = unanswered && unanswered->logIndex <= before.log_idx;
    if (!before.log_fits) {
        std::erase_if(_state.keptCalls, [&](const KeptCall& call) { return call.logIndex > before.log_idx; });
        _state.ClearPending();
    }
    if (isBooked || !before.log_fits) DeleteLatestOfflineData();
    if (attributes && !ReadUpload()) _state.logIndex = std::max(LogIndex(), attributes->tie);
}

// Whoever has only looked at the map there or here has left flags, which they don't miss. Cleared stages are noted, and
// booked anew (InGameDataManager::NotedClears).
std::string OfflineValidationDataManager::LossByMove(const ServerDatas::UserInfo& before) {
    LoadIfNeeded();
    if (before.log_fits) return "";
    bool isPlayed = !_state.log.empty(), isAnyStageCleared = false;
    const auto look = [&](const Json& records) {
        for (const auto& [collection, byId] : records.Members()) {
            isPlayed |= collection != OfflineState::NameOf(EServerModelType::user_flag_set);
            isAnyStageCleared |= collection == OfflineState::NameOf(EServerModelType::stage_set);
        }
    };
    look(_state.records);
    if (const auto unanswered = ReadUpload(); unanswered && unanswered->logIndex > before.log_idx) {
        isPlayed |= !unanswered->offlineLog.empty();
        look(unanswered->data);
    }
    if (!isPlayed) return "";
    return ProjectExtensions::Locale(isAnyStageCleared ? "MOVE_KEEPS_STAGES" : "MOVE_LOSES_PLAY");
}
