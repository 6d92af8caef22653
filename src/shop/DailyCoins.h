#pragma once

#include <functional>

#include "server/UnseenRewards.h"

// The free coins that the cash shop has once a day. From the server's answer on they wait in UnseenRewards.
namespace DailyCoins {

void Take(std::function<void(bool isTaken)> onAnswered);
UnseenRewards::Reward Unseen();

// The game may have ended before the answer came. Called with the server's state of the shop, which may be older than
// the tap.
void FindLost();

}  // namespace DailyCoins
