#pragma once

#include "events/EventBase.h"

namespace EventHelper {

// An event whose rewards are rows of a table. The device itself pays each of them, once, so that it works without a
// network; the server hears of it later.
//
//   class Kites : public EventBaseSingleton<Kites, SheetRewardEvent> { ... };
//   if (ServerAPI_reward(round, FOR_THREE_KITES)) co_await Co_ShowReward();
class SheetRewardEvent : public EventBase {
public:
    void ServerAPI_info(int raceId) const;                  // looks up anew what the player has taken
    bool ServerAPI_reward(int raceId, int rewardId) const;  // false when they have it already, or there is no such row
    bool IsTaken(int raceId, int rewardId) const;
    void UpdateTaken() const;  // looks that up for the round that runs or waits for its rewards

protected:
    // The table of the rows. Another one needs a line in OfflineRewards.cpp.
    virtual const char* REWARD_SHEET_NAME() const { return "skin_collect_reward"; }
};

}  // namespace EventHelper
