#pragma once

#include "events/EventBase.h"

// Not built: the live events
namespace EventHelper {

// A team rolls a burrito together.
class Burrito : public EventBaseSingleton<Burrito> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::TEAM_BURRITO;
    bool BookmarkRequired() const { return false; }

    bool IsCollectablePoint(bool /*afterUpdated*/) const { return false; }
    int GetPoint() const { return 0; }  // for a cleared stage
};

}  // namespace EventHelper
