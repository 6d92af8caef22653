#pragma once

#include <functional>
#include <string>

#include "engine/Single.h"
#include "engine/values/Json.h"

// Hands each answer of the store's plugin to the one who asked last for that action, once.
class PaymentResponseHandler {
public:
    // Where an action has no ErrorDelegate, this one gets the error object, and tells by the keys that it lacks.
    using CompleteDelegate = std::function<void(const std::string& status, const Json& result)>;
    using ErrorDelegate = std::function<void(const std::string& status, const std::string& message, int errorCode)>;

    // The store can't tell whether the player has paid.
    static constexpr int ERROR_CODE_BAD_RESPONSE_RECEIVED = -1002;

    static PaymentResponseHandler& Instance() { return Single<PaymentResponseHandler>(); }

    void OnPaymentResponseComplete(const std::string& answer);  // {"action", "result": {"status", ...}}
    void OnPaymentResponseError(const std::string& answer);     // {"action", "error": {"status", "msg", "errorCode"}}

    CompleteDelegate initComplete, purchaseComplete, getProductInfoComplete, restoreComplete, checkingComplete;
    ErrorDelegate purchaseError, restoreError;

private:
    struct Waiting {
        CompleteDelegate complete;
        ErrorDelegate error;
        bool failsThroughComplete = true;
    };

    Waiting Take(const Json& action);
};
