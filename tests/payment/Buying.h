#pragma once

#include <optional>

#include "core/platform/QorPaymentSettings.h"
#include "data/model/records/UserAttr.h"
#include "data/statics/shop/Payment.h"
#include "payment/MycardManager.h"
#include "payment/PaymentManager.h"
#include "server/offline/PlayingOffline.h"
#include "tools/PretendStore.h"

// A player of the local server, with the pretend store on their device.
class Buying : public PlayingOffline {
protected:
    using EOutcome = PretendStore::EOutcome;
    using MARKET = QorPaymentSettings::MARKET;
    static constexpr int THOUSAND_COINS = 101, MORE_COINS = 102, SNACK_PACK = 201;  // rows of "payment"

    // The title's steps that matter here. Without an outcome the store asks for one.
    static void StartOn(MARKET market, std::optional<EOutcome> outcome = EOutcome::BUY) {
        QorPaymentSettings::SetMarket(market);
        PretendStore::Install(outcome);
        Start(true);
        if (market == MARKET::MYCARD) MycardManager::Instance().Init(true, Model().user_id());
        else PaymentManager::Instance().Init();
    }

    static const ServerStatics::Payment& Row(int id) { return *ServerStatics::Payment::GetPaymentById(id); }
    static int Coins() { return Model().user_attr->cash; }
    static int CoinsOnServer() {
        Pull();
        return Coins();
    }
    static int Orders() { return int(Store::Current().Unfinished().size()); }
    int Requests(const char* path) const { return int(std::ranges::count(Paths(), path)); }

    // Starts something that answers once, and waits for that. A question about the network is declined.
    template <class... Values> static std::tuple<Values...> AnswerTo(const auto& start) {
        const auto answers = std::make_shared<std::vector<std::tuple<Values...>>>();
        start([answers](Values... values) { answers->emplace_back(values...); });
        WaitUntil(
            [&] {
                if (Top() && !Top()->IsAnimating()) Top()->Exit();
                return !answers->empty();
            },
            5);
        Frames(5);
        EXPECT_EQ(answers->size(), 1u);
        return answers->empty() ? std::tuple<Values...>() : answers->front();
    }
};
