#pragma once

#include <functional>
#include <string>

#include "engine/Math.h"
#include "engine/objects/Object.h"
#include "engine/values/Json.h"
#include "server/calls/Call.h"

class QorPopup;

// Collecting what a round has brought, from the popup of a ranking. First the final standing is fetched, then the
// reward of that place is claimed, and only what the server has paid is shown. When a step fails, or the player isn't
// in the ranking, nothing changes: they can tap again, or leave.
//
//   RewardClaim{.popup = this,
//               .standing = [] { return calls; },  // that fetch the entry and the group
//               .showRank = [this] { return ShowStanding(); },
//               .claim = [](int rank, auto answered) { Server::Instance().regatta_reward(answered, rank, false); },
//               .settledRank = [] { return Regatta::SettledRank(); },
//               .prize = [](int rank) { return Regatta::PrizeOf(rank); },
//               .finish = [this] { Finish(); }}
//       .Start();
struct RewardClaim {
    Ref<QorPopup> popup;
    std::function<Json()> standing;
    std::function<void()> putBack;  // what those calls have emptied, when no answer comes; may be null
    std::function<int()> showRank;  // gives the player's place, 0 outside the ranking
    std::function<void(int rank, ServerCallback answered)> claim;
    std::function<int()> settledRank;  // that the player's entry has from then on; 0: the server hasn't paid yet
    std::function<std::string(int rank)> prize;  // "1:0:100"; "" for none
    std::function<void()> finish;                // all is done: the popup closes

    void Start() const;  // without a network it says so; while an answer is awaited nothing happens

    // The rewards over the whole screen; endless hearts explain themselves afterwards, and lead to the message box.
    // They jump from a place of the world, or from the screen's own.
    static void Show(const std::string& itemIds, std::function<void()> closed, Vector3 from = {});

private:
    void Claim() const;
};
