/*
 * Takes the result of a search from the board to its payment. Note stores it on the device as a
 * list of strings and Noted rebuilds it from them; Claim reports it to the server, and ForPopup
 * turns it into parameters for the reward popup. Claim also changes the reward list in
 * ServerModel, which the board and the banner read, and puts the old one back if the call fails.
 */
#include "events/wendel/WendelFinds.h"

#include <algorithm>
#include <utility>

#include "data/ItemIdsData.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/WendelReward.h"
#include "engine/values/Text.h"
#include "events/wendel/PopupWendelReward.h"
#include "server/Server.h"
#include "server/UnseenRewards.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "ui/popup/OnOpened.h"

// "start" with its time, then "ID_ITEMS" for each reward, and "wendel".
using Notes = std::vector<std::string>;
static constexpr std::string_view START = "start";

std::optional<WendelFinds> WendelFinds::Noted() {
    const auto notes = ELOCAL_DATA_KEY::FIND_WENDEL_REWARD.Get();
    if (notes.empty()) return std::nullopt;
    WendelFinds finds;
    for (const std::string& note : notes) {
        if (note.starts_with(START)) finds.begun = DateTime::Parse(note.substr(START.size()));
        else if (note == "wendel") finds.isFound = true;
        else if (const auto parts = Text::Split(note, '_'); parts.size() >= 2) finds.Add(parts[0], parts[1]);
    }
    return finds;
}

void WendelFinds::Note() const {
    // Written even when nothing was found, so that Noted can tell a search without finds from no
    // search at all.
    Notes notes{std::string(START) + (begun ? " " + begun->ToText() : "")};
    // A reward with id 7 and items 1:0:100 becomes "7_1:0:100", which Noted splits at the
    // underscore.
    for (const auto& reward : rewards) notes.push_back(reward->id + "_" + reward->item_ids);
    if (isFound) notes.push_back("wendel");
    ELOCAL_DATA_KEY::FIND_WENDEL_REWARD.Set(notes);
}

void WendelFinds::Forget() { ELOCAL_DATA_KEY::FIND_WENDEL_REWARD.Forget(); }

void WendelFinds::Add(const std::string& id, const std::string& itemIds) {
    const auto reward = rewards.emplace_back(std::make_shared<ServerDatas::WendelReward>());
    reward->id = id;
    reward->item_ids = itemIds;
}

static DateTime Now() { return ServerModel::Instance().localServerTime(); }

bool WendelFinds::IsPaid() const {
    const auto last = DateTime::Parse(UserFlagExtension::FIND_WENDEL_UPDATE_DATE.Get());
    // A payment on the day of the search or on a later one counts. If the last was on Monday, a
    // search begun on Monday is paid and one begun on Tuesday is not.
    return last && last->Date() >= begun.value_or(Now()).Date();
}

void WendelFinds::Claim(ServerCallback answered) const {
    std::vector<std::string> ids;
    for (const auto& reward : rewards) ids.push_back(reward->id);
    // The list of ids is never sent empty: "-1" says that Wendel alone was found, "0" that nothing
    // was.
    if (ids.empty()) ids.push_back(isFound ? "-1" : "0");

    auto& hidden = ServerModel::Instance().wendel_reward_list;
    const bool isOfEarlierDay = begun && begun->Date() < Now().Date();
    // While the call runs, the model lists the rewards being claimed, and the callback keeps the
    // list they replaced. It also holds its own copy of these finds, since the answer may come
    // after this object is gone.
    const auto onPaid = [&hidden, today = std::exchange(hidden, rewards), *this, isOfEarlierDay,
                         answered](bool isSuccess) {
        if (!isSuccess) hidden = today;
        if (isSuccess && isOfEarlierDay) {
            // Dates the payment to the day of the search, so that IsPaid still says no to a search
            // begun today.
            UserFlagExtension::FIND_WENDEL_UPDATE_DATE.Set(begun->ToText());
            Server::Instance().wendel_reward({}, false);
        }
        answered(isSuccess);
    };
    const OfflineValidationDataManager::OneChange change;
    Server::Instance().wendel_receive_reward(onPaid, Text::Join(ids, ","), isFound, false);
}

// Each kind of item once.
Parameters WendelFinds::ForPopup() const {
    std::vector<ItemIdsData> items;
    for (const auto& reward : rewards)
        for (const ItemIdsData& item : ItemIdsData::ParseItemIDs(reward->item_ids)) {
            // Type and sub-id together make a kind: finds of 100 and 50 of the same kind become
            // one entry of 150.
            const auto same = std::ranges::find_if(items, [&](const ItemIdsData& known) {
                return known.item_type == item.item_type && known.item_subId == item.item_subId;
            });
            if (same != items.end()) same->item_count += item.item_count;
            else if (!item.IsNull()) items.push_back(item);
        }
    std::vector<std::string> texts;
    for (const ItemIdsData& item : items) texts.push_back(item.GetItemIdsString());
    if (rewards.empty() && !isFound) texts.push_back(ServerDatas::WendelReward::CONSOLATION);

    using enum PopupWendelReward::EParam;
    Parameters shown{{B_UPDATE_FROM_SERVER_DATA, true},
                     {B_IS_FIND_WENDEL, isFound},
                     {ON_OPENED, UnseenRewards::Of(ServerDatas::WendelReward::SOURCE).receipt}};
    // Left unset when Wendel was found without any reward.
    if (!texts.empty()) shown.Set(S_REWARD_ITEM_IDS, Text::Join(texts, ","));
    return shown;
}
