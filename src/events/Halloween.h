#pragma once

#include "events/EventBase.h"

namespace EventHelper {

class Halloween : public EventBaseSingleton<Halloween> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::HALLOWEEN;
};

}  // namespace EventHelper
