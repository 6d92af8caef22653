/*
 * Holds the store in use and gives the answers of a device without one. Here done is called before
 * Buy or PayTrade returns.
 */
#include "engine/platform/Store.h"

#include "engine/Single.h"

namespace {

struct InstalledStore {
    std::unique_ptr<Store> store = std::make_unique<Store>();
};

}  // namespace

Store& Store::Current() { return *Single<InstalledStore>().store; }
// The previous store is destroyed, so no reference from Current may be kept across this. Current
// dereferences the pointer, so it mustn't be null.
void Store::Install(std::unique_ptr<Store> store) { Single<InstalledStore>().store = std::move(store); }

std::optional<std::vector<Store::Product>> Store::FindProducts(const std::vector<std::string>&) { return std::nullopt; }

void Store::Buy(const std::string&, const std::string&, std::function<void(Sale)> done) {
    done({std::nullopt, UNAVAILABLE, "There is no store"});
}

void Store::PayTrade(const std::string&, bool, std::function<void(TradeResult)> done) {
    done(R"({"returnCode": "MBP099", "returnMsg": "There is no card service"})");
}
