/*
 * Holds the parameters of one store request, fixed once it is built. The static builders serve the
 * actions that need more fields than the constructor writes, and callers can then only read the
 * action and the JSON text.
 */
#pragma once

#include <string>

#include "engine/values/Json.h"
#include "payment/store/PaymentAction.h"
#include "payment/store/StoreRecords.h"

// One request to the store's plugin: {"action": "PURCHASE", "testMode": "1", "itemId": ...}.
class PaymentCall {
public:
    explicit PaymentCall(PaymentAction action, bool isSandbox = false);  // one that needs nothing more
    static PaymentCall Purchase(const std::string& itemId, const std::string& itemType, const std::string& extraData,
                                bool isSandbox);
    static PaymentCall GetProductInfo(const ProductIds& itemIds, const ProductIds& subsIds, bool isSandbox);
    static PaymentCall ClearHistory(const std::string& orderId);

    PaymentAction getAction() const { return _action; }
    std::string getParamString() const { return _param.Write(); }

private:
    void SetList(const char* key, const ProductIds& ids);

    // Kept beside the JSON so that PaymentNativeExtension can name the action in an error answer
    // of its own.
    PaymentAction _action;
    Json _param;
};
