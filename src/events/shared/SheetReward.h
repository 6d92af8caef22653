#pragma once

#include <functional>
#include <string>

namespace EventHelper {

// Grants a reward of the tables that the device itself may pay: skin_collect_reward, valentine and the like. It works
// without a network, and the server hears of it later. The answer says whether it was granted: each is, once.
void ClaimSheetReward(std::function<void(bool isGranted)> callback, const std::string& campaignKey, int rewardId,
                      const std::string& sheet);

}  // namespace EventHelper
