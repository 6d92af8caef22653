#pragma once

#include <functional>
#include <string>

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "events/EventBase.h"
#include "events/shared/RoundReading.h"
#include "events/shared/races/GroupRanking.h"
#include "server/CallArguments.h"

namespace EventHelper {

// A race for points from the stages, in a group that the server has put together and ranks: Punch, the taco race, the
// hero, the lantern show and the coffee race. StagePoints brings their points to the server. Whoever leaves the game in
// the middle of a stage has lost that stage.
//
//   class Punch : public EventBaseSingleton<Punch, GroupRace> { ... };
class GroupRace : public EventBase {
public:
    void Reset() override;

    // The standing, as the server has sent it last
    virtual GroupRanking GetSortedUsers() const = 0;
    virtual int Points() const = 0;           // of the player; 0 without an entry
    virtual int ClaimedRank() const = 0;      // 0 until the player has claimed their reward
    virtual int RaceOfEntry() const = 0;      // in which all this was won; 0 without an entry
    int Rank() const { return FoundRank(); }  // in the group; 0 for none
    virtual int FindRank() const { return FoundRank() = RankOfPlayer(GetSortedUsers()); }  // anew

    // The result
    virtual std::string PrizeOf(int rank) const = 0;  // item ids; "" for none
    virtual const char* RewardReason() const = 0;     // of what a claim has paid (server/UnseenRewards.h)
    virtual std::string PrizeDue(int rank) const { return PrizeOf(rank); }  // when the server doesn't list that
    virtual bool HasPrize() const { return !ExtensionMethod::IsNullOrEmpty(PrizeOf(Rank())); }
    bool HasUnclaimedResult() const { return Points() > 0 && ClaimedRank() == 0; }
    // Zero when there is nothing to claim, and nothing paid that the player hasn't seen yet
    TimeSpan TimeToClaim(const ServerStatics::PermanentEvent& race) const;
    std::string PrizeSource(int raceId) const;  // what a claim has paid waits under this name in UnseenRewards
    virtual ServerDatas::Batch ClaimOfReward(int raceId, int rank) const = 0;

    // On the map: a result that waits to be claimed, and a better place among the first.
    bool WorldMapKickCondition_EndReward() const override;
    bool WorldMapKickCondition_RankUpOrEtc() const override;
    Routine Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) override;
    virtual Routine Co_ClickBanner(int raceId);  // refreshes all, and opens the popup
    // The standing is of this race, and its result when that is over.
    bool IsStandingKnown(int raceId) const;
    Routine Co_AwaitResult(int raceId);  // for whoever looks on as it ends: others have raced to the last minute too
    void TellOvertaken(const GroupRanking& group, int prevRank);

    void OnStagePlayable(Json& calls) override;  // whoever closes the game there loses their power

    std::optional<ClearReward> UpdateLastMoves(Json& outJson) override;  // takes the points of the clear to the server

    // The mark of the race in whose stage the player is; -1 for none.
    bool IsPowerDirty(int version) const;
    void SetPowerDirty(int version);

    virtual void AddStandingCalls(Json& calls, int raceId) = 0;  // that fetch the player's entry and the group
    // The same, after what still waits for the server: that counts for its race until the reward, also beyond the end.
    void AddRefreshCalls(Json& calls, int raceId);
    void AddLateCalls(Json& calls, int raceId) override { AddRefreshCalls(calls, raceId); }

protected:
    bool Owes(const ServerStatics::PermanentEvent& race) const override;
    virtual int& FoundRank() const = 0;        // where the player's state keeps it
    virtual int PrevRank(int race) const = 0;  // when the popup was last seen; 0 for never in this race
    virtual void ShowPopup() const = 0;
    virtual const char* DirtyFlag() const { return ""; }  // "" when a stage that was broken off costs nothing

    virtual void AddPendingPoints(Json& calls, int version) = 0;  // the calls that bring what waits to the server
    // Of a race whose calls name none: the server takes them for the last one until the player has had its reward. So
    // what the next one has brought waits until then.
    bool MustWaitForLastReward(int version) const;

    template <class Rows> static std::string PrizeIn(const Rows& rows, int rank) {
        for (const auto& [id, row] : rows)
            if (row->rank == rank) return row->item_ids;
        return {};
    }

    static Routine Co_FetchFlags();
    Routine Co_Refresh(int raceId, bool withFlags = false);
    Routine Co_RefreshForPlayer(int raceId);  // or waits for the answer that is on its way
    void AskQuietly(int raceId);              // for the next look
    bool HasRefreshed(int raceId) const { return _reading.IsAnswered(raceId); }
    bool ShowIfKnown(int raceId) const;

    RoundReading _reading;
};

}  // namespace EventHelper
