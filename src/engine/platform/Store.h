#pragma once

#include <functional>
#include <string>
#include <vector>

// Purchases with real money. Here there is no store: nothing is on sale, and every question is still answered, in a
// later frame.
namespace Store {

struct Product {
    std::string id;
    std::string price;  // as the player reads it
    std::string currency;
    double amount = 0;
};

struct Purchase {
    std::string productId;
    std::string orderId;
    std::string payload;  // what the game gave with the purchase
    std::string signedData;
    std::string signature;
};

void Connect(std::function<void(bool available)> done);
void FindProducts(std::vector<std::string> ids, std::function<void(std::vector<Product>)> done);
void FindUnfinished(std::function<void(std::vector<Purchase>)> done);
// The error is empty when the purchase went through.
void Buy(std::string productId, std::string payload, std::function<void(Purchase, std::string error)> done);
void Finish(std::string orderId);

}  // namespace Store
