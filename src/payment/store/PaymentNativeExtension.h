#pragma once

#include <optional>
#include <string>

#include "engine/Single.h"
#include "payment/store/PaymentResponseHandler.h"
#include "payment/store/StoreRecords.h"

class PaymentCall;

// Carries requests to the store's plugin; PaymentResponseHandler brings the answers back, in a later frame. Without
// Initialize, as on the MyCard market, there is no plugin, and every request is answered with an error.
class PaymentNativeExtension {
public:
    using CompleteDelegate = PaymentResponseHandler::CompleteDelegate;
    using ErrorDelegate = PaymentResponseHandler::ErrorDelegate;

    static PaymentNativeExtension& Instance() { return Single<PaymentNativeExtension>(); }

    void Initialize(CompleteDelegate complete, bool isTestMode);
    void GetProductInfo(const ProductIds& itemIds, const ProductIds& subsIds, CompleteDelegate complete,
                        bool isTestMode);
    void Purchase(const std::string& itemId, const std::string& type, const std::string& extraData,
                  CompleteDelegate complete, ErrorDelegate error, bool isTestMode);
    void CheckUnfinishedPayment(CompleteDelegate complete, bool isTestMode);
    void ClearCache(const std::optional<std::string>& orderId);
    void ClearCacheAll();

    // Only the store of the other mobile platform serves these.
    void Restore_IOS(CompleteDelegate complete, ErrorDelegate error);
    void RequestReview_IOS();

private:
    void Request(const PaymentCall& call) const;

    bool _hasPlugin = false;
};
