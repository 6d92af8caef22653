#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Single.h"
#include "payment/store/StoreRecords.h"
#include "storage/Stored.h"

// Asks the store and reads its answers. It remembers products and subscriptions from one start to the next, so a shop
// has prices before the store has answered. Receipts are not checked here: that is the game server's job.
// Each operation keeps one callback; a second request before the answer takes the place of the first.
class PaymentService {
public:
    using GetProductInfoCallback = std::function<void(bool isSuccess, const ProductInfoSet&, const PurchaseInfoSet&)>;
    using PurchaseCallback = std::function<void(bool isSuccess, const PurchaseInfo* purchase, int errorCode)>;
    using CheckUnfinishedPaymentCallback = std::function<void(bool isSuccess, std::vector<UnfinishedPayment> list)>;

    static constexpr const char* IN_APP = "inapp";  // the item types
    static constexpr const char* SUBSCRIPTION = "subs";

    static PaymentService& Instance() { return Single<PaymentService>(); }

    void Init(bool isTestMode);
    const ProductInfo* GetProduct(const std::string& productKey) const { return _productSet.Find(productKey); }

    void GetProductInfo(GetProductInfoCallback callback, const ProductIds& itemIds, const ProductIds& subsIds,
                        bool isTestMode);
    void Purchase(PurchaseCallback callback, const std::string& productId, const std::string& ticket,
                  const std::string& campain, const std::string& itemType, bool isTestMode);
    void CheckUnfinishedPayment(CheckUnfinishedPaymentCallback callback, bool isTestMode);

    // The store forgets an order, or all of them. What it has forgotten can never be sent to the server again.
    void ClearCache(const std::optional<std::string>& orderId);
    void ClearCacheAll();

    void LoadPaymentDataFromLocal();  // only the first call reads
    void SavePaymentDataToLocal() const;

private:
    static constexpr DeviceValue<std::string> PRODUCTS{"QORPaymentService_ProductInfo"};
    static constexpr DeviceValue<std::string> PURCHASES{"QORPaymentService_PurchaseInfo"};

    bool TakeProducts(const Json& result);
    std::optional<PurchaseInfo> TakePurchase(const Json& result);

    bool _isLoaded = false;
    ProductInfoSet _productSet;
    PurchaseInfoSet _purchaseSet;
};
