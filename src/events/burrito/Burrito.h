#pragma once

#include <optional>
#include <string>

#include "events/EventBase.h"

namespace EventHelper {

// A team rolls a burrito together: each stage that a member clears makes it longer, and at the goal each of them gets
// the reward once. Points wait in the player's flags until the server has taken them.
class Burrito : public EventBaseSingleton<Burrito> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::TEAM_BURRITO;
    static constexpr EventFacts FACTS{E_EventCategory::Unclassified, "team_burrito"};

    bool IsActive() const override { return !Get(true, false).empty(); }
    void Reset() override;
    int GetRaceId() const;  // -1 when there is none

    // The points of the stages.
    int GetPoint() const;  // for clearing the present one
    bool IsCollectablePoint(bool afterUpdated) const;
    void UpdateClear(Json& outJson, bool afterUpdated) override;
    void UpdateFail(Json&, bool) override {}
    void UpdateExit(Json&) override {}
    void OnStageCallsSent() override;

    // The calls that hand in what waits and fetch how the team and the player stand. Whoever sends them calls
    // OnStageCallsSent when the server has taken them.
    void AddRefreshCalls(Json& calls, int raceId);
    void UpdateTeamBurritoInfo(std::function<void(bool isSuccess)> inCallback);  // sends them

    // How they stand.
    bool HasAllCollectedPoint() const;  // the team has reached its goal
    bool HasUserGotReward() const;
    bool TeamRewardRequired() const;         // for which the player hasn't had the reward yet
    bool IsBurritoBlockActivatable() const;  // burritos help in the stages of a team that has done its part
    bool BookmarkRequired() const;

    // What the player was last shown, in a flag.
    int GetLastPointByUserFlag() const;  // the team's points
    bool HasTeamGotRewardByUserFlag() const;
    void UpdateUserFlagData();  // it is as things stand now

    void OnJoinTeam(int teamId);
    void ResetUserData();  // the player has left their team

    Routine Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) override;

    bool IsOfflineMode = false;         // as last found
    bool HasUpdatedFirstPoint = false;  // the player's first points in this race are yet to be celebrated

private:
    struct Seen {
        int raceId, points;
        bool isDone;
        bool operator==(const Seen&) const = default;
    };
    static std::optional<Seen> ReadSeen();
    std::optional<Seen> SeenInThisRace() const;
    static int Total();

    Routine Co_ClaimReward(int raceId);

    struct Points {
        int raceId, count;
    };
    std::optional<Points> _leaving;  // on their way to the server
    std::string _reward;             // that was paid and not shown yet
};

}  // namespace EventHelper
