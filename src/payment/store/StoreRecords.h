#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/values/Json.h"
#include "engine/values/OrderedMap.h"

// What the store's answers are read into. A text that the store didn't send is empty.

// One product, as the store describes it.
struct ProductInfo {
    std::string productId, type;
    std::string price;  // as the player reads it: "$4.99"
    std::string price_currency_code;
    std::string title, description;

    ProductInfo() = default;
    explicit ProductInfo(const Json& element);
    const std::string& GetJsonString() const { return _jsonString; }

private:
    std::string _jsonString;
};

// What the game server needs to accept a purchase. Ticket and campaign went to the store in the developer payload,
// "ticket;campaign;item type", and come back inside what it has signed.
struct StoreOrder {
    std::optional<std::string> order_id;
    std::string productId;
    std::string ticket;
    std::optional<std::string> campain;  // none when there was no payload to read
    std::string signed_data, signature;

    const std::string& GetJsonString() const { return _jsonString; }

protected:
    std::string ReadPayload(const Json& payload);  // gives the item type

    std::string _jsonString;
};

// A purchase that the store has just made, or lists as owned.
struct PurchaseInfo : StoreOrder {
    enum class State { purchased, canceled, refunded };

    std::string packageName;
    double purchaseTime = 0;
    State purchaseState = State::purchased;
    std::string purchaseToken;
    bool autoRenewing = false;
    std::string itemType;  // "inapp" or "subs"

    PurchaseInfo() = default;
    explicit PurchaseInfo(const Json& element);
};

// A purchase that the store still keeps because the game server hasn't accepted it.
struct UnfinishedPayment : StoreOrder {
    explicit UnfinishedPayment(const Json& element);
};

using ProductInfoSet = OrderedMap<std::string, ProductInfo>;  // by product id
using PurchaseInfoSet = OrderedMap<std::string, PurchaseInfo>;
using ProductIds = std::optional<std::vector<std::string>>;  // none: the store isn't asked about this kind
