#pragma once

#include <algorithm>
#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/tube/TubeInfo.h"
#include "data/model/records/tube/TubeUserInfo.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/values/Text.h"
#include "events/UnbuiltEvent.h"
#include "server/Server.h"
#include "stage/tube/EveryoneTubeManager.h"

// Not built: tube
namespace EventHelper {

// The race for the most likes in one tube run.
class EveryoneTube : public UnbuiltEvent<EveryoneTube> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::EVERYONE_TUBE_EVENT;
    static constexpr EventFacts FACTS{E_EventCategory::Unclassified, "everyone_tube", "tube_reward_time", 24};
    bool IsActive() const override { return !Get(true, false).empty(); }
    int GetRaceID() const { const auto rows = Get(false, false); return rows.empty() ? 0 : rows.front()->subevent_id; }
    using Ranking = std::vector<std::shared_ptr<ServerDatas::TubeInfo>>;
    Ranking GetSortedUsers() const {
        Ranking members;
        for (const auto& [id, member] : ServerModel::Instance().tube_info_set) members.push_back(member);
        std::ranges::stable_sort(members, {}, [](const auto& member) { return -ExtensionMethod::IntValue(member->cnt); });
        return members;
    }
    int GetRaceRank() const {
        const Ranking members = GetSortedUsers();
        const auto mine = std::ranges::find(members, ServerModel::Instance().user_id(), [](const auto& m) { return m->user_id; });
        return mine == members.end() ? 0 : int(mine - members.begin()) + 1;
    }
    void UpdateFail(Json& calls, bool) override { UpdateExit(calls); }
    void UpdateExit(Json& calls) override {
        const auto parts = Text::Split(EveryoneTubeManager::it().GetLikeCountResult(), ':');
        calls.Add(Server::Instance().tube_endgame({}, GetRaceID(), ServerModel::Instance().tube_user_info->game_key,
            ExtensionMethod::IntValue(parts[1]), EveryoneTubeManager::it().GetItemResult(), true).PublishToJsonClass());
    }
};

}  // namespace EventHelper
