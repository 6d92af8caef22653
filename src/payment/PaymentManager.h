#pragma once

#include <functional>

#include "engine/Single.h"

// Purchases in the store, from the game server's ticket to its acceptance.
// Not built: payments
class PaymentManager {
public:
    static PaymentManager& Instance() { return Single<PaymentManager>(); }

    void Init() {}
    // The callback gets true when unfinished purchases were found and sent.
    void CheckUnfinishedPaymentWithGettingProductInfo(std::function<void(bool)> callback, bool /*usingSuccessPopup*/) {
        if (callback) callback(false);
    }
};
