#pragma once

#include "events/skin_collect/SkinCollect.h"

namespace EventHelper {

// Pumpkin eve. There is no last look.
class Halloween : public EventBaseSingleton<Halloween, SkinCollect> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::HALLOWEEN;
    static constexpr EventFacts FACTS{E_EventCategory::SkinCollection, "halloween"};

    const Feast& GetFeast() const override;

private:
    void DressButtons() const override;
};

}  // namespace EventHelper
