#pragma once

#include "events/skin_collect/SkinCollect.h"

namespace EventHelper {

// Blossom days.
class Spring : public EventBaseSingleton<Spring, SkinCollect> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::SPRING_EVENT;
    static constexpr EventFacts FACTS{E_EventCategory::SkinCollection, "spring"};

    const Feast& GetFeast() const override;

private:
    std::string FinalRewardSkinInfo() const override;
};

}  // namespace EventHelper
