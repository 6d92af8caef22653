#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/Single.h"
#include "engine/values/EnumNames.h"
#include "payment/store/StoreRecords.h"

// Purchases in the store. The game server gives a ticket, the store sells the product with that ticket in its receipt,
// the game server accepts the receipt and grants the goods, and only then is the store told to forget the order. What
// was interrupted is still in the store. The next check for unfinished payments sends it again, and so does the next
// purchase: an open order for the same product takes its place, so that nobody pays twice.
// Screens buy through Checkout, which also knows the market without a store.
class PaymentManager {
public:
    enum class Campaign { normal, gift };

    // The id is 0 once a check for unfinished payments has run meanwhile. The code is the store's, else NO_ERROR_CODE.
    using PaymentCallback = std::function<void(bool isSuccess, int paymentId, int errorCode)>;
    // A success when the server has accepted at least one of the orders that were found.
    using UnfinishedPaymentCallback = std::function<void(bool isSuccess, int paymentCount)>;
    using ResultCallback = std::function<void(bool isSuccess)>;

    static constexpr int NO_ERROR_CODE = -1;
    static constexpr int STILL_OPEN = -2;  // it is paid already, and the server hasn't accepted it yet

    static PaymentManager& Instance() { return Single<PaymentManager>(); }
    static std::string marketType();  // "google"

    // Every callback may be empty. Each comes once, in a later frame; only the return to the title drops it.
    void Init();
    void Purchase(PaymentCallback callback, Campaign campaign, int paymentId, const std::string& productId, bool isSubs,
                  int giftTargetId);
    void CheckUnfinishedPayment(UnfinishedPaymentCallback callback);
    // Asks for the prices first. With the popup, a success comes when the player has read what has arrived; without it
    // LateOrders still has that. On the MyCard market it fails at once.
    void CheckUnfinishedPaymentWithGettingProductInfo(ResultCallback callback, bool usingSuccessPopup);

    void GetProductInfo(ResultCallback callback, const ProductIds& itemIds, const ProductIds& subsIds);
    const PurchaseInfo* GetSubsInfo(const std::string& subsId) const { return _purchaseSet.Find(subsId); }
    const ProductInfoSet& ProductSet() const { return _knownProducts; }  // both of the last answer that succeeded
    const PurchaseInfoSet& PurchaseSet() const { return _knownPurchases; }

    // A file that says whether a receipt is on its way to the server.
    static void BeginBuying();
    static void EndBuying();
    static bool Buying();

private:
    static constexpr int STEP_ASKED = 1, STEP_ACCEPTED = 2;  // of a purchase's footprints

    struct Buyer;  // a purchase under way
    struct Pass;   // a check that is sending what it found
    using PassCallback = std::function<void(const Pass& pass)>;

    void HandInOpenOrders(const std::shared_ptr<Buyer>& buyer);
    void RequestPaymentTicket(const std::shared_ptr<Buyer>& buyer);
    void OnResponsedPaymentTicket(const std::shared_ptr<Buyer>& buyer, bool isSuccess);
    void OnBought(const std::shared_ptr<Buyer>& buyer, const PurchaseInfo& purchase);
    void OnNotBought(const std::shared_ptr<Buyer>& buyer, int errorCode);
    void CompletedPurchase(const std::shared_ptr<Buyer>& buyer, bool isSuccess, int errorCode);

    void OnResponsedPurchase(const StoreOrder& order, bool isUnfinished, ResultCallback onAnswered);
    Json OptionalData(const std::string& productId) const;
    void OnServerAccept(const StoreOrder& order, bool isUnfinished);

    void SendOpenOrders(PassCallback callback);
    void BeginPass();
    void SendUnfinishedPaymentData(const std::shared_ptr<Pass>& pass);
    void CompletedUnfinishedPayment(Pass& pass);

    // Buyers and passes are owned by the callbacks that wait for them, so they end with a call that is dropped.
    std::weak_ptr<Buyer> _buyer;
    int _salesBegun = 0, _salesEnded = 0;                // purchases handed to the store, and answered by it
    std::weak_ptr<Pass> _pass;                           // one at a time, so that no order is sent twice
    bool _isListing = false;                             // the store has been asked what is open
    std::vector<PassCallback> _onHandedIn;               // wait for the next pass
    std::vector<ResultCallback> _onReceivedProductInfo;  // all wait for one answer of the store
    ProductInfoSet _knownProducts;
    PurchaseInfoSet _knownPurchases;
    PurchaseInfoSet _purchaseSet;  // of the last answer, also of a failed one
};

constexpr EnumNames NamesOf(PaymentManager::Campaign) { return MembersOf<PaymentManager::Campaign>(); }
