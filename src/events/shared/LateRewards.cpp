#include "events/shared/LateRewards.h"

#include "core/ExtensionMethod.h"
#include "core/routines/WaitForSignal.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/messages/Reward.h"
#include "engine/values/OrderedMap.h"
#include "engine/values/Text.h"
#include "events/shared/races/RewardClaim.h"
#include "server/Server.h"

namespace LateRewards {

static constexpr const char* FLAG = "UNSEEN_REWARDS";  // "punch/7=1:0:100,3:3001:1|team/gift=1:0:500"

using Rewards = OrderedMap<std::string, std::string>;

static Rewards Read() {
    Rewards rewards;
    for (const std::string& entry : Text::Split(UserFlagExtension::GetText(FLAG), '|'))
        if (const auto parts = Text::Split(entry, '='); parts.size() == 2) rewards.Set(parts[0], parts[1]);
    return rewards;
}

static void Write(const Rewards& rewards) {
    std::vector<std::string> entries;
    for (const auto& [key, itemIds] : rewards) entries.push_back(key + "=" + itemIds);
    Server::Instance().userflag_update({}, FLAG, Text::Join(entries, "|"), false);
}

void Add(const std::string& key, const std::string& itemIds) {
    if (ExtensionMethod::IsNullOrEmpty(itemIds)) return;
    Rewards rewards = Read();
    rewards.Set(key, itemIds);
    Write(rewards);
}

void AddBeside(const std::string& key, const std::string& itemIds) {
    const std::string waiting = Read().Get(key);
    Add(key, waiting.empty() || itemIds.empty() ? waiting + itemIds : waiting + "," + itemIds);
}

std::string Take(const std::string& key) {
    Rewards rewards = Read();
    const std::string itemIds = rewards.Get(key);
    if (!itemIds.empty()) {
        rewards.Remove(key);
        Write(rewards);
    }
    return itemIds;
}

Routine Co_Show() {
    for (const auto& [key, itemIds] : Read()) {
        const std::string unseen = Take(key);
        if (unseen.empty()) continue;
        WaitForSignal closed;
        RewardClaim::Show(unseen, closed);
        co_await closed.Wait();
    }
}

std::string PaidFor(std::string_view reason) {
    std::vector<std::string> items;
    for (const auto& reward : ServerModel::Instance().reward_list)
        if (reward->reason == reason && !ExtensionMethod::IsNullOrEmpty(reward->item_ids))
            items.push_back(reward->item_ids);
    return Text::Join(items, ",");
}

}  // namespace LateRewards
