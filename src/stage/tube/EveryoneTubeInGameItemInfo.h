#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "data/ItemIdsData.h"
#include "engine/values/OrderedMap.h"

namespace ServerStatics {
struct Diru1TubeEvent;
struct PermanentEvent;
struct TubeReward;
}  // namespace ServerStatics

// What the delivery boxes of a tube run hold, and the goods that the run has brought. Also the daily account of coins
// that were spent on runs: from a sum on, the limits on goods are lifted.
class EveryoneTubeInGameItemInfo {
public:
    void Init(const ServerStatics::PermanentEvent& season, const ServerStatics::Diru1TubeEvent& event);

    std::shared_ptr<ServerStatics::TubeReward> GetRandomReward();  // null when no box can hold anything

    // Goods of a limit group, of which a player gets only so many a day.
    bool IsOverLimitCount(int type, int subType) const;
    int GetItemLimitGroupIdByItemIdsData(int type, int subType) const;  // -1 for none
    static int GetLimitCountByLimitGroupId(int group);

    void UpdateItemData(const ItemIdsData& item);  // one more is collected
    const std::vector<ItemIdsData>& AcquiredItems() const { return _collectedItems; }
    std::string ToCollectedItemsString() const;

    void UpdateUsedCashAmount(int amount);
    bool ResetRequiredByUsedCashAmount(int price) const;  // once this price is paid too
    void ResetAcquiredItemData();                         // the limits were lifted

    // Days by which a player low in their group gets rewards sooner; the text is Diru1TubeEvent::low_rank_supporter.
    static int GetUserBonusAddDay(std::string_view supporterData);

private:
    struct RewardData {
        std::shared_ptr<ServerStatics::TubeReward> reward;
        ItemIdsData item;  // null for likes and turns
    };

    void SetRewardData(double daysOfSeason, int bonusDays);
    void SetResetCondition();
    std::shared_ptr<ServerStatics::TubeReward> GetRandomFirstFreeReward();
    bool ResetPossible() const;

    OrderedMap<int, RewardData> _boxRewardData;  // by TubeReward::item_id
    std::vector<ItemIdsData> _collectedItems;
    int _rewardTotalRate = 0;
    int _resetLimitMaxCount = 0;  // a day
    int _cashAmountToReset = 0;
    bool _firstFreeRewardRequired = false;
    int _firstFreeRewardRandomValue = 1000;  // it comes once in so many draws
};
