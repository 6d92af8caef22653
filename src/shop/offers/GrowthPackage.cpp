#include "shop/offers/GrowthPackage.h"

#include "server/offline/OfflineValidationDataManager.h"

namespace EventHelper {

DateTime GrowthPackage::GetEndTime(const ServerStatics::PermanentEvent& round) const {
    return IsJoin(round) ? GetDateData(round.subevent_id).AddHours(RewardTime()) : DateTime();
}

int GrowthPackage::GetCompletedRewardCount(const ServerStatics::PermanentEvent& round) const {
    const auto& offlineLog = OfflineValidationDataManager::Instance();
    return int(offlineLog.GetHvnRewardsHistory(GetCampaignKey(round.subevent_id)).size());
}

}  // namespace EventHelper
