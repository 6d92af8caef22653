/*
 * Parses an answer from the store's plugin, takes the delegates waiting for its action and calls
 * the one that fits. Take is the only way to them for both outcomes, so an answer uses up the
 * success and the error delegate together. A second answer to the same request therefore finds
 * nothing to call.
 */
#include "payment/store/PaymentResponseHandler.h"

#include <utility>

#include "payment/store/PaymentAction.h"

static bool IsAction(const Json& name, PaymentAction action) { return name.View() == NameOf(action); }

void PaymentResponseHandler::OnPaymentResponseComplete(const std::string& answer) {
    const Json envelope = Json::Parse(answer), result = envelope["result"];
    if (const Waiting waiting = Take(envelope["action"]); waiting.complete)
        waiting.complete(result["status"].AsText(), result);
}

void PaymentResponseHandler::OnPaymentResponseError(const std::string& answer) {
    const Json envelope = Json::Parse(answer), error = envelope["error"];
    const Waiting waiting = Take(envelope["action"]);
    const std::string status = error["status"].AsText();
    // Actions without an ErrorDelegate report failure here, with the error object in place of a
    // result.
    if (waiting.failsThroughComplete && waiting.complete) return waiting.complete(status, error);
    if (!waiting.error) return;

    // A failed restore passes on the whole error object as its message, other actions only "msg".
    const Json message = IsAction(envelope["action"], PaymentAction::PAYMENT_RESTORE) ? error : error["msg"];
    waiting.error(status, message.AsText(), error ? error["errorCode"].AsInt() : -1);
}

// The slots are emptied before a delegate runs, since it may ask again.
PaymentResponseHandler::Waiting PaymentResponseHandler::Take(const Json& action) {
    using enum PaymentAction;
    if (IsAction(action, INITIALIZE)) return {std::exchange(initComplete, {}), {}};
    if (IsAction(action, CHECK_UNFINISHED_PAYMENT)) return {std::exchange(checkingComplete, {}), {}};
    if (IsAction(action, GET_PRODUCT_INFO)) return {std::exchange(getProductInfoComplete, {}), {}};
    if (IsAction(action, PURCHASE))
        return {std::exchange(purchaseComplete, {}), std::exchange(purchaseError, {}), false};
    // The false keeps a failure away from the success delegate, even if no error delegate was set.
    if (IsAction(action, PAYMENT_RESTORE))
        return {std::exchange(restoreComplete, {}), std::exchange(restoreError, {}), false};
    // Actions that nobody waits for, such as CLEAR_HISTORY, and unknown names end here with empty
    // delegates.
    return {};
}
