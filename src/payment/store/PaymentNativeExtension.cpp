/*
 * Sends each store request as JSON text and leaves its delegates with PaymentResponseHandler. The
 * answer finds its way back by the action's name, so the methods store the delegates first and
 * send afterwards. Initialize has to come before the other requests, or they are answered with an
 * error and never reach the plugin.
 */
#include "payment/store/PaymentNativeExtension.h"

#include "engine/Log.h"
#include "engine/MainThread.h"
#include "engine/platform/StorePlugin.h"
#include "payment/store/PaymentCall.h"

static PaymentResponseHandler& PaymentResponses() { return PaymentResponseHandler::Instance(); }

void PaymentNativeExtension::Initialize(CompleteDelegate complete, bool isTestMode) {
    PaymentResponses().initComplete = std::move(complete);
    // Set before the request, or Request would answer INITIALIZE itself with an error.
    _hasPlugin = true;
    Request(PaymentCall(PaymentAction::INITIALIZE, isTestMode));
}

void PaymentNativeExtension::GetProductInfo(const ProductIds& itemIds, const ProductIds& subsIds,
                                            CompleteDelegate complete, bool isTestMode) {
    Log::Info("[PAYMENT] GetProductInfo...");
    PaymentResponses().getProductInfoComplete = std::move(complete);
    Request(PaymentCall::GetProductInfo(itemIds, subsIds, isTestMode));
}

void PaymentNativeExtension::Purchase(const std::string& itemId, const std::string& type, const std::string& extraData,
                                      CompleteDelegate complete, ErrorDelegate error, bool isTestMode) {
    Log::Info("[PAYMENT] Purchase [" + itemId + "]");
    // Both delegates are replaced together, so an answer can't meet the success delegate of one
    // purchase and the error delegate of another.
    PaymentResponses().purchaseComplete = std::move(complete);
    PaymentResponses().purchaseError = std::move(error);
    Request(PaymentCall::Purchase(itemId, type, extraData, isTestMode));
}

void PaymentNativeExtension::CheckUnfinishedPayment(CompleteDelegate complete, bool isTestMode) {
    Log::Info("[PAYMENT] Check unfinished payment...");
    PaymentResponses().checkingComplete = std::move(complete);
    Request(PaymentCall(PaymentAction::CHECK_UNFINISHED_PAYMENT, isTestMode));
}

void PaymentNativeExtension::ClearCache(const std::optional<std::string>& orderId) {
    // Without an order id nothing is sent; it doesn't mean all orders.
    if (orderId) Request(PaymentCall::ClearHistory(*orderId));
}

// No delegate is stored for clearing, so the handler drops the answer.
void PaymentNativeExtension::ClearCacheAll() { Request(PaymentCall(PaymentAction::CLEAR_HISTORY_ALL)); }

void PaymentNativeExtension::Restore_IOS(CompleteDelegate complete, ErrorDelegate error) {
    PaymentResponses().restoreComplete = std::move(complete);
    PaymentResponses().restoreError = std::move(error);
    Request(PaymentCall(PaymentAction::PAYMENT_RESTORE));
}

void PaymentNativeExtension::RequestReview_IOS() { Request(PaymentCall(PaymentAction::REQUEST_REVIEW)); }

void PaymentNativeExtension::Request(const PaymentCall& call) const {
    // The lambdas capture nothing and serve every request, since the action named in the answer
    // selects the delegate.
    const auto onCompleted = [](const std::string& answer) { PaymentResponses().OnPaymentResponseComplete(answer); };
    const auto onError = [](const std::string& answer) { PaymentResponses().OnPaymentResponseError(answer); };
    if (_hasPlugin) return StorePlugin::sendPaymentMessageToNative(call.getParamString(), onCompleted, onError);
    // Posting makes the delegate run after the caller has returned, as with a real answer. The
    // text is built now and kept by bind_front, because the call may be a temporary. An answer
    // such as {"action":"PURCHASE"} has no "error" object, so the error delegate gets the code -1.
    MainThread::Post(std::bind_front(onError, Json::Object().Set("action", NameOf(call.getAction())).Write()));
}
