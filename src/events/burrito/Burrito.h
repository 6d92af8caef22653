#pragma once

#include "events/UnbuiltEvent.h"

// Not built: burrito
namespace EventHelper {

// A team rolls a burrito together.
class Burrito : public UnbuiltEvent<Burrito> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::TEAM_BURRITO;
    static constexpr EventFacts FACTS{E_EventCategory::Unclassified, "team_burrito"};
    bool BookmarkRequired() const { return false; }
    bool IsBurritoBlockActivatable() const { return false; }  // the team has done its part

    void OnJoinTeam(int /*teamId*/) {}
    void ResetUserData() {}  // the player has left their team

    bool IsCollectablePoint(bool /*afterUpdated*/) const { return false; }
    int GetPoint() const { return 0; }  // for a cleared stage

    bool IsOfflineMode = false;                          // as last found
    bool HasAllCollectedPoint() const { return false; }  // the team has reached its goal
    bool TeamRewardRequired() const { return false; }    // for which the player hasn't had the reward yet
    int GetLastPointByUserFlag() const { return 0; }     // the team's points when the player last saw them
};

}  // namespace EventHelper
