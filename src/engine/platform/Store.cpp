#include "engine/platform/Store.h"

#include "engine/MainThread.h"

void Store::Connect(std::function<void(bool)> done) {
    MainThread::Post([done = std::move(done)] { done(false); });
}

void Store::FindProducts(std::vector<std::string>, std::function<void(std::vector<Product>)> done) {
    MainThread::Post([done = std::move(done)] { done({}); });
}

void Store::FindUnfinished(std::function<void(std::vector<Purchase>)> done) {
    MainThread::Post([done = std::move(done)] { done({}); });
}

void Store::Buy(std::string productId, std::string payload, std::function<void(Purchase, std::string)> done) {
    Purchase purchase{.productId = std::move(productId), .payload = std::move(payload)};
    MainThread::Post([done = std::move(done), purchase = std::move(purchase)] { done(purchase, "There is no store"); });
}

void Store::Finish(std::string) {}
