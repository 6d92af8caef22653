#pragma once

#include "events/UnbuiltEvent.h"

// Not built: mission_event
namespace EventHelper {

class Halloween19 : public UnbuiltEvent<Halloween19> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::HALLOWEEN_19;
    static constexpr EventFacts FACTS{E_EventCategory::SkinCollection, "halloween_19"};

    int GetClearPoint() const { return 0; }  // for a cleared stage
    void LogPoint(int /*raceId*/, const std::string& /*reason*/, int /*diff*/, int /*total*/, bool /*sendingDirect*/) {}
    void LogMission(int /*raceId*/, const std::string& /*missionId*/, int /*diff*/, bool /*sendingDirect*/) {}
    std::vector<int> GetClearPointInfo() const { return {}; }  // all points of a clear, and the bonus among them
};

}  // namespace EventHelper
