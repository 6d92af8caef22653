#include <algorithm>
#include <set>

#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/UserInfo.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "server/offline/OfflineValidationDataManager.h"

// What becomes of all that the server hasn't answered when the player comes back from another device

// The next pull brings what was played there. So the cache is of no use, and neither are the changes that it has
// missed.
void OfflineValidationDataManager::MoveHere(const ServerDatas::UserInfo& before) {
    ServerModel::DeleteCacheFile();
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
    const auto& attributes = ServerModel::Instance().user_attr;
    if (attributes && !ReadUpload()) _state.logIndex = std::max(LogIndex(), attributes->tie);
}

// Whoever has only looked at the map there or here has left flags, which they don't miss.
std::string OfflineValidationDataManager::LossByMove(const ServerDatas::UserInfo& before) {
    LoadIfNeeded();
    if (before.log_fits) return "";
    std::set<int> stages;
    bool isPlayed = !_state.log.empty();
    const auto look = [&](const Json& records) {
        for (const auto& [collection, byId] : records.Members()) {
            isPlayed |= collection != OfflineState::NameOf(EServerModelType::user_flag_set);
            if (collection != OfflineState::NameOf(EServerModelType::stage_set)) continue;
            for (const auto& [stage, record] : byId.Members()) stages.insert(Text::ParseInt(stage).value_or(0));
        }
    };
    look(_state.records);
    if (const auto unanswered = ReadUpload(); unanswered && unanswered->logIndex > before.log_idx) {
        isPlayed |= !unanswered->offlineLog.empty();
        look(unanswered->data);
    }
    if (!isPlayed) return "";
    if (stages.empty()) return ProjectExtensions::Locale("MOVE_LOSES_PLAY");
    const int first = *stages.begin(), last = *stages.rbegin();
    if (first == last) return Text::Format(ProjectExtensions::Locale("MOVE_LOSES_STAGE"), first);
    return Text::Format(ProjectExtensions::Locale("MOVE_LOSES_STAGES"), first, last);
}
