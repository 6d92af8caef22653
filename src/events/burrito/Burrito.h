#pragma once

#include <optional>
#include <string>

#include "engine/values/Parameters.h"
#include "events/shared/SelfSettlingEvent.h"

namespace EventHelper {

// A team rolls a burrito together: each stage that a member clears makes it longer, and at the goal each of them gets
// the reward once. Points wait in the player's flags until the server has taken them.
class Burrito : public EventBaseSingleton<Burrito, SelfSettlingEvent> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::TEAM_BURRITO;
    static constexpr EventFacts FACTS{.category = E_EventCategory::Unclassified,
                                      .bundle = "team_burrito",
                                      .bookmark = ServerStatics::EBookmarkID::BURRITO,
                                      .inStage = 13};

    void Reset() override;
    int GetRaceId() const;  // -1 when there is none

    // The points of the stages.
    int GetPoint() const;  // for clearing the present one
    bool IsCollectablePoint(bool afterUpdated) const;
    std::optional<ClearReward> UpdateClear(Json& outJson, bool afterUpdated) override;
    std::optional<ClearReward> UpdateLastMoves(Json& outJson) override;

    // The calls that hand in what waits and fetch how the team and the player stand. StagePoints sends them.
    void AddRefreshCalls(Json& calls, int raceId);
    void AddLateCalls(Json& calls, int raceId) override { AddRefreshCalls(calls, raceId); }
    void UpdateTeamBurritoInfo(std::function<void(bool isSuccess)> inCallback);  // sends them

    // How they stand.
    static int Total();                 // the team's points
    static bool IsDone();               // they reach the goal
    bool HasAllCollectedPoint() const;  // the same, for a member
    bool HasUserGotReward() const;
    bool TeamRewardRequired() const;         // for which the player hasn't had the reward yet
    bool IsBurritoBlockActivatable() const;  // burritos help in the stages of a team that has done its part
    bool BookmarkRequired() const;
    bool HasBookmark() const override { return BookmarkRequired(); }

    // What the player was last shown, in a flag.
    int GetLastPointByUserFlag() const;  // the team's points
    bool HasTeamGotRewardByUserFlag() const;
    void UpdateUserFlagData();  // it is as things stand now

    // Asks for the reward. Once it is paid it waits for the popup, which shows how far the burrito has come.
    static constexpr const char* REWARD = "burrito/reward";  // of UnseenRewards
    Routine Co_ClaimReward(int raceId);
    Parameters ForPopup();  // of PopupTeamBurrito

    void AddPreparingCalls(Json& calls) override;
    bool ActsInStage() const override;
    Owned<InGameEventController> MakeStageController() const override;

    void OnJoinTeam(int teamId) override;
    void OnLeaveTeam() override { ResetUserData(); }
    void ResetUserData();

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
    static void Write(const Seen& now);
    std::optional<Seen> SeenInThisRace() const;
    Routine Co_Settle(Row round, bool* isDone) override;
    int RoundOfRecords() const override;
    std::function<void()> KeepRecords() const override;

    void AddPoints(Json& calls, int raceId, int points);
};

}  // namespace EventHelper
