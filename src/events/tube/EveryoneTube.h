#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "events/EventBase.h"
#include "events/shared/RoundReading.h"
#include "events/shared/races/GroupRanking.h"
#include "server/CallArguments.h"

namespace ServerDatas {
struct TubeInfo;
}

namespace EventHelper {

// The race for the most likes in one tube run. Groups are made within a tier, from 5 up to 1, and the place at the end
// of a season decides on the next tier.
class EveryoneTube : public EventBaseSingleton<EveryoneTube> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::EVERYONE_TUBE_EVENT;
    static constexpr EventFacts FACTS{E_EventCategory::Unclassified, "everyone_tube", Setting{"tube_reward_time", 24}};

    bool IsActive() const override { return !Running().empty(); }
    int GetRaceID() const;  // of the present season; 0 for none

    // The player in it
    static std::shared_ptr<ServerDatas::TubeInfo> Entry(int raceId);  // null until they have joined
    static bool IsTutorialComplete();

    // The group
    using Ranking = std::vector<std::shared_ptr<ServerDatas::TubeInfo>>;
    static Ranking GetSortedUsers();
    static int GetRaceRank();          // the player's place from 1; 0 outside it
    static int GetNextTier(int rank);  // where such a place of the group leads; 0 leads nowhere

    // The result of a run that ended without a network goes ahead of both, and further calls behind.
    //   Refresh brings entry and group up to date. Without an answer all stays as it was.
    //   RequestRun has the server start a run, unless the player has one that is still to be played. When the answer is
    //   lost, it asks whether the run has begun.
    static void Refresh(int raceId, std::function<void(bool isFresh)> onAnswered, Json calls = {});
    static void RequestRun(int raceId, std::string_view method, std::function<void(bool isStarted)> onAnswered,
                           Json calls = {});

    static bool HasUnplayedRun();

    // For a player on their way to the group: Refresh, or the answer that is on its way.
    Routine Co_RefreshForPlayer(ServerStatics::PermanentEvent season, Json calls, bool* isKnown);
    void Reset() override;

    // A season may end while the player watches an advert, thinks, or sleeps. Then they read so, and nothing begins.
    static void PrepareRun(const std::function<void()>& onReady);
    static void TellSeasonIsOver(std::function<void()> onRead = {});

    // What a run has brought, exactly once. Its end shows the goods that were paid by then, the next arrival all
    // others.
    static void SendResult(const Json& calls, ServerCallback onTried);
    static constexpr const char* GOODS = "tube/run";
    static void SendUnsentResult();  // of a run that was broken off, or ended without a network
    void SendUnsent() override { SendUnsentResult(); }

    void PlanNotifications() const override;  // the next free run
    void OnAdvertClosed(int placement) override;
    Routine Co_TakeAdvertReward(int placement, std::string itemIds) override;  // a run

    bool WorldMapKickCondition_Intro() const override;
    Routine Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) override;
    void DressMap(::WorldMapUI& bars, UIBanner& banners) override;  // with the button that leads to it
    std::optional<ServerDatas::Batch> ServerBatch_ChangeNickName(int raceId) override;

    // A run ends with a failure or an exit.
    void UpdateFail(Json& outJson, bool) override { UpdateResult(outJson); }
    void UpdateExit(Json& outJson) override { UpdateResult(outJson); }

    int HurdleLevel() const override;

protected:
    bool Owes(const ServerStatics::PermanentEvent& season) const override;

private:
    Routine Co_Refresh(int season);
    static bool IsPlayedIn(int season);  // joined, and its result is still open
    void UpdateResult(Json& outJson) const;
    void ShowButton(::WorldMapUI& bars);

    RoundReading _reading;
};

}  // namespace EventHelper
