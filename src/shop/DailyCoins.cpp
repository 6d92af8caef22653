#include "shop/DailyCoins.h"

#include "core/ExtensionMethod.h"
#include "data/model/PlayerFlag.h"
#include "data/model/ServerModel.h"
#include "data/model/records/shop/CashshopInfo.h"
#include "data/statics/ESystem.h"
#include "data/statics/Statics.h"
#include "data/statics/Systems.h"
#include "engine/values/Text.h"
#include "server/DecideByState.h"
#include "server/Server.h"
#include "shop/TargetedOfferManager.h"

static constexpr const char* SOURCE = "shop/daily";
static constexpr int DEFAULT_COUNT = 40;

// While an answer is awaited: when the player had the last ones before.
static constexpr PlayerFlag<std::string> ASKED_SINCE{"DAILY_COINS_ASKED"};

static std::string LastTaken() {
    const auto& info = ServerModel::Instance().cashshop_info;
    return info && !info->free_cash_received_date.empty() ? info->free_cash_received_date : "never";
}

void DailyCoins::FindLost() {
    if (!ASKED_SINCE.Has()) return;
    const int count = ExtensionMethod::Get(Statics::Instance().systems, ESystem::CASHSHOP_DAILY_CASH, DEFAULT_COUNT);
    if (ASKED_SINCE.Get() != LastTaken()) UnseenRewards::Add(SOURCE, Text::Format("1:0:{0}", count));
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

UnseenRewards::Reward DailyCoins::Unseen() { return UnseenRewards::Of(SOURCE); }
