#pragma once

#include "events/EventBase.h"
#include "server/UnseenRewards.h"

namespace EventHelper {

// An event whose rewards are rows of a table. The device itself pays each of them, once, so that it works without a
// network; the server hears of it later.
//
//   class Kites : public EventBaseSingleton<Kites, SheetRewardEvent> { ... };
//   if (ServerAPI_reward(round, FOR_THREE_KITES)) co_await Co_ShowReward(Unseen(round, FOR_THREE_KITES));
class SheetRewardEvent : public EventBase {
public:
    void ServerAPI_info(int raceId) const;                  // looks up anew what the player has taken
    bool ServerAPI_reward(int raceId, int rewardId) const;  // false when they have it already, or there is no such row
    UnseenRewards::Reward Unseen(int raceId, int rewardId) const;  // its goods, for the popup that shows them
    bool IsTaken(int raceId, int rewardId) const;
    void UpdateTaken() const;  // looks that up for the round that runs or waits for its rewards

    // What was earned before a round ended and not handed over by then. An arrival on the map pays it, and shows it.
    void PayForEndedRounds() const;

protected:
    using Round = ServerStatics::PermanentEvent;
    std::vector<std::shared_ptr<Round>> EndedRounds() const;              // that the schedule still has
    virtual std::vector<int> EarnedIn(const Round&) const { return {}; }  // ids of rewards, whether taken or not

    // The table of the rows. Another one needs a line in OfflineRewards.cpp.
    virtual const char* REWARD_SHEET_NAME() const { return "skin_collect_reward"; }
};

}  // namespace EventHelper
