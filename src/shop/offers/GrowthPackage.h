#pragma once

#include "data/statics/Statics.h"
#include "data/statics/Systems.h"
#include "data/statics/events/PermanentEvent.h"
#include "events/UnbuiltEvent.h"

// Not built: the growth package
namespace EventHelper {

// A package whose rewards come as the player clears stages.
class GrowthPackage : public UnbuiltEvent<GrowthPackage> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::GROWTH_PACKAGE;
    static constexpr EventFacts FACTS{E_EventCategory::Offer, "growth", "growth_reward_time", 168};

    auto Get(bool uiOutOrEndTime) const { return EventBase::Get(uiOutOrEndTime, false); }
    bool IsJoin(const ServerStatics::PermanentEvent& round) const { return HasDateData(round.subevent_id); }
    DateTime GetEndTime(const ServerStatics::PermanentEvent& round) const;  // DateTime() until they have joined
    int GetCompletedRewardCount(const ServerStatics::PermanentEvent& round) const;
    bool IsCompletedAll(const ServerStatics::PermanentEvent& round) const {
        return GetCompletedRewardCount(round) >= RewardMax();
    }
    static int RewardMax() { return ExtensionMethod::Get(Statics::Instance().systems, "growth_reward_max", 4); }
    static std::string RewardItems() {  // of one card
        return ExtensionMethod::Get(Statics::Instance().systems, "growth_reward", "1:0:2000");
    }
};

}  // namespace EventHelper
