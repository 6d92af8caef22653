#include "events/shared/SheetReward.h"

#include "server/Server.h"

namespace EventHelper {

void ClaimSheetReward(std::function<void(bool isGranted)> callback, const std::string& campaignKey, int rewardId,
                      const std::string& sheet) {
    bool isGranted = false;  // known at once, while the batch only says whether the server was reached
    const auto note = [&](bool isSuccess) { isGranted = isSuccess; };
    Json calls = Json::Array();
    calls.Add(Server::Instance().wreward({}, campaignKey, true).PublishToJsonClass());
    calls.Add(Server::Instance().wreward_reward(note, campaignKey, rewardId, sheet, true).PublishToJsonClass());
    Server::Instance().batch([=](bool) { callback(isGranted); }, calls);
}

}  // namespace EventHelper
