#pragma once

#include <functional>
#include <memory>

#include "server/UnseenRewards.h"

namespace ServerStatics {
struct TargetedOffer;
}

// The coins for a look into a wrapped offer of the cash shop. From the server's answer on they wait in UnseenRewards.
namespace OpeningCoins {

void Open(const std::shared_ptr<ServerStatics::TargetedOffer>& offer, std::function<void(bool isOpen)> onAnswered);
UnseenRewards::Reward Unseen();

// The game may have ended before the answer came. Called with the server's state of the shop, which may be older than
// the tap.
void FindLost();

}  // namespace OpeningCoins
