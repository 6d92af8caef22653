#pragma once

#include "events/skin_collect/SkinCollect.h"

namespace EventHelper {

// The frost market.
class Christmas : public EventBaseSingleton<Christmas, SkinCollect> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::CHRISTMAS_EVENT;
    static constexpr EventFacts FACTS{E_EventCategory::SkinCollection, "christmas"};

    const Feast& GetFeast() const override;

private:
    std::string FinalRewardSkinInfo() const override;
    void DressButtons() const override;
};

}  // namespace EventHelper
