/*
 * Translates between JSON messages and the Store in use. A message is parsed, its action is looked
 * up in a table, and the function found there calls the Store and answers through a StoreReply,
 * which carries the action's name and both receivers. Answers go through the main thread's queue,
 * so a receiver isn't called from within the request, even when the Store answers at once.
 */
#include "engine/platform/StorePlugin.h"

#include "engine/MainThread.h"
#include "engine/platform/Store.h"
#include "engine/values/Json.h"

namespace {

// Receiver and text are copied into the task, because the caller's own are gone by the time it
// runs.
void AnswerLater(const StorePlugin::Receiver& receiver, std::string answer) {
    MainThread::Post([receiver, answer = std::move(answer)] { receiver(answer); });
}

struct StoreReply {
    std::string action;
    StorePlugin::Receiver onCompleted, onError;

    // The result is taken by value so that the status can be added to it; with no argument the
    // status is all it holds.
    void Succeed(Json result = Json::Object()) const {
        result.Set("status", "OK");
        AnswerLater(onCompleted, Json::Object().Set("action", action).Set("result", result).Write());
    }
    void Fail(int code, const std::string& message) const {
        const Json error = Json::Object().Set("status", "FAILED").Set("msg", message).Set("errorCode", code);
        AnswerLater(onError, Json::Object().Set("action", action).Set("error", error).Write());
    }
};

// The signed text goes along unchanged beside its parsed form, since JSON that is parsed and
// written again need not have the same characters.
Json PurchaseElement(const Store::Order& order) {
    return Json::Object()
        .Set("orderId", order.id)
        .Set("purchaseData", Json::Parse(order.signedData))
        .Set("signedData", order.signedData)
        .Set("signature", order.signature);
}

void DescribeProducts(const Json& call, const StoreReply& reply) {
    Json described = Json::Array();
    // The type isn't known to the Store: it follows from the list in which the id was asked for.
    for (const auto& [list, type] : {std::pair{"itemIds", "inapp"}, std::pair{"subsIds", "subs"}}) {
        std::vector<std::string> ids;
        for (const Json id : call[list].Items()) ids.push_back(id.AsText());
        const auto products = Store::Current().FindProducts(ids);
        // No store in either round ends the whole request with one error, and products already
        // described are dropped. An empty list of products is no error.
        if (!products) return reply.Fail(Store::UNAVAILABLE, "There is no store");
        for (const Store::Product& product : *products)
            described.Add(Json::Object()
                              .Set("productId", product.id)
                              .Set("type", type)
                              .Set("price", product.price)
                              .Set("price_currency_code", product.currency)
                              .Set("title", product.title));
    }
    reply.Succeed(Json::Object().Set("productInfo", described));
}

void SellProduct(const Json& call, const StoreReply& reply) {
    // The reply is captured by value, as a store may answer long after this function and its
    // caller have returned.
    Store::Current().Buy(call["itemId"].AsText(), call["extraData"].AsText(), [reply](const Store::Sale& sale) {
        if (!sale.order) return reply.Fail(sale.errorCode, sale.message);
        reply.Succeed(Json::Object().Set("purchaseInfo", PurchaseElement(*sale.order)));
    });
}

void ListUnfinished(const Json&, const StoreReply& reply) {
    Json orders = Json::Array();
    for (const Store::Order& order : Store::Current().Unfinished()) orders.Add(PurchaseElement(order));
    reply.Succeed(Json::Object().Set("purchaseInfo", orders));
}

void FinishOrder(const Json& call, const StoreReply& reply) {
    Store::Current().Finish(call["orderId"].AsText());
    reply.Succeed();
}

void FinishAllOrders(const Json&, const StoreReply& reply) {
    // Unfinished returns a list of its own, so finishing an order doesn't disturb the loop.
    for (const Store::Order& order : Store::Current().Unfinished()) Store::Current().Finish(order.id);
    reply.Succeed();
}

constexpr std::pair<std::string_view, void (*)(const Json& call, const StoreReply& reply)> STORE_ACTIONS[] = {
    {"INITIALIZE", [](const Json&, const StoreReply& reply) { reply.Succeed(); }},
    {"GET_PRODUCT_INFO", DescribeProducts},
    {"PURCHASE", SellProduct},
    {"CHECK_UNFINISHED_PAYMENT", ListUnfinished},
    {"CLEAR_HISTORY", FinishOrder},
    {"CLEAR_HISTORY_ALL", FinishAllOrders},
};

}  // namespace

void StorePlugin::sendPaymentMessageToNative(const std::string& text, Receiver onCompleted, Receiver onError) {
    const Json call = Json::Parse(text);
    const StoreReply reply{call["action"].AsText(), std::move(onCompleted), std::move(onError)};
    // Names have to match exactly. An unknown or missing action ends in onError below, so the
    // caller isn't left waiting.
    for (const auto& [action, serve] : STORE_ACTIONS)
        if (action == reply.action) return serve(call, reply);
    reply.Fail(Store::UNAVAILABLE, "The store can't do that");
}

void StorePlugin::StartPayment(const std::string& authCode, bool isTestServer, Receiver onCompleted,
                               Receiver onCancelled) {
    // Only a missing result counts as cancelled, and is sent as an empty object. A failed payment
    // still has a text and goes to onCompleted, as the base Store's "MBP099" does, so that
    // receiver has to read the returnCode.
    Store::Current().PayTrade(authCode, isTestServer, [onCompleted, onCancelled](const Store::TradeResult& result) {
        AnswerLater(result ? onCompleted : onCancelled, result.value_or("{}"));
    });
}
