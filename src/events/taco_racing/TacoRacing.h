#pragma once

#include <memory>
#include <utility>

#include "events/UnbuiltEvent.h"

namespace ServerDatas {
struct GroupRaceInfo;
}

// Not built: taco_racing
namespace EventHelper {

// Players race for the most tacos.
class TacoRacing : public UnbuiltEvent<TacoRacing> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::TACO_RACING;
    static constexpr EventFacts FACTS{E_EventCategory::CommonCompetition, "racing",
                                      "taco_racing_reward_time",          72,
                                      OverRankPush::Taco_Other,           OverRankPush::Taco_Top};

    bool IsAvailableStage() const { return false; }  // the stage at hand counts for the race

    // The player's rank from 1, 0 outside a group; and the group, the best first.
    std::pair<int, std::vector<std::shared_ptr<ServerDatas::GroupRaceInfo>>> GetSortedUsers() const { return {}; }
};

}  // namespace EventHelper
