#pragma once

#include <functional>
#include <string>

#include "engine/Math.h"
#include "events/shared/races/GroupRace.h"

class QorPopup;

// Collecting what a race has brought, from its popup. First the final standing is fetched, then the reward of that
// place is claimed, and only what the server has paid is shown. When a step fails, or the player isn't in the ranking,
// nothing changes: they can tap again, or leave. A claim whose answer is lost is repeated, and LateRewards shows it.
//
//   RewardClaim{.popup = this,
//               .race = Regatta::It(),
//               .raceId = e->subevent_id,
//               .showRank = [this] { return ShowFinalStanding(); },
//               .showReward = [this] { ShowReward(); }}
//       .Start();
struct RewardClaim {
    Ref<QorPopup> popup;
    EventHelper::GroupRace& race;
    int raceId;
    std::function<int()> showRank;     // gives the player's place, 0 outside the ranking
    std::function<void()> showReward;  // all is done: the popup closes afterwards

    void Start() const;  // without a network it says so; while an answer is awaited nothing happens

    // The rewards, "1:0:100", over the whole screen; endless hearts explain themselves afterwards, and lead to the
    // message box. They jump from a place of the world, or from the screen's own. Without any it goes on at once.
    static void Show(const std::string& itemIds, std::function<void()> closed, Vector3 from = {});
    static void ExplainEndlessHearts(const std::string& itemIds,
                                     std::function<void()> closed = {});  // if there are any

private:
    void Claim() const;
    void ShowPaid() const;
};
