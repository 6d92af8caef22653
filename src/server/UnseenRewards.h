#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <utility>

#include "data/model/PlayerFlag.h"
#include "engine/values/Json.h"

// What the player has been paid and hasn't seen yet. This is its one owner.
//
// Whoever hears of a payment adds it in the same OneChange, and what the device pays by itself is added here too. A
// popup that shows it gets the receipt, and the goods count as seen once it has opened. The next arrival on the map
// shows what is left, each once (ArrivalRewards::Co_ShowUnseen). All of it lies in a flag of the player, so that no new
// start forgets it, and it comes along to another device.
//
//   static const KeptCalls CLAIMS(PRIZE, [](const Json&, const KeptCalls::Answer& answer) {
//       if (answer) UnseenRewards::Add(PRIZE, UnseenRewards::PaidFor(answer.data, "regatta/reward"));
//   });
//
//   if (const auto prize = UnseenRewards::Of(PRIZE))
//       PopupManager::Instance().Show<PopupCommonReward>(
//           {{"item_ids", prize.items}, {ON_OPENED, prize.receipt}});
namespace UnseenRewards {

inline constexpr PlayerFlag<std::string> FLAG{"UNSEEN_REWARDS", ETogether::BAR_LIST};

struct Reward {
    std::string source, items;      // "punch/7", "1:0:100,3:3001:1"; without items for nothing
    std::function<void()> receipt;  // for whoever shows them: from then on they are seen

    explicit operator bool() const { return !items.empty(); }
    std::pair<Reward, Reward> Split(const std::string& others) const;  // for two pages: without these, and these alone
};

// Under the name of what has paid them. Earlier ones may still wait there.
void Add(const std::string& source, const std::string& items);
// What the device pays by itself, with its action for the offline log: books it, and adds it in the same save. Timed
// goods begin to run when they are seen.
void Grant(const std::string& source, int action, const std::string& items);

Reward Of(const std::string& source);
Reward Part(const std::string& source, const std::string& items);
Reward All(std::size_t mostKinds);  // of all sources together, with equal goods added up

// What the server has paid by this reply, for this reason. That may say more behind it: "coffeecave" is in
// "coffeecave_rank". Without a reason it is all. Some rewards also stand in the game's tables, and a server need not
// list these: then it has paid what was due.
std::string PaidFor(const Json& reply, std::string_view reason, const std::string& due = {});

}  // namespace UnseenRewards
