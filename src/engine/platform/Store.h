#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

// Whoever takes the player's money on this device. This base is the lack of one: nothing is on sale, and every payment
// fails. Developers' builds install a pretend store. The game doesn't call it directly but through StorePlugin, which
// speaks the texts of a phone's plugins and makes every answer come in a later frame.
class Store {
public:
    static constexpr int CANCELLED = 1, UNAVAILABLE = 3;  // error codes

    struct Product {
        std::string id, title;
        std::string price;  // as the player reads it
        std::string currency;
    };
    struct Order {
        std::string id;
        std::string signedData;  // JSON with "orderId", "productId" and "developerPayload"
        std::string signature;
    };
    struct Sale {
        std::optional<Order> order;  // none when it failed
        int errorCode = 0;
        std::string message = {};
    };
    // The JSON text of the card company's screen; none when the player has left it.
    using TradeResult = std::optional<std::string>;

    virtual ~Store() = default;

    static Store& Current();
    static void Install(std::unique_ptr<Store> store);  // until the engine is reset

    // Nullopt when there is no store.
    virtual std::optional<std::vector<Product>> FindProducts(const std::vector<std::string>& ids);
    virtual void Buy(const std::string& productId, const std::string& payload, std::function<void(Sale)> done);
    // An order is kept, also over a restart, until it is finished.
    virtual std::vector<Order> Unfinished() { return {}; }
    virtual void Finish(const std::string& /*orderId*/) {}

    // The market without a store: the player pays a trade that the game server has opened.
    virtual void PayTrade(const std::string& authCode, bool isTest, std::function<void(TradeResult)> done);
};
