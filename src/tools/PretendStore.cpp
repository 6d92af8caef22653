#include "tools/PretendStore.h"

#include <cmath>

#include "core/GameConfig.h"
#include "data/TimeManager.h"
#include "data/statics/Statics.h"
#include "data/statics/shop/Payment.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Text.h"
#include "payment/store/PaymentResponseHandler.h"
#include "server/ServerRequestManager.h"
#include "storage/KeySettings.h"
#include "tools/PopupPretendStore.h"
#include "ui/popup/PopupManager.h"

namespace {

std::string PretendSignature(std::string_view text, bool isForged = false) {
    return Crypto::SignHex(text, isForged ? "a guess" : KeySettings::Get("PRETEND_STORE"));
}

// As a store does, in the money of the player's country.
Store::Product PricedProduct(const std::string& id, const ServerStatics::Payment& row) {
    constexpr double WON_FOR_A_DOLLAR = 1200, STEP = 100;
    if (GameConfig::GetLanguageCountryKey() != "ko")
        return {id, row.name, Text::Format("${0:N2}", row.price_US), "USD"};
    const double won = std::round(row.price_US * WON_FOR_A_DOLLAR / STEP) * STEP;
    return {id, row.name, Text::Format("₩{0:N0}", won), "KRW"};
}

std::optional<Store::Product> PretendProduct(const std::string& id) {
    for (const auto& [key, row] : Statics::Instance().payment)
        if (id == row->deployMarketItemId() || id == row->ConvertToDeployMaretItemId(row->market_item_id()))
            return PricedProduct(id, *row);
    return std::nullopt;
}

// The id is a signature too, for the market whose server gets nothing else.
Store::Order PretendOrder(const std::string& productId, const std::string& payload, bool isForged) {
    const std::string id = PretendSignature(payload.substr(0, payload.find(';')) + " " + productId, isForged);
    const std::string data = Json::Object()
                                 .Set("orderId", id)
                                 .Set("productId", productId)
                                 .Set("purchaseTime", std::int64_t(TimeManager::GetUnixTimeStampNow()))
                                 .Set("purchaseState", 0)
                                 .Set("developerPayload", payload)
                                 .Write();
    return {id, data, PretendSignature(data, isForged)};
}

std::string PretendOrdersPath() { return Files::SaveFolder() + "/pretend_store/orders.json"; }

bool KeepPretendOrders(const std::vector<Store::Order>& orders) {
    Json list = Json::Array();
    for (const Store::Order& order : orders)
        list.Add(Json::Object().Set("id", order.id).Set("data", order.signedData).Set("signature", order.signature));
    return Files::Write(PretendOrdersPath(), list.Write(), Files::EWrite::FOR_GOOD);
}

std::string PretendTradeResult(const Json& trade, bool isPaid) {
    return Json::Object()
        .Set("returnCode", isPaid ? "1" : "MBP099")
        .Set("payResult", isPaid ? "3" : "0")
        .Set("facTradeSeq", trade["FacTradeSeq"].AsText())
        .Set("amount", trade["Amount"].AsText())
        .Set("currency", trade["Currency"].AsText())
        .Write();
}

// The local server keeps the card company's books, so a trade is paid once that server has been told.
void BookPretendTrade(const std::string& authCode, ServerCallback onBooked) {
    ServerRequestManager& requests = ServerRequestManager::Instance();
    requests.ClearParam();
    requests.AddParam(EServerRequestParameter::CODE, authCode);
    requests.AddParam(EServerRequestParameter::RECEIPT, PretendSignature(authCode));
    requests.RequestAPI(std::move(onBooked), EServerMethod::WPAYMENT_MYCARD_INFORM, false);
}

}  // namespace

std::optional<std::vector<Store::Product>> PretendStore::FindProducts(const std::vector<std::string>& ids) {
    std::vector<Product> products;
    for (const std::string& id : ids)
        if (const auto product = PretendProduct(id)) products.push_back(*product);
    return products;
}

void PretendStore::Buy(const std::string& productId, const std::string& payload, std::function<void(Sale)> done) {
    const auto product = PretendProduct(productId);
    if (!product) return done({std::nullopt, UNAVAILABLE, "That is not on sale"});
    Choose(*product, [productId, payload, done](EOutcome outcome) {
        if (outcome == EOutcome::CANCEL) return done({std::nullopt, CANCELLED, "The player has cancelled"});
        if (outcome == EOutcome::FAIL) return done({std::nullopt, FAILED, "The payment was declined"});
        if (outcome == EOutcome::FORGE) return done({PretendOrder(productId, payload, true)});

        std::vector<Order> orders = Current().Unfinished();
        orders.push_back(PretendOrder(productId, payload, false));
        if (!KeepPretendOrders(orders)) return done({std::nullopt, FAILED, "The order could not be kept"});
        MessageBroker::Publish(MessagePaid{orders.back().id});
        if (outcome == EOutcome::BUY) return done({orders.back()});
        done({std::nullopt, PaymentResponseHandler::ERROR_CODE_BAD_RESPONSE_RECEIVED, "The answer was lost"});
    });
}

std::vector<Store::Order> PretendStore::Unfinished() {
    std::vector<Order> orders;
    for (const Json order : Json::Parse(Files::Read(PretendOrdersPath()).value_or("")).Items())
        orders.push_back({order["id"].AsText(), order["data"].AsText(), order["signature"].AsText()});
    return orders;
}

void PretendStore::Finish(const std::string& orderId) {
    std::vector<Order> orders = Unfinished();
    if (std::erase_if(orders, [&](const Order& order) { return order.id == orderId; }) > 0 &&
        !KeepPretendOrders(orders))
        Log::Warning("The pretend store could not forget an order; it will come again");
}

void PretendStore::PayTrade(const std::string& authCode, bool, std::function<void(TradeResult)> done) {
    const Json trade = Json::Parse(Crypto::FromBase64(authCode).value_or(""));
    const std::string price = trade["Currency"].AsText() + " " + trade["Amount"].AsText();
    Choose({.title = trade["ProductName"].AsText(), .price = price}, [authCode, trade, done](EOutcome outcome) {
        if (outcome == EOutcome::CANCEL) return done(std::nullopt);
        if (outcome == EOutcome::FAIL) return done(PretendTradeResult(trade, false));
        if (outcome == EOutcome::FORGE) return done(PretendTradeResult(trade, true));
        BookPretendTrade(authCode, [trade, done, outcome](bool isBooked) {
            done(PretendTradeResult(trade, isBooked && outcome == EOutcome::BUY));
        });
    });
}

// A real store's screen lies above the game.
void PretendStore::Choose(const Product& product, std::function<void(EOutcome)> chosen) const {
    if (_outcome) return chosen(*_outcome);
    if (PopupManager::Instance().GetPopup<PopupPretendStore>()) return chosen(EOutcome::FAIL);

    using EParam = PopupPretendStore::EParam;
    PopupManager::Instance().Show<PopupPretendStore>(
        {{EParam::TITLE, product.title}, {EParam::PRICE, product.price}, {EParam::OUTCOME, EOutcome::CANCEL}},
        [chosen](const Parameters& answer) { chosen(answer.Get<EOutcome>(EParam::OUTCOME)); },
        [](QorPopup& popup) { popup.SetViewCamera(nullptr); });
}
