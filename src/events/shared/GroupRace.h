#pragma once

#include <algorithm>
#include <memory>
#include <optional>
#include <string>
#include <tuple>
#include <utility>
#include <vector>

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "events/EventBase.h"

namespace EventHelper {

// A race for points from the stages, in a group that the server has put together and ranks: Punch, the taco race and
// the hero. Points from clears without a network wait in the player's flags, and are forgotten when the server has
// taken them. Whoever leaves the game in the middle of a stage has lost that stage.
//
//   class Punch : public EventBaseSingleton<Punch, GroupRace> { ... };
class GroupRace : public EventBase {
public:
    bool IsActive() const override { return !Get(true, false).empty(); }

    // On the map: a result that waits to be claimed, and a better place among the first.
    bool WorldMapKickCondition_EndReward() const override;
    bool WorldMapKickCondition_RankUpOrEtc() const override;
    Routine Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) override;

    // At the end of a stage. What the server has refused at the end of the last one waits on.
    void UpdateClear(Json& outJson, bool afterUpdated) final;
    void UpdateFail(Json& outJson, bool skipFailBonus) final;
    void UpdateExit(Json& outJson) final;
    void OnStageCallsSent() override;

    virtual Routine Co_ClickBanner(int raceId);  // refreshes all, and opens the popup

    virtual int Rank() const = 0;                     // in the group, as last found; 0 for none
    virtual bool HasUnclaimedResult() const = 0;      // the player has points, and no place for good yet
    virtual std::string PrizeOf(int rank) const = 0;  // item ids; "" for none

    // The mark of the race in whose stage the player is; -1 for none.
    bool IsPowerDirty(int version) const;
    ServerDatas::Batch SetPowerDirty(std::function<void(bool)> callback, int version, bool isBatch);

    // Fetching the group empties it first. If the answer doesn't come, the old one is put back.
    class KeptGroup {
    public:
        explicit KeptGroup(const GroupRace& race) : _putBack(race.KeepGroup()) {}
        void PutBack() const { _putBack(); }

    private:
        std::function<void()> _putBack;
    };
    virtual void AddStandingCalls(Json& calls, int raceId) = 0;  // that fetch the player's entry and the group

protected:
    virtual int FindRank() const = 0;  // anew, for Rank()
    virtual int PrevRank() const = 0;  // when the popup was last seen
    virtual void ShowPopup() const = 0;
    virtual const char* DirtyFlag() const { return ""; }  // "" when a stage that was broken off costs nothing
    virtual std::function<void()> KeepGroup() const = 0;

    // What the end of a stage changes, and the calls that tell the server of it.
    virtual void AddClear(Json& calls, bool afterUpdated) = 0;
    virtual void AddFailure(Json& /*calls*/, bool /*skipFailBonus*/) {}
    virtual void AddExit(Json& /*calls*/) {}

    // Points that wait: the calls that bring them to the server, and the end of the wait.
    virtual void AddPendingPoints(Json& calls, int version) = 0;
    virtual void ForgetPendingPoints(int version) = 0;
    void OnPointsLeave(int version) { _leaving = version; }  // with the calls that are being put together
    void OnPointsRefused() { _leaving.reset(); }             // they wait on

    static void Add(Json& calls, const ServerDatas::Batch& call) { calls.Add(call.PublishToJsonClass()); }

    // The player's place from 1, 0 outside the group; and the group: more points first, then who had them earlier.
    template <class Member> using Standing = std::pair<int, std::vector<std::shared_ptr<Member>>>;
    template <class Member>
    static Standing<Member> Ranked(const OrderedMap<std::string, std::shared_ptr<Member>>& group,
                                   std::string Member::*points) {
        Standing<Member> standing;
        auto& [rank, members] = standing;
        for (const auto& [userId, member] : group) members.push_back(member);
        std::ranges::stable_sort(members, {}, [points](const auto& member) {
            std::string date = member->updated;
            const bool hasDate = !date.empty();
            if constexpr (requires { member->created; })
                if (!hasDate) date = member->created;
            return std::tuple(-ExtensionMethod::IntValue((*member).*points), !hasDate,
                              DateTime::Parse(date).value_or(DateTime()));
        });
        const auto mine = std::ranges::find(members, ServerModel::Instance().user_id(), &Member::user_id);
        rank = mine == members.end() ? 0 : int(mine - members.begin()) + 1;
        return standing;
    }

    template <class Rows> static std::string PrizeIn(const Rows& rows, int rank) {
        for (const auto& [id, row] : rows)
            if (row->rank == rank) return row->item_ids;
        return {};
    }

    static Routine Co_FetchFlags();
    Routine Co_Refresh(int raceId);
    bool HasRefreshed() const { return _hasRefreshed; }  // the server has answered it

private:
    bool _hasRefreshed = false;
    std::optional<int> _leaving;  // the version whose points are on their way
};

}  // namespace EventHelper
