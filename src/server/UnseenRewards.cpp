#include "server/UnseenRewards.h"

#include <algorithm>
#include <cctype>
#include <vector>

#include "core/ExtensionMethod.h"
#include "data/ItemIdsData.h"
#include "data/model/ServerModel.h"
#include "data/model/records/messages/Reward.h"
#include "data/statics/service/OfflineAction.h"
#include "engine/values/OrderedMap.h"
#include "engine/values/Text.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "server/offline/RewardsWithoutLog.h"

namespace UnseenRewards {

// The flag reads "punch/7=1:0:100,3:3001:1|team/gift=1:0:500".
using Rewards = OrderedMap<std::string, std::string>;

static Rewards Parse(const std::string& flag) {
    Rewards rewards;
    for (const std::string& entry : Text::Split(flag, '|'))
        if (const auto parts = Text::Split(entry, '='); parts.size() == 2) {
            std::string& items = rewards[parts[0]];  // two devices may have added one each
            items += (items.empty() ? "" : ",") + parts[1];
        }
    return rewards;
}

static Rewards Read() { return Parse(FLAG.Get()); }

static std::string ToText(const Rewards& rewards) {
    std::vector<std::string> entries;
    for (const auto& [source, items] : rewards)
        if (!items.empty()) entries.push_back(source + "=" + items);
    return Text::Join(entries, "|");
}

static void Write(const Rewards& rewards) { FLAG.Set(ToText(rewards)); }

void Add(const std::string& source, const std::string& items) {
    if (ExtensionMethod::IsNullOrEmpty(items)) return;
    Rewards rewards = Read();
    const std::string earlier = rewards.Get(source);
    rewards.Set(source, earlier.empty() ? items : earlier + "," + items);
    Write(rewards);
}

// An item is "3:3001:1". One that begins to run when it is seen also has its action for the offline log,
// "3:20001:1:1015".
static constexpr size_t PLAIN_PARTS = 3;

static std::string Plain(const std::string& item) {
    auto parts = Text::Split(item, ':');
    if (parts.size() > PLAIN_PARTS) parts.resize(PLAIN_PARTS);
    return Text::Join(parts, ":");
}

// Takes those items out of the list that are in it, and gives them.
static std::vector<std::string> TakeFrom(std::string& list, const std::string& items) {
    std::vector<std::string> left = Text::Split(list, ','), taken;
    for (const std::string& item : Text::Split(items, ','))
        if (const auto found = std::ranges::find(left, item, Plain); found != left.end() && !item.empty()) {
            taken.push_back(*found);
            left.erase(found);
        }
    list = Text::Join(left, ",");
    return taken;
}

static void See(const std::string& source, const std::string& items) {
    Rewards rewards = Read();
    std::string list = rewards.Get(source);
    const auto seen = TakeFrom(list, items);
    if (seen.empty()) return;
    if (list.empty()) rewards.Remove(source);
    else rewards.Set(source, list);

    OfflineValidationDataManager& device = OfflineValidationDataManager::Instance();
    const OfflineValidationDataManager::OneChange change;
    Write(rewards);
    for (const std::string& item : seen)
        if (const auto action = ExtensionMethod::PartOf(item, PLAIN_PARTS, ':'))
            device.GrantAll(ExtensionMethod::IntValue(*action), Plain(item));
}

void Grant(const std::string& source, int action, const std::string& items) {
    if (ExtensionMethod::IsNullOrEmpty(items)) return;
    const OfflineValidationDataManager::OneChange change;
    std::vector<std::string> noted;
    for (const ItemIdsData& item : ItemIdsData::ParseItemIDs(items)) {
        const std::string text = item.ToString();
        const bool runsLater = item.IsItemHavingTimeLimit();
        if (!runsLater) OfflineValidationDataManager::Instance().GrantAll(action, text);
        noted.push_back(runsLater ? Text::Format("{0}:{1}", text, action) : text);
    }
    Add(source, Text::Join(noted, ","));
}

std::pair<Reward, Reward> Reward::Split(const std::string& others) const {
    std::string rest = items;
    const std::string taken = Text::Join(TakeFrom(rest, others), ",");
    return {Part(source, rest), Part(source, taken)};
}

Reward Part(const std::string& source, const std::string& items) {
    return {source, items, [source, items] { See(source, items); }};
}

static std::string Plain(const Rewards& rewards, const std::string& source) {
    std::vector<std::string> items = Text::Split(rewards.Get(source), ',');
    for (std::string& item : items) item = Plain(item);
    return Text::Join(items, ",");
}

Reward Of(const std::string& source) { return Part(source, Plain(Read(), source)); }

Reward All(std::size_t mostKinds) {
    std::vector<ItemIdsData> sums;
    std::vector<std::function<void()>> receipts;
    const Rewards rewards = Read();
    for (const auto& [source, noted] : rewards)
        for (const ItemIdsData& item : ItemIdsData::ParseItemIDs(Plain(rewards, source))) {
            const auto isSame = [&](const ItemIdsData& sum) {
                return sum.item_type == item.item_type && sum.item_subId == item.item_subId;
            };
            const auto sum = std::ranges::find_if(sums, isSame);
            if (sum != sums.end()) sum->item_count += item.item_count;
            else if (sums.size() < mostKinds) sums.push_back(item);
            else continue;
            receipts.push_back(Part(source, item.ToString()).receipt);
        }

    std::vector<std::string> items;
    for (const ItemIdsData& sum : sums) items.push_back(sum.ToString());
    return {"", Text::Join(items, ","), [receipts] {
                const OfflineValidationDataManager::OneChange change;
                for (const auto& receipt : receipts) receipt();
            }};
}

// What the device has paid by that log, but for what the board of a stage has shown. An entry is
// "action:type:item:count:change:time".
static std::vector<std::string> PaidBy(const std::string& log) {
    using ServerStatics::OfflineAction;
    constexpr int SHOWN_ELSEWHERE[] = {OfflineAction::ID_GET_CASH_GAME, OfflineAction::ID_GET_STAR_GAME,
                                       OfflineAction::ID_GET_HEART_GAME, OfflineAction::ID_GET_HEART_TIME};
    std::vector<std::string> items;
    for (const std::string& entry : Text::Split(log, ';')) {
        const auto parts = Text::Split(entry, ':');
        if (parts.size() < 6 || ExtensionMethod::IntValue(parts[4]) <= 0) continue;
        if (std::ranges::count(SHOWN_ELSEWHERE, ExtensionMethod::IntValue(parts[0])) == 0)
            items.push_back(Text::Format("{0}:{1}:{2}", parts[1], parts[2], parts[4]));
    }
    return items;
}

std::string WithoutLog(const std::string& before, const std::string& here, const std::string& log) {
    const auto take = [](std::vector<std::string>& from, const std::string& item) {
        const auto found = std::ranges::find(from, item);
        if (found == from.end()) return false;
        from.erase(found);
        return true;
    };
    const auto runsLater = [](const std::string& item) { return Plain(item) != item; };
    std::vector<std::string> paidHere = PaidBy(log);
    Rewards earlier = Parse(before), rest;
    for (const auto& [source, items] : Parse(here)) {
        std::vector<std::string> known = Text::Split(earlier.Get(source), ','), left;
        for (const std::string& item : Text::Split(items, ','))
            if (take(known, item) || !(runsLater(item) || take(paidHere, item))) left.push_back(item);
        earlier.Set(source, Text::Join(known, ","));
        rest.Set(source, Text::Join(left, ","));
    }
    // What has been seen here since. Its time began with the log, and so not at all.
    for (const auto& [source, seen] : earlier)
        for (const std::string& item : Text::Split(seen, ','))
            if (runsLater(item)) rest[source] += (rest[source].empty() ? "" : ",") + item;
    return ToText(rest);
}

static bool Names(std::string_view paid, std::string_view reason) {
    const size_t start = paid.find(reason), end = start + reason.size();
    if (reason.empty()) return true;
    return start != std::string_view::npos &&
           (end == paid.size() || !std::isalnum(static_cast<unsigned char>(paid[end])));
}

std::string PaidFor(const Json& reply, std::string_view reason, const std::string& due) {
    if (!reply.Has("reward_list")) return due;
    std::vector<std::string> items;
    for (const Json reward : reply["reward_list"].Items())
        if (const std::string paid = reward["item_ids"].AsText();
            !paid.empty() && Names(reward["reason"].View(), reason))
            items.push_back(paid);
    return Text::Join(items, ",");
}

}  // namespace UnseenRewards
