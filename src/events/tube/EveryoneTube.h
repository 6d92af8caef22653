#pragma once

#include <memory>
#include <vector>

#include "events/UnbuiltEvent.h"

namespace ServerDatas {
struct TubeInfo;
}

// Not built: the season of the tube
namespace EventHelper {

// The race for the most likes in one tube run.
class EveryoneTube : public UnbuiltEvent<EveryoneTube> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::EVERYONE_TUBE_EVENT;
    static constexpr EventFacts FACTS{E_EventCategory::Unclassified, "everyone_tube", "tube_reward_time", 24};

    bool IsActive() const override { return !Get(true, false).empty(); }
    int GetRaceID() const;  // of the present season; 0 for none

    // The group: more likes first, then who had them earlier.
    using Ranking = std::vector<std::shared_ptr<ServerDatas::TubeInfo>>;
    static Ranking GetSortedUsers();
    static int GetRaceRank();  // the player's place from 1; 0 outside the group

    // A run ends with a failure or an exit.
    void UpdateFail(Json& outJson, bool) override { UpdateResult(outJson); }
    void UpdateExit(Json& outJson) override { UpdateResult(outJson); }

private:
    void UpdateResult(Json& outJson) const;
};

}  // namespace EventHelper
