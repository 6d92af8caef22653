#include <algorithm>
#include <utility>
#include <vector>

#include "core/platform/QORCommon.h"
#include "data/AskEvents.h"
#include "data/model/LastReply.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/UserFlag.h"
#include "data/model/records/UserInfo.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "server/KeptCalls.h"
#include "server/UnseenRewards.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "server/offline/RewardsWithoutLog.h"

// What becomes of all that the server hasn't answered when the player comes back from another device

static constexpr const char* FLAGS = "user_flag_set";

// With all flags but one: what the server has paid belongs to the player, who has yet to see it.
static void DropPending(OfflineState& state, const std::string& unbookedLog, const Json& unbookedFlags) {
    const std::string rewards(UnseenRewards::FLAG);
    const Json changed = state.records[FLAGS][rewards], flag = changed ? changed : unbookedFlags[rewards];
    const std::string log = unbookedLog + state.log;
    const auto flags = std::exchange(state.knownFlags, {});
    state.ClearPending();
    const OfflineState::KnownFlag* known = flags.Find(rewards);
    if (!known || !flag) return;
    state.knownFlags.Set(rewards, *known);
    const std::string here = UnseenRewards::WithoutLog(known->value, flag["value"].AsText(), log);
    state.SetRecord(FLAGS, rewards, Json(flag).Set("value", here));
}

// The next pull brings what was played there. So the cache is of no use, and neither are the changes that it has
// missed.
void OfflineValidationDataManager::MoveHere(const ServerDatas::UserInfo& before) {
    ServerModel::DeleteCacheFile();
    const auto attributes = ServerModel::Instance().user_attr;  // of the login; loading may bring older ones
    LoadIfNeeded();
    if (!_isLoaded || before.device_id == QORCommon::DeviceUniqueIdentifier()) return;
    const OneChange change(false);
    _isSaveDue = true;
    _state.ForgetCached();
    const auto unanswered = ReadUpload();
    const bool isBooked = unanswered && unanswered->logIndex <= before.log_idx;
    if (isBooked) _state.OnBooked(unanswered->data);
    if (!before.log_fits) {
        std::erase_if(_state.keptCalls, [&](const KeptCall& call) { return call.logIndex > before.log_idx; });
        const bool isDropped = unanswered && !isBooked;
        DropPending(_state, isDropped ? unanswered->offlineLog : "", isDropped ? unanswered->data[FLAGS] : Json());
    }
    if (isBooked || !before.log_fits) DeleteLatestOfflineData();
    if (attributes && !ReadUpload()) _state.logIndex = std::max(LogIndex(), attributes->tie);
    JoinFlags(LastReply::Instance().data[FLAGS], before.log_idx);
}

// The server's flags are those of the other device. What comes of both goes out with the pending changes, and no longer
// with an upload that isn't booked yet. From then on those flags are known, so that doing it again changes nothing.
void OfflineValidationDataManager::JoinFlags(const Json& there, std::int64_t bookedUpload) {
    if (!there.IsObject()) return;
    ServerModel& model = ServerModel::Instance();
    const auto unanswered = ReadUpload();
    if (unanswered) model.Apply(FLAGS, unanswered->data[FLAGS]);
    model.Apply(FLAGS, _state.records[FLAGS]);

    const auto versionsOf = [&](const std::string& key, const OfflineState::KnownFlag& known) {
        const auto own = UserFlagExtension::Get(model.user_flag_set, key);
        const Json other = there[key];
        return FlagVersions{known.value, own ? own->value : "", other["value"].AsText(),
                            own && Text::ParseDouble(own->updated) >= Text::ParseDouble(other["updated"].View())};
    };
    const auto flags = _state.knownFlags;
    if (std::ranges::any_of(
            flags, [&](const auto& flag) { return versionsOf(flag.key, flag.value).IsTakenTwice(flag.value.how); }))
        KeptCalls::TakeBack(bookedUpload);

    std::vector<std::pair<std::string, FlagVersions::RoundPoints>> late;
    for (const auto& [key, known] : flags) {
        const OfflineState::KnownFlag other{there[key]["value"].AsText(), there[key]["updated"].AsText(), known.how};
        if (other.value == known.value && other.updated == known.updated) continue;
        const FlagVersions versions = versionsOf(key, known);
        if (const auto points = versions.LeftBehind(known.how); points.points != 0) late.emplace_back(key, points);
        SetUserFlag(key, versions.Together(key, known.how), false, known.how);
        _state.knownFlags.Set(key, other);
        if (unanswered && unanswered->data[FLAGS].Remove(key)) _unwrittenUpload = unanswered;
    }
    for (const auto& [key, points] : late) AskEvents::AddLatePoints(key, points.round, points.points);
}

// Whoever has only looked at the map there or here has left flags, which they don't miss. Cleared stages are noted, and
// booked anew (InGameDataManager::NotedClears).
std::string OfflineValidationDataManager::LossByMove(const ServerDatas::UserInfo& before) {
    LoadIfNeeded();
    if (before.log_fits) return "";
    bool isPlayed = !_state.log.empty(), isAnyStageCleared = false;
    const auto look = [&](const Json& records) {
        for (const auto& [collection, byId] : records.Members()) {
            isPlayed |= collection != FLAGS;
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
