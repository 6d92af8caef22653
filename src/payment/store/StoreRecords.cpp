/*
 * Reads products and orders out of the store's JSON. Each record also keeps the element's whole
 * text, from which a saved record can be built again. The two kinds of order differ in where their
 * fields lie, but both get ticket and campain through ReadPayload.
 */
#include "payment/store/StoreRecords.h"

#include "engine/values/Text.h"

// Keeps a value that wasn't sent apart from an empty one.
static std::optional<std::string> TextIfSent(const Json& value) {
    return value ? std::optional(value.AsText()) : std::nullopt;
}

ProductInfo::ProductInfo(const Json& element)
    : productId(element["productId"].AsText()),
      type(element["type"].AsText()),
      price(element["price"].AsText()),
      price_currency_code(element["price_currency_code"].AsText()),
      title(element["title"].AsText()),
      description(element["description"].AsText()),
      _jsonString(element.Write()) {}

// "T1;C1;subs" sets ticket T1 and campain C1 and returns "subs". With fewer than two parts campain
// stays unset, which PaymentService::TakePurchase takes as a failure.
std::string StoreOrder::ReadPayload(const Json& payload) {
    const std::vector<std::string> parts = Text::Split(payload.View(), ';');
    if (parts.size() < 2) return "";
    ticket = parts[0];
    campain = parts[1];
    return parts.size() > 2 ? parts[2] : "";
}

PurchaseInfo::PurchaseInfo(const Json& element) {
    _jsonString = element.Write();
    order_id = TextIfSent(element["orderId"]);
    signature = element["signature"].AsText();

    // The order's fields lie either under "purchaseData" or directly in the element; "orderId" and
    // "signature" are read from the element in both cases.
    const bool isNested = element.Has("purchaseData");
    const Json data = isNested ? element["purchaseData"] : element;
    packageName = data["packageName"].AsText();
    productId = data["productId"].AsText();
    purchaseTime = data["purchaseTime"].AsDouble();
    // The number is the position in State: 0 is purchased, 1 canceled, 2 refunded.
    purchaseState = State(data["purchaseState"].AsInt());
    purchaseToken = data["purchaseToken"].AsText();
    autoRenewing = data["autoRenewing"].AsBool();
    itemType = ReadPayload(data["developerPayload"]);

    if (element.Has("signedData")) signed_data = element["signedData"].AsText();
    else if (isNested) signed_data = data.Write();
}

UnfinishedPayment::UnfinishedPayment(const Json& element) {
    if (!element) return;
    _jsonString = element.Write();
    signature = element["signature"].AsText();
    signed_data = element["signedData"].AsText();

    // The product and payload are taken from inside the signed text, not from the element around
    // it.
    const Json data = Json::Parse(signed_data);
    // The signed text's order id goes before the one outside it.
    order_id = TextIfSent(data.Has("orderId") ? data["orderId"] : element["orderId"]);
    productId = data["productId"].AsText();
    ReadPayload(data["developerPayload"]);
}
