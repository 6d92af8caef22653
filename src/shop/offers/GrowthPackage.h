#pragma once

#include <optional>
#include <string>

#include "data/statics/Setting.h"
#include "data/statics/events/PermanentEvent.h"
#include "events/shared/SheetRewardEvent.h"

namespace EventHelper {

// A package that goes on giving: once it is bought, every few stages that the player clears within some days open one
// of its cards. The sale is a round of the schedule; all its values hang on the round's number. It stays for RewardTime
// hours beyond its end, since an order may go through weeks after it was paid, and has all of its days then.
class GrowthPackage : public EventBaseSingleton<GrowthPackage, SheetRewardEvent> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::GROWTH_PACKAGE;
    // Hours after the sale of the growth package for which an order still counts that goes through late
    static constexpr Setting LATE_ORDER_TIME{"growth_late_order_time", 672};
    static constexpr EventFacts FACTS{.category = E_EventCategory::Offer,
                                      .bundle = "growth",
                                      .rewardHours = LATE_ORDER_TIME,
                                      .onMap = EventFacts::EOnMap::UNTIL_ITS_REWARDS_END,
                                      .banner = ServerStatics::EWorldBannerId::BANNER_ID_GROWTH_PACKAGE};
    using Row = ServerStatics::PermanentEvent;

    static int StageStep();  // stages for a card
    static int RewardMax();  // cards
    static int StageMax() { return StageStep() * RewardMax(); }
    static std::string RewardItems();  // of one card

    Rounds RoundsForStages(bool isClearTime) const override;  // for whoever has bought it, until their time is up

    // A purchase that went through late, without the popup, counts from the day for which it was recorded.
    bool IsJoin(const Row& round) const { return JoinDate(round).has_value(); }
    void Join(const Row& round);
    RoundTime GetEndTime(const Row& round) const;  // RoundTime() until they have joined

    int GetClearCount(const Row& round) const;
    int GetRemainedStageCount(const Row& round) const;  // to the next card
    float GetCurrentProgress(const Row& round) const;   // in cards
    int GetCompletedRewardCount(const Row& round) const;
    bool IsCompletedAll(const Row& round) const { return GetCompletedRewardCount(round) >= RewardMax(); }
    bool HasCardToClaim(const Row& round) const;
    bool LeadsIntoNightShift(const Row& round) const;  // the road has too few stages left for all cards

    void AddPullCalls(Json& calls) override;
    bool WorldMapKickCondition_IntermediateReward() const override;
    Routine Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) override;
    void OnRunningOnMap() override { UpdateTaken(); }
    void PlanNotifications() const override;  // its end
    std::optional<ClearReward> UpdateClear(Json& outJson, bool afterUpdated) override;

protected:
    bool Owes(const Row& round) const override;

private:
    const char* REWARD_SHEET_NAME() const override { return "growth_reward"; }
    std::vector<int> EarnedIn(const Round& round) const override;
    std::optional<RoundTime> JoinDate(const Row& round) const;
};

}  // namespace EventHelper
