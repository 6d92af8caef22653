#include "shop/DailyCoins.h"

#include "data/model/PlayerFlag.h"
#include "data/model/ServerModel.h"
#include "data/model/records/shop/CashshopInfo.h"
#include "data/statics/Setting.h"
#include "engine/values/Text.h"
#include "server/DecideByState.h"
#include "server/Server.h"
#include "shop/TargetedOfferManager.h"

static constexpr const char* DAILY_COINS = "shop/daily";
static constexpr Setting CASHSHOP_DAILY_CASH{"cashshop_daily_cash", 40};  // the coins that are free each day

// While an answer is awaited: when the player had the last ones before.
static constexpr PlayerFlag<std::string> ASKED_SINCE{"DAILY_COINS_ASKED"};

static std::string LastTaken() {
    const auto& info = ServerModel::Instance().cashshop_info;
    return info && !info->free_cash_received_date.empty() ? info->free_cash_received_date : "never";
}

void DailyCoins::FindLost() {
    if (!ASKED_SINCE.Has() || ASKED_SINCE.Get() == LastTaken()) return;
    UnseenRewards::Add(DAILY_COINS, Text::Format("1:0:{0}", CASHSHOP_DAILY_CASH()));
    ASKED_SINCE.Forget();
}

void DailyCoins::Take(std::function<void(bool isTaken)> onAnswered) {
    const auto onDecided = [onAnswered = std::move(onAnswered)](bool isTaken) {
        if (isTaken) FindLost();
        onAnswered(isTaken);
    };
    const auto isTaken = [] { return !TargetedOfferManager::Instance().FreeCashPossible(); };
    Server& server = Server::Instance();
    const std::vector state = {server.cashshop({}, true), server.userAttr({}, true)};
    ASKED_SINCE.Set(LastTaken());
    server.cashshop_getDailyCash(DecideByState(state, isTaken, onDecided), false);
}

UnseenRewards::Reward DailyCoins::Unseen() { return UnseenRewards::Of(DAILY_COINS); }
