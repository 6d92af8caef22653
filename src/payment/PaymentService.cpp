/*
 * Passes shop requests to PaymentNativeExtension and turns the answers into records, which it
 * hands to the caller's callback. TakeProducts and TakePurchase read the answers, update the two
 * sets and save them whenever they change them. Init fills the sets from the device before the
 * store has answered, so GetProduct can find products remembered from the last start. The saved
 * texts are the records' own JSON, so loading uses the same AddStoreRecords as a store answer.
 */
#include "payment/PaymentService.h"

#include "core/logging/Secrets.h"
#include "engine/Log.h"
#include "engine/values/Text.h"
#include "payment/store/PaymentNativeExtension.h"

namespace {

// The product id is the key of the set, so an element without one can't be stored. It is logged
// masked and skipped, and the rest of the list still goes in.
template <class Record> void AddStoreRecords(OrderedMap<std::string, Record>& set, const Json& elements) {
    for (const Json element : elements.Items()) {
        const Record record(element);
        if (record.productId.empty()) Log::Info(Secrets::Mask(element.Write()));
        else set.Set(record.productId, record);
    }
}

// The records' texts are joined without being parsed again, giving for example
// [{"productId":"a"},{"productId":"b"}]. This needs each record to have been built from a JSON
// element, since one built by default has an empty text.
template <class Record> std::string StoreRecordsText(const OrderedMap<std::string, Record>& set) {
    std::vector<std::string> elements;
    for (const auto& [id, record] : set) elements.push_back(record.GetJsonString());
    return "[" + Text::Join(elements, ",") + "]";
}

// The store sends a single order without a list around it.
std::vector<UnfinishedPayment> UnfinishedPaymentsIn(const Json& purchaseInfo) {
    if (purchaseInfo.IsObject()) return {UnfinishedPayment(purchaseInfo)};
    std::vector<UnfinishedPayment> list;
    for (const Json element : purchaseInfo.Items()) list.emplace_back(element);
    return list;
}

}  // namespace

void PaymentService::Init(bool isTestMode) {
    // The empty delegate means that nobody is told how the initialisation ended.
    PaymentNativeExtension::Instance().Initialize({}, isTestMode);
    LoadPaymentDataFromLocal();
}

void PaymentService::GetProductInfo(GetProductInfoCallback callback, const ProductIds& itemIds,
                                    const ProductIds& subsIds, bool isTestMode) {
    // A failed request arrives here too, with the error object as the result. It has no
    // "productInfo", so the callback gets false along with the sets as they were.
    const auto onAnswered = [this, callback](const std::string&, const Json& result) {
        Log::Info(result ? Secrets::Mask(result.Write()) : "NULL");
        const bool isSuccess = TakeProducts(result);
        if (callback) callback(isSuccess, _productSet, _purchaseSet);
    };
    PaymentNativeExtension::Instance().GetProductInfo(itemIds, subsIds, onAnswered, isTestMode);
}

bool PaymentService::TakeProducts(const Json& result) {
    // Leaving before the sets are touched keeps the remembered products when the store fails.
    if (!result.Has("productInfo")) return false;
    AddStoreRecords(_productSet, result["productInfo"]);
    // Products are added to those already known, but purchases are replaced: a subscription that
    // the store no longer lists must not stay. Without the key the remembered purchases are kept.
    if (result.Has("purchaseInfo")) {
        _purchaseSet.Clear();
        AddStoreRecords(_purchaseSet, result["purchaseInfo"]);
    }
    SavePaymentDataToLocal();
    return true;
}

void PaymentService::Purchase(PurchaseCallback callback, const std::string& productId, const std::string& ticket,
                              const std::string& campain, const std::string& itemType, bool isTestMode) {
    const auto onSold = [this, callback](const std::string&, const Json& result) {
        const std::optional<PurchaseInfo> purchase = TakePurchase(result);
        // The pointer leads to a local value and is valid only while the callback runs. Code 0
        // goes with a purchase, -1 with an answer that couldn't be read as one.
        if (callback) callback(purchase.has_value(), purchase ? &*purchase : nullptr, purchase ? 0 : -1);
    };
    const auto onFailed = [callback](const std::string&, const std::string&, int errorCode) {
        if (callback) callback(false, nullptr, errorCode);
    };
    // StoreOrder::ReadPayload splits this text at the semicolons, so "T1;C1;subs" comes back as
    // ticket T1, campain C1 and type subs. A semicolon inside the ticket or campain would shift
    // the parts.
    const std::string payload = Text::Format("{0};{1};{2}", ticket, campain, itemType);
    PaymentNativeExtension::Instance().Purchase(productId, itemType, payload, onSold, onFailed, isTestMode);
}

std::optional<PurchaseInfo> PaymentService::TakePurchase(const Json& result) {
    PurchaseInfo purchase(result["purchaseInfo"]);
    // ReadPayload sets campain only if the payload had at least two parts, so this tells whether
    // the payload could be read.
    if (!purchase.campain) return std::nullopt;
    // Any type other than "inapp" is remembered as a subscription. An in-app purchase is only
    // returned to the caller and never enters the set.
    if (purchase.itemType != IN_APP) {
        purchase.autoRenewing = true;
        _purchaseSet.Set(purchase.productId, purchase);
        SavePaymentDataToLocal();
    }
    return purchase;
}

void PaymentService::CheckUnfinishedPayment(CheckUnfinishedPaymentCallback callback, bool isTestMode) {
    const auto onAnswered = [callback](const std::string&, const Json& result) {
        Log::Info("CheckUnfinishedPayment" + (result ? Secrets::Mask(result.Write()) : "null"));
        const std::vector<UnfinishedPayment> list = UnfinishedPaymentsIn(result["purchaseInfo"]);
        // The flag tells whether there is an order to deliver, so an empty list is reported as
        // false.
        if (callback) callback(!list.empty(), list);
    };
    PaymentNativeExtension::Instance().CheckUnfinishedPayment(onAnswered, isTestMode);
}

void PaymentService::ClearCache(const std::optional<std::string>& orderId) {
    PaymentNativeExtension::Instance().ClearCache(orderId);
}

void PaymentService::ClearCacheAll() { PaymentNativeExtension::Instance().ClearCacheAll(); }

void PaymentService::LoadPaymentDataFromLocal() {
    // The flag is set before reading, so later calls return at once and can't put saved records
    // over newer ones from the store.
    if (std::exchange(_isLoaded, true)) return;
    AddStoreRecords(_productSet, Json::Parse(PRODUCTS.Get("[]")));
    AddStoreRecords(_purchaseSet, Json::Parse(PURCHASES.Get("[]")));
}

void PaymentService::SavePaymentDataToLocal() const {
    PRODUCTS.Set(StoreRecordsText(_productSet));
    PURCHASES.Set(StoreRecordsText(_purchaseSet));
}
