#pragma once

#include "data/statics/Statics.h"
#include "data/statics/Systems.h"
#include "events/EventBase.h"
#include "events/PermanentEventExtension.h"

// Not built: the live events
namespace EventHelper {

// A package whose rewards come as the player clears stages.
class GrowthPackage : public EventBaseSingleton<GrowthPackage> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::GROWTH_PACKAGE;

    auto Get(bool uiOutOrEndTime) const { return EventBase::Get(uiOutOrEndTime, false); }
    static std::string RewardItems() {  // of one card
        return ExtensionMethod::Get(Statics::Instance().systems, "growth_reward", "1:0:2000");
    }
};

}  // namespace EventHelper
