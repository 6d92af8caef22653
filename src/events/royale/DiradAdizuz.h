#pragma once

#include "events/UnbuiltEvent.h"

// Not built: royale
namespace EventHelper {

// The laser royale of the teams.
class DiradAdizuz : public UnbuiltEvent<DiradAdizuz> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::LAZER_ROYALE;
    static constexpr EventFacts FACTS{E_EventCategory::CommonCompetition,
                                      "lazer_royale",
                                      "royale_reward_time",
                                      48,
                                      OverRankPush::None,
                                      OverRankPush::Royale_Top};

    static int PersonalMissionGoal();
};

}  // namespace EventHelper
