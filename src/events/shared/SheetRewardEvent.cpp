#include "events/shared/SheetRewardEvent.h"

#include <algorithm>

#include "data/model/PlayerFlag.h"
#include "data/model/ServerModel.h"
#include "data/model/records/messages/RewardInfo.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/values/Text.h"
#include "server/Server.h"
#include "server/offline/OfflineValidationDataManager.h"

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

// "7|8": rounds in which the player may have earned something that isn't paid yet. The schedule only has the last two
// that have begun, and whoever was away for weeks comes back when theirs isn't among them.
static constexpr PlayerFlag<std::string> OPEN_ROUNDS{"OPEN_ROUNDS_{0}", ETogether::BAR_LIST};

static std::vector<std::string> OpenRounds(int event) {
    auto rounds = Text::Split(OPEN_ROUNDS.Of(event).Get(), '|');
    std::erase(rounds, "");
    return rounds;
}

static bool BeginsByTomorrow(const ServerStatics::PermanentEvent& round) {
    return round.start_date - round.serverTimeLocalOrGmt() < TimeSpan::FromDays(1);
}

// The history of rewards goes no further back than the schedule. So a round that was paid is closed in the same save.
void SheetRewardEvent::PayForEndedRounds() const {
    auto open = OpenRounds(EventId());
    const auto before = open;
    auto ended = EndedRounds();
    std::vector<std::string> scheduled;
    for (const auto& [id, round] : Statics::Instance().permanent_event) {
        if (round->event_id != EventId()) continue;
        const std::string& number = scheduled.emplace_back(Text::From(round->subevent_id));
        if (round->GetLeftTime() >= TimeSpan() && BeginsByTomorrow(*round) && std::ranges::count(open, number) == 0)
            open.push_back(number);
    }
    for (const std::string& number : before) {
        if (std::ranges::count(scheduled, number) > 0) continue;
        const auto& gone = ended.emplace_back(std::make_shared<Round>());
        gone->event_id = EventId();
        gone->subevent_id = Text::ParseInt(number).value_or(0);
    }

    const OfflineValidationDataManager::OneChange change(false);  // usually there is none
    for (const auto& round : ended) {
        for (const int reward : EarnedIn(*round)) ServerAPI_reward(round->subevent_id, reward);
        if (!Owes(*round)) std::erase(open, Text::From(round->subevent_id));
    }
    if (open != before) OPEN_ROUNDS.Of(EventId()).Set(Text::Join(open, "|"));
}

void SheetRewardEvent::UpdateTaken() const {
    if (!PreCheckedEvents.empty()) ServerAPI_info(PreCheckedEvents.front()->subevent_id);
}

}  // namespace EventHelper
