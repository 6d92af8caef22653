#include "events/shared/SheetRewardEvent.h"

#include <algorithm>

#include "data/model/ServerModel.h"
#include "data/model/records/messages/RewardInfo.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/values/Text.h"
#include "server/Server.h"

namespace EventHelper {

void SheetRewardEvent::ServerAPI_info(int raceId) const {
    Server::Instance().wreward({}, GetCampaignKey(raceId), false);
}

bool SheetRewardEvent::ServerAPI_reward(int raceId, int rewardId) const {
    bool isGranted = false;  // the device answers at once
    Server::Instance().wreward_reward([&](bool isSuccess) { isGranted = isSuccess; }, GetCampaignKey(raceId), rewardId,
                                      REWARD_SHEET_NAME(), false);
    return isGranted;
}

UnseenRewards::Reward SheetRewardEvent::Unseen(int raceId, int rewardId) const {
    return UnseenRewards::Of(Text::Format("{0}_{1}", GetCampaignKey(raceId), rewardId));
}

bool SheetRewardEvent::IsTaken(int raceId, int rewardId) const {
    const auto ofThisRound = ServerModel::Instance().reward_info_set_set.Find(GetCampaignKey(raceId));
    return ofThisRound && ofThisRound->Has(Text::From(rewardId));
}

// A number may go on in the next round.
std::vector<std::shared_ptr<SheetRewardEvent::Round>> SheetRewardEvent::EndedRounds() const {
    std::vector<std::shared_ptr<Round>> ended;
    const auto& schedule = Statics::Instance().permanent_event;
    const auto isOver = [](const Round& round) { return round.GetLeftTime() < TimeSpan(); };
    for (const auto& [id, round] : schedule)
        if (round->event_id == EventId() && isOver(*round)) ended.push_back(round);
    std::erase_if(ended, [&](const auto& round) {
        return std::ranges::any_of(schedule, [&](const auto& other) {
            const Round& row = *other.value;
            return row.event_id == EventId() && row.subevent_id == round->subevent_id && !isOver(row);
        });
    });
    return ended;
}

void SheetRewardEvent::PayForEndedRounds() const {
    for (const auto& round : EndedRounds())
        for (const int reward : EarnedIn(*round)) ServerAPI_reward(round->subevent_id, reward);
}

void SheetRewardEvent::UpdateTaken() const {
    if (!PreCheckedEvents.empty()) ServerAPI_info(PreCheckedEvents.front()->subevent_id);
}

}  // namespace EventHelper
