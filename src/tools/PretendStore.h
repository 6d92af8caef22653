#pragma once

#include "engine/platform/Store.h"

// The store and the card company of developers' builds. No money moves, but the whole road runs: it sells the rows of
// the table "payment", keeps an order on disk until it is finished, and signs what the local server checks.
class PretendStore : public Store {
public:
    enum class EOutcome {
        BUY,
        CANCEL,
        FAIL,
        LOSE_ANSWER,  // it is paid, but the game is told of an error
        FORGE,        // nothing is paid, but the game gets a receipt
    };
    static constexpr int FAILED = 6;  // an error code

    // Without an outcome, PopupPretendStore asks for one at each purchase.
    static void Install(std::optional<EOutcome> outcome = {}) {
        Store::Install(std::make_unique<PretendStore>(outcome));
    }
    explicit PretendStore(std::optional<EOutcome> outcome) : _outcome(outcome) {}

    std::optional<std::vector<Product>> FindProducts(const std::vector<std::string>& ids) override;
    void Buy(const std::string& productId, const std::string& payload, std::function<void(Sale)> done) override;
    std::vector<Order> Unfinished() override;
    void Finish(const std::string& orderId) override;
    void PayTrade(const std::string& authCode, bool isTest, std::function<void(TradeResult)> done) override;

private:
    void Choose(const Product& product, std::function<void(EOutcome)> chosen) const;

    std::optional<EOutcome> _outcome;
};
