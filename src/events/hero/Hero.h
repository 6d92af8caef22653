#pragma once

#include "engine/SingleValue.h"
#include "events/shared/GroupRace.h"

namespace ServerDatas {
struct GroupHeroInfo;
}

namespace EventHelper {

// The race for the most cleared stages. Each stage that is played also charges a gauge. While it is full the champion
// helps in every stage (InGameChampsTobble…), until one is lost or left: then it begins at nothing.
class Hero : public EventBaseSingleton<Hero, GroupRace> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::HERO_EVENT;
    static constexpr EventFacts FACTS{E_EventCategory::CommonCompetition,
                                      "hero",
                                      "hero_reward_time",
                                      72,
                                      OverRankPush::Hero_Other,
                                      OverRankPush::Hero_Top};
    static inline SingleValue<bool> IsUsingGauge{false};  // he is out in the present stage

    // The gauge, in a race (its version).
    int DEFAULT_PROGRESS() const override;
    int MaxPower() const;
    int GetPower(int version) const { return GetProgressData(version); }
    ServerDatas::Batch SetPower(int version, int gauge, bool isBatch) {
        return SetProgressData(version, gauge, isBatch);
    }

    Standing<ServerDatas::GroupHeroInfo> GetGroup() const;
    static int ClaimedRank();  // 0 until the player has claimed their reward
    static int ClearCount();   // that the server has booked; 0 without an entry
    int Rank() const override;
    bool HasUnclaimedResult() const override { return ClearCount() > 0 && ClaimedRank() == 0; }
    std::string PrizeOf(int rank) const override;

    Routine Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) override;
    void AddClear(Json& outJson, bool afterUpdated) override;
    void AddFailure(Json& outJson, bool skipFailBonus) override;
    void AddExit(Json& outJson) override { AddFailure(outJson, true); }
    void AddStandingCalls(Json& calls, int raceId) override;
    std::optional<ServerDatas::Batch> ServerBatch_ChangeNickName(int raceId) override;

protected:
    int FindRank() const override;
    int PrevRank() const override;
    void ShowPopup() const override;
    const char* DirtyFlag() const override { return "hero_dirty"; }
    std::function<void()> KeepGroup() const override;
    void AddPendingPoints(Json& calls, int version) override { AddUncounted(calls, version, 0); }
    void ForgetPendingPoints(int version) override { ResetBackupData(version); }

private:
    int UncountedClears(int version) const;
    void AddUncounted(Json& calls, int version, int atLeast);
};

}  // namespace EventHelper
