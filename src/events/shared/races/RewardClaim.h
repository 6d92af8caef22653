#pragma once

#include <functional>
#include <string>

#include "engine/Math.h"
#include "events/shared/races/GroupRace.h"
#include "server/UnseenRewards.h"

class QorPopup;

// Collecting what a race has brought, from its popup. First the final standing is fetched, then the reward of that
// place is claimed, and only what the server has paid is shown. When a step fails, or the player isn't in the ranking,
// nothing changes: they can tap again, or leave. A claim whose answer is lost is repeated, and the next arrival on the
// map shows what it has brought.
//
//   RewardClaim{.popup = this,
//               .race = Regatta::It(),
//               .raceId = e->subevent_id,
//               .showRank = [this] { return ShowFinalStanding(); },
//               .showReward = [this](const UnseenRewards::Reward& prize) { ShowReward(prize); }}
//       .Start();
struct RewardClaim {
    Ref<QorPopup> popup;
    EventHelper::GroupRace& race;
    int raceId;
    std::function<int()> showRank;  // gives the player's place, 0 outside the ranking
    // There may be none. All is done then, and the popup closes afterwards.
    std::function<void(const UnseenRewards::Reward& prize)> showReward;

    void Start() const;  // without a network it says so; while an answer is awaited nothing happens

    // A reward over the whole screen; endless hearts explain themselves afterwards, and lead to the message box.
    // It jumps from a place of the world, or from the screen's own. The title is a text key. Without a reward it goes
    // on at once.
    static void Show(const UnseenRewards::Reward& reward, std::function<void()> closed, Vector3 from = {},
                     const char* title = nullptr);
    static void ExplainEndlessHearts(const std::string& itemIds,
                                     std::function<void()> closed = {});  // if there are any

private:
    void Claim() const;
    void ShowPaid() const;
};
