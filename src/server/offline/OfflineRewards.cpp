#include <algorithm>

#include "core/ExtensionMethod.h"
#include "data/AskEvents.h"
#include "data/OnceADay.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/WendelReward.h"
#include "data/model/records/messages/RewardInfo.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/rewards/LevelupReward.h"
#include "data/statics/rewards/SkinCollectReward.h"
#include "data/statics/rewards/Valentine.h"
#include "data/statics/service/OfflineAction.h"
#include "engine/Log.h"
#include "engine/values/Text.h"
#include "server/UnseenRewards.h"
#include "server/offline/OfflineValidationDataManager.h"

// How OfflineValidationDataManager grants the rewards of live events. Flags remember what was granted.

using ServerStatics::OfflineAction;

namespace {

constexpr const char* NO_SUCH_SHEET = "개발되지 않음.";
constexpr size_t PARTS_OF_CAMPAIGN = 2, PARTS_OF_ROUND = 3;  // the first of "PERMANENT_8_12_5"; the last is the reward

std::vector<std::string> RewardHistory() {
    auto entries = Text::Split(UserFlagExtension::HVN_REWARD_HISTORY.Get(), ',');
    std::erase_if(entries, ExtensionMethod::IsNullOrEmpty);
    return entries;
}

bool BeginAlike(std::string_view a, std::string_view b, size_t parts) {
    auto first = Text::Split(a, '_'), second = Text::Split(b, '_');
    first.resize(parts);
    second.resize(parts);
    return first == second;
}

// Of a round that the schedule still has, an arrival may pay what is left (SheetRewardEvent).
bool IsInSchedule(std::string_view entry) {
    auto parts = Text::Split(entry, '_');
    parts.resize(PARTS_OF_ROUND);
    return std::ranges::any_of(Statics::Instance().permanent_event, [&](const auto& round) {
        return Text::From(round.value->event_id) == parts[1] && Text::From(round.value->subevent_id) == parts[2];
    });
}

struct SheetReward {
    int actionId;
    std::string itemIds;
};

// A row whose item_ids is no list names a skin, which its event puts up by itself.
template <class Sheet> std::optional<SheetReward> RewardOfRow(const Sheet& sheet, int id, int actionId) {
    const auto row = sheet.Get(id);
    if (row) return SheetReward{actionId, Text::Contains(row->item_ids, ":") ? row->item_ids : ""};
    Log::Warning(Text::Format("The rewards of the action {0} have no row {1}", actionId, id));
    return std::nullopt;
}

std::optional<SheetReward> RewardOfSheet(std::string_view sheet, int id) {
    const Statics& tables = Statics::Instance();
    if (sheet == "levelup_reward")
        return RewardOfRow(tables.levelup_reward, id, OfflineAction::ID_GET_ITEM_OFFLINE_LEVELUP_REWARD);
    if (sheet == "valentine")
        return RewardOfRow(tables.valentine, id, OfflineAction::ID_GET_ITEM_OFFLINE_VALENTINE_REWARD);
    if (sheet == "skin_collect_reward")
        return RewardOfRow(tables.skin_collect_reward, id, OfflineAction::ID_GET_ITEM_OFFLINE_SKIN_COLLECT_REWARD);

    const std::string growth = AskEvents::RewardOfGrowth();
    if (sheet != "growth_reward") Log::Error(NO_SUCH_SHEET);
    else if (!ExtensionMethod::IsNullOrEmpty(growth))
        return SheetReward{OfflineAction::ID_GET_ITEM_OFFLINE_GROWTH_REWARD, growth};
    return std::nullopt;
}

}  // namespace

static const OnceADay WENDEL(UserFlagExtension::FIND_WENDEL_UPDATE_DATE, OnceADay::OfThePlayer);

bool OfflineValidationDataManager::HasTodaysWendelRewards() { return WENDEL.HasCome(); }

bool OfflineValidationDataManager::ReceiveWendelRewards(const std::string& rewardIds, bool find, bool save) {
    LoadIfNeeded();
    if (HasTodaysWendelRewards()) return false;

    ServerModel& model = ServerModel::Instance();
    std::vector<std::string> found;
    for (const std::string& id : Text::Split(rewardIds, ','))
        for (const auto& reward : model.wendel_reward_list)
            if (reward->id == id) found.push_back(reward->item_ids);
    if (find) found.push_back(FIND_WENDEL_REWARD());
    if (found.empty()) found.push_back(ServerDatas::WendelReward::CONSOLATION);

    const OneChange change(save);
    for (const std::string& itemIds : found)
        UnseenRewards::Grant(ServerDatas::WendelReward::SOURCE, OfflineAction::ID_GET_ITEM_OFFLINE_FIND_WENDEL,
                             itemIds);
    WENDEL.Note();
    model.wendel_reward_list.clear();
    return true;
}

std::vector<std::string> OfflineValidationDataManager::GetHvnRewardsHistory(const std::string& campaignKey) const {
    auto entries = RewardHistory();
    std::erase_if(entries, [&](const std::string& entry) { return !BeginAlike(entry, campaignKey, PARTS_OF_ROUND); });
    return entries;
}

bool OfflineValidationDataManager::ReceiveHvnRandomRewards(const std::string& campaignKey, int id,
                                                           const std::string& sheetName) {
    LoadIfNeeded();
    auto history = RewardHistory();
    const std::string granted = Text::Format("{0}_{1}", campaignKey, id);
    if (std::ranges::count(history, granted)) return false;
    const auto reward = RewardOfSheet(sheetName, id);
    if (!reward) return false;

    std::erase_if(history, [&](const std::string& entry) {  // the campaign's earlier rounds
        return BeginAlike(entry, campaignKey, PARTS_OF_CAMPAIGN) && !BeginAlike(entry, campaignKey, PARTS_OF_ROUND) &&
               !IsInSchedule(entry);
    });
    history.push_back(granted);

    const OneChange change;
    UnseenRewards::Grant(granted, reward->actionId, reward->itemIds);
    UserFlagExtension::HVN_REWARD_HISTORY.Set(Text::Join(history, ","));
    ServerModel& model = ServerModel::Instance();
    model.last_reward = std::make_shared<ServerDatas::RewardInfo>(id, model.localServerTime());
    model.reward_info_set_set[campaignKey].Set(Text::From(id), model.last_reward);
    return true;
}

bool OfflineValidationDataManager::ReceiveHvnRandomRewards(const std::string&, const std::string&) {
    Log::Error(NO_SUCH_SHEET);
    return false;
}
