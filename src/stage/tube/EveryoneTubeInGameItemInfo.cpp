/*
 * Draws what the boxes of a tube run hold and keeps the daily limits on it. Init has to come
 * first: it picks the rows open today and sums their rates, which GetRandomReward needs. Goods
 * taken go through UpdateItemData, and IsOverLimitCount counts them by limit group together with
 * the day's numbers in the player's data. Coins spent are counted in local storage, and enough of
 * them allow a lifting of the limits, which ResetAcquiredItemData books.
 */
#include "stage/tube/EveryoneTubeInGameItemInfo.h"

#include <algorithm>

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/tube/TubeUserInfo.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/tube/Diru1TubeEvent.h"
#include "data/statics/tube/TubeReward.h"
#include "engine/Log.h"
#include "engine/values/Json.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "events/tube/EveryoneTube.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "storage/LocalDataManager.h"

using ServerStatics::TubeReward;

void EveryoneTubeInGameItemInfo::Init(const ServerStatics::PermanentEvent& season,
                                      const ServerStatics::Diru1TubeEvent& event) {
    const auto& player = ServerModel::Instance().tube_user_info;
    _firstFreeRewardRequired = player && player->is_tutorial_complete && !player->first_item_received;
    const TimeSpan since = season.serverTimeLocalOrGmt() - season.start_date;
    SetRewardData(since.TotalDays(), GetUserBonusAddDay(event.low_rank_supporter));
    SetResetCondition();
}

// What boxes hold

int EveryoneTubeInGameItemInfo::GetUserBonusAddDay(std::string_view supporterData) {
    const int rank = EventHelper::EveryoneTube::It().GetRaceRank();
    if (rank == 0 || ExtensionMethod::IsNullOrEmpty(supporterData)) return 0;
    for (const Json step : Json::Parse(supporterData)["data"].Items()) {
        // A step "50-100" with day 3 gives 3 to rank 70, both ends included, and "100-50" means
        // the same. The first step that fits wins, and one without exactly two ends is passed
        // over.
        const auto ends = Text::Split(step["level"].View(), '-');
        if (ends.size() != 2) continue;
        const auto [first, last] =
            std::minmax({ExtensionMethod::IntValue(ends[0]), ExtensionMethod::IntValue(ends[1])});
        if (first <= rank && rank <= last) return step["day"].AsInt();
    }
    return 0;
}

// Of the rows with one item_id the last that its day has opened counts, or else the first that needs none.
void EveryoneTubeInGameItemInfo::SetRewardData(double daysOfSeason, int bonusDays) {
    // Cut to whole days after adding: 2 bonus days and 3.7 days of season open the rows up to day
    // 5.
    const int openDay = int(bonusDays + daysOfSeason);
    for (const auto& [id, row] : Statics::Instance().tube_reward) {
        const RewardData reward{row, ItemIdsData(row->items)};
        if (row->day != 0) {
            // Set replaces what is there, while Add below only fills a gap. With rows for day 0, 3
            // and 10 under one item_id and day 5 open, the row of day 3 remains. "Last" means last
            // in the table's order, not the highest day.
            if (openDay >= row->day) _boxRewardData.Set(row->item_id, reward);
        } else if (!_boxRewardData.Add(row->item_id, reward) && _boxRewardData[row->item_id].reward->day == 0) {
            Log::Warning(
                Text::Format("EveryoneTubeManager::SetRewardData - duplicate reward data by id {0}", row->item_id));
        }
    }
    // Summed only after the choice, as rows that were replaced must not weigh in the draw.
    for (const auto& [id, reward] : _boxRewardData) _rewardTotalRate += reward.reward->rate;
}

std::shared_ptr<TubeReward> EveryoneTubeInGameItemInfo::GetRandomReward() {
    if (_firstFreeRewardRequired)
        if (const auto gift = GetRandomFirstFreeReward()) return gift;
    // Each row owns a stretch as long as its rate. With rates of 50, 30 and 20 a roll of 60 passes
    // the first, leaving 10, and hits the second. An empty table gives null.
    int roll = Random::Int(0, _rewardTotalRate);
    for (const auto& [id, reward] : _boxRewardData) {
        if (roll < reward.reward->rate) return reward.reward;
        roll -= reward.reward->rate;
    }
    return nullptr;
}

// Each miss doubles the odds, so the tenth box has it at the latest.
std::shared_ptr<TubeReward> EveryoneTubeInGameItemInfo::GetRandomFirstFreeReward() {
    // At 8 the chance is 1 in 8, and a miss makes it 1 in 4. At 1 the roll can only be 0, so the
    // gift is certain; the maximum below keeps the range from becoming empty.
    if (Random::Int(0, _firstFreeRewardRandomValue) != 0) {
        _firstFreeRewardRandomValue = std::max(1, _firstFreeRewardRandomValue / 2);
        return nullptr;
    }
    // Cleared before the search, so if today's table has no goods with a time limit, the ordinary
    // draw takes over for good.
    _firstFreeRewardRequired = false;
    std::vector<std::shared_ptr<TubeReward>> timed;
    for (const auto& [id, reward] : _boxRewardData)
        if (reward.item.IsItemHavingTimeLimit()) timed.push_back(reward.reward);
    return timed.empty() ? nullptr : timed[std::size_t(Random::Int(0, int(timed.size())))];
}

// Limits

int EveryoneTubeInGameItemInfo::GetItemLimitGroupIdByItemIdsData(int type, int subType) const {
    const auto isSame = [&](const auto& entry) {
        const ItemIdsData& item = entry.value.item;
        return !item.IsNull() && item.item_type == type && item.item_subId == subType;
    };
    // Looks only through the rows open today and ignores the amount, so the same thing in another
    // quantity has the same group. -1 means that no row holds it, and IsOverLimitCount then sets
    // no limit.
    const auto found = std::ranges::find_if(_boxRewardData, isSame);
    return found == _boxRewardData.end() ? -1 : found->value.reward->limit_group;
}

int EveryoneTubeInGameItemInfo::GetLimitCountByLimitGroupId(int group) {
    const auto& rewards = Statics::Instance().tube_reward;
    const auto found = std::ranges::find_if(rewards, [&](const auto& row) { return row.value->limit_group == group; });
    return found == rewards.end() ? 0 : found->value->limit;
}

// Of a group with a limit of one, a run brings no second item, however often the limits were lifted.
bool EveryoneTubeInGameItemInfo::IsOverLimitCount(int type, int subType) const {
    const int group = GetItemLimitGroupIdByItemIdsData(type, subType);
    if (group < 1) return false;
    // Counts by group, not by thing: two different things in one group use up the same limit.
    const int taken = int(std::ranges::count_if(_collectedItems, [&](const ItemIdsData& item) {
        return GetItemLimitGroupIdByItemIdsData(item.item_type, item.item_subId) == group;
    }));
    const int limit = GetLimitCountByLimitGroupId(group);
    if (taken > 0 && limit == 1) return true;
    const auto& player = ServerModel::Instance().tube_user_info;
    const auto today = player ? player->tubeUserItemInfo : nullptr;
    // Each lifting adds one more full limit: with a limit of 3 and one reset, 4 taken today and 2
    // in this run reach 6 and close the group. Without the day's record only this run's goods
    // count, against the plain limit.
    return today ? today->item_cnt.Get(group) + taken >= limit * (today->reset_cnt + 1) : taken >= limit;
}

// Collected goods

void EveryoneTubeInGameItemInfo::UpdateItemData(const ItemIdsData& item) {
    _collectedItems.push_back(item);
    // Writes the whole list anew each time, so the storage holds everything the run has brought so
    // far.
    ELOCAL_DATA_KEY::TUBE_USER_LAST_PLAYED_COLLECTED_ITEM.Set(ToCollectedItemsString());
}

std::string EveryoneTubeInGameItemInfo::ToCollectedItemsString() const {
    std::vector<std::string> items;
    for (const ItemIdsData& item : _collectedItems) items.push_back(item.GetItemIdsString());
    return Text::Join(items, ",");
}

// Coins spent

// How often a day the limits on goods from the tube's boxes are lifted
static constexpr Setting TUBE_RESET_ITEM_LIMIT_MAX_COUNT{"tube_reset_item_limit_max_count", 3};
// Whoever has spent so many coins on runs in a day gets the limits on goods from boxes lifted, free
static constexpr Setting TUBE_CASH_AMOUNT_TO_RESET_ITEM_LIMIT{"tube_cash_amount_to_reset_item_limit", 1000};

// A new account when the day of the month has changed. One from before the clock was set back becomes today's, or it
// would last until that day comes.
void EveryoneTubeInGameItemInfo::SetResetCondition() {
    using namespace ELOCAL_DATA_KEY;
    // Read before the early return below, since both values are needed on a day already begun too.
    _resetLimitMaxCount = TUBE_RESET_ITEM_LIMIT_MAX_COUNT();
    _cashAmountToReset = TUBE_CASH_AMOUNT_TO_RESET_ITEM_LIMIT();

    const LocalDataManager::OneChange change;
    const DateTime now = DateTime::Now();
    const auto day = DateTime::Parse(TUBE_USED_CASH_AMOUNT_DAY.Get());
    const bool isAhead = day && *day > now;
    if (day && !isAhead && day->Day() == now.Day()) return;
    // Only a day that has passed clears the counts. With a date ahead or none stored, they stay as
    // they are and just the date is written.
    if (day && !isAhead) {
        TUBE_USED_CASH_AMOUNT.Set(0);
        TUBE_USED_CASH_AMOUNT_RESET_COUNT.Set(0);
    }
    TUBE_USED_CASH_AMOUNT_DAY.Set(now.ToText());
}

void EveryoneTubeInGameItemInfo::UpdateUsedCashAmount(int amount) {
    ELOCAL_DATA_KEY::TUBE_USED_CASH_AMOUNT.Set(ELOCAL_DATA_KEY::TUBE_USED_CASH_AMOUNT.Get() + amount);
}

bool EveryoneTubeInGameItemInfo::ResetPossible() const {
    return _resetLimitMaxCount >= 1 && ELOCAL_DATA_KEY::TUBE_USED_CASH_AMOUNT_RESET_COUNT.Get() < _resetLimitMaxCount;
}

bool EveryoneTubeInGameItemInfo::ResetRequiredByUsedCashAmount(int price) const {
    // The price is counted before it has been booked: with 700 spent and 1000 needed, a price of
    // 300 is enough and 299 is not. A value below 1 in either setting switches the lifting off.
    return ResetPossible() && _cashAmountToReset >= 1 &&
           ELOCAL_DATA_KEY::TUBE_USED_CASH_AMOUNT.Get() + price >= _cashAmountToReset;
}

void EveryoneTubeInGameItemInfo::ResetAcquiredItemData() {
    using namespace ELOCAL_DATA_KEY;
    // Raised without a test, so ask ResetPossible first. Coins beyond the amount needed aren't
    // carried over, and _collectedItems stays, which is why a group with a limit of one remains
    // closed for this run.
    TUBE_USED_CASH_AMOUNT_RESET_COUNT.Set(TUBE_USED_CASH_AMOUNT_RESET_COUNT.Get() + 1);
    TUBE_USED_CASH_AMOUNT.Set(0);
}
