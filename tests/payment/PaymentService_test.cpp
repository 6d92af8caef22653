/*
 * Checks how PaymentService talks to a store plugin: the text of the calls that go out, and what
 * it makes of the answers that come in. The fixture plays the plugin by handing JSON to
 * PaymentResponseHandler right after a call, before a frame has passed. Where a test runs a frame
 * instead, the call fails for lack of a store. Products and subscriptions are also followed across
 * an engine reset, since they are kept between starts.
 */
#include "payment/PaymentService.h"

#include "Headless.h"
#include "engine/files/Preferences.h"
#include "payment/store/PaymentCall.h"
#include "payment/store/PaymentResponseHandler.h"

namespace {

// Answers as the stores of phones give them; each comes before this machine's own.
class StoreAnswers : public Headless {
protected:
    static PaymentService& Service() { return PaymentService::Instance(); }
    // The result is put into the message as it stands, so it must be valid JSON itself.
    static void Answer(const std::string& action, const std::string& result) {
        PaymentResponseHandler::Instance().OnPaymentResponseComplete(R"({"action": ")" + action + R"(", "result": )" +
                                                                     result + "}");
    }
};

// The first two calls are compared as whole text, including the order of the fields and the flags
// written as "1" and "0". A list that was not given must be left out entirely, not sent empty.
TEST_F(StoreAnswers, CallsHaveThePluginsForm) {
    EXPECT_EQ(
        PaymentCall::Purchase("a", "inapp", "7;normal;inapp", true).getParamString(),
        R"({"action":"PURCHASE", "testMode":"1", "itemId":"a", "itemType":"inapp", "extraData":"7;normal;inapp"})");
    EXPECT_EQ(PaymentCall::ClearHistory("o").getParamString(),
              R"({"action":"CLEAR_HISTORY", "testMode":"0", "orderId":"o"})");
    const Json products = Json::Parse(PaymentCall::GetProductInfo({{"a"}}, std::nullopt, true).getParamString());
    EXPECT_EQ(products["itemIds"][0].AsText(), "a");
    EXPECT_FALSE(products.Has("subsIds"));
}

TEST_F(StoreAnswers, ProductsAndSubscriptionsAreThereAtTheNextStart) {
    // Unreadable saved data must not keep the service from starting or from saving anew.
    Preferences::SetText("QORPaymentService_PurchaseInfo", "damaged");
    Service().Init(true);
    Service().Purchase({}, "club", "7", "normal", "subs", true);
    Answer("PURCHASE", R"({"purchaseInfo": {"productId": "club", "developerPayload": "7;normal;subs"}})");
    Service().GetProductInfo({}, {{"a"}}, std::nullopt, true);
    // The same product comes twice; the later entry wins, so the price after the restart is 2.
    Answer("GET_PRODUCT_INFO",
           R"({"productInfo": [{"productId": "a", "price": "1"}, {"productId": "a", "price": "2"}]})");

    Engine::Reset();
    Service().Init(true);
    ASSERT_TRUE(Service().GetProduct("a"));
    EXPECT_EQ(Service().GetProduct("a")->price, "2");

    std::vector<std::pair<bool, int>> answers;  // success, subscriptions
    const auto note = [&](bool isSuccess, auto&, auto& owned) { answers.emplace_back(isSuccess, owned.Count()); };
    Service().GetProductInfo(note, {{"a"}}, std::nullopt, true);
    Frames(1);  // there is no store
    Service().GetProductInfo(note, {{"a"}}, std::nullopt, true);
    Answer("GET_PRODUCT_INFO", R"({"productInfo": [], "purchaseInfo": []})");
    Frames(1);
    // Without a store the call fails but still hands over the saved subscription. The second
    // answer succeeds with an empty list, which is taken at its word: the subscription has ended.
    EXPECT_EQ(answers, (std::vector<std::pair<bool, int>>{{false, 1}, {true, 0}}));
}

// Three ways to fail: no purchase in the answer, a payload with just one part, and no plugin at
// all. A success would be noted as 0, so three times -1 shows that each callback came and none
// reported a sale.
TEST_F(StoreAnswers, APurchaseWithoutItsPayloadOrWithABareErrorFails) {
    std::vector<int> codes;
    const auto note = [&](bool isSuccess, const PurchaseInfo*, int code) { codes.push_back(isSuccess ? 0 : code); };
    for (const char* result : {"{}", R"({"purchaseInfo": {"productId": "a", "developerPayload": "7"}})"}) {
        Service().Purchase(note, "a", "7", "normal", "inapp", true);
        Answer("PURCHASE", result);
    }
    Service().Purchase(note, "a", "7", "normal", "inapp", true);
    Frames(1);  // without a plugin
    EXPECT_EQ(codes, (std::vector{-1, -1, -1}));
}

// The purchase comes as a single object where a list is possible, and must still give one order.
// The order id inside the signed text wins over the one outside it, and a payload of two parts is
// enough for ticket and campaign.
TEST_F(StoreAnswers, ASingleUnfinishedOrderNeedsNoListAndWhatIsSignedCounts) {
    std::vector<UnfinishedPayment> orders;
    Service().CheckUnfinishedPayment([&](bool, auto list) { orders = list; }, true);
    Answer("CHECK_UNFINISHED_PAYMENT", R"({"purchaseInfo": {"orderId": "outer",
        "signedData": "{\"orderId\": \"inner\", \"developerPayload\": \"7;gift\"}"}})");
    ASSERT_EQ(orders.size(), 1u);
    EXPECT_EQ(orders[0].order_id, "inner");
    EXPECT_EQ(orders[0].ticket, "7");
    EXPECT_EQ(orders[0].campain, "gift");
}

}  // namespace
