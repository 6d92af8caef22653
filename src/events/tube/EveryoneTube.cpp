#include "events/tube/EveryoneTube.h"

#include <algorithm>
#include <tuple>

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/tube/TubeInfo.h"
#include "data/model/records/tube/TubeUserInfo.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/Log.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"
#include "server/Server.h"
#include "stage/tube/EveryoneTubeManager.h"

using ExtensionMethod::IntValue;

namespace EventHelper {

int EveryoneTube::GetRaceID() const {
    const Rounds seasons = Get(false, false);
    return seasons.empty() ? 0 : seasons.front()->subevent_id;
}

EveryoneTube::Ranking EveryoneTube::GetSortedUsers() {
    Ranking members;
    for (const auto& [id, member] : ServerModel::Instance().tube_info_set) members.push_back(member);
    std::ranges::stable_sort(members, {}, [](const auto& member) {
        const bool hasDate = !ExtensionMethod::IsNullOrEmpty(member->updated);
        const auto date = DateTime::Parse(hasDate ? member->updated : member->created);
        return std::tuple(-IntValue(member->cnt), !hasDate, date.value_or(DateTime()));
    });
    return members;
}

int EveryoneTube::GetRaceRank() {
    const Ranking members = GetSortedUsers();
    const auto mine = std::ranges::find(members, ServerModel::Instance().user_id(), &ServerDatas::TubeInfo::user_id);
    return mine == members.end() ? 0 : int(mine - members.begin()) + 1;
}

void EveryoneTube::UpdateResult(Json& outJson) const {
    const EveryoneTubeManager& run = EveryoneTubeManager::it();
    if (!run.IsPlaying()) return;
    const auto likes = Text::Split(run.GetLikeCountResult(), ':');
    if (likes.size() != 2) return Log::Error("EventHelper::UpdateClear(Evr1Tube) result is wrong data");
    const ServerModel& player = ServerModel::Instance();
    const int race = player.tube_info ? IntValue(player.tube_info->race_id) : GetRaceID();
    const std::string key = player.tube_user_info ? player.tube_user_info->game_key : "";
    const auto call = Server::Instance().tube_endgame({}, race, key, IntValue(likes[1]), run.GetItemResult(), true);
    outJson.Add(call.PublishToJsonClass());
}

}  // namespace EventHelper
