#pragma once

#include "events/EventBase.h"

// Not built: the live events
namespace EventHelper {

// Players race for the most tacos.
class TacoRacing : public EventBaseSingleton<TacoRacing> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::TACO_RACING;
};

}  // namespace EventHelper
