#include "events/shared/SheetRewardEvent.h"

#include "data/model/ServerModel.h"
#include "data/model/records/messages/RewardInfo.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/values/Text.h"
#include "server/Server.h"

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

bool SheetRewardEvent::IsTaken(int raceId, int rewardId) const {
    const auto ofThisRound = ServerModel::Instance().reward_info_set_set.Find(GetCampaignKey(raceId));
    return ofThisRound && ofThisRound->Has(Text::From(rewardId));
}

void SheetRewardEvent::UpdateTaken() const {
    if (!PreCheckedEvents.empty()) ServerAPI_info(PreCheckedEvents.front()->subevent_id);
}

}  // namespace EventHelper
