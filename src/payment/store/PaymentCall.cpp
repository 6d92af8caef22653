/*
 * Builds the JSON parameters for each kind of store request. The constructor writes the two fields
 * that all requests share, and the static builders add their own to it.
 */
#include "payment/store/PaymentCall.h"

PaymentCall::PaymentCall(PaymentAction action, bool isSandbox) : _action(action) {
    // The test mode is sent as the number 1 or 0.
    _param.Set("action", NameOf(action)).Set("testMode", isSandbox ? 1 : 0);
}

PaymentCall PaymentCall::Purchase(const std::string& itemId, const std::string& itemType, const std::string& extraData,
                                  bool isSandbox) {
    PaymentCall call(PaymentAction::PURCHASE, isSandbox);
    call._param.Set("itemId", itemId).Set("itemType", itemType).Set("extraData", extraData);
    return call;
}

PaymentCall PaymentCall::GetProductInfo(const ProductIds& itemIds, const ProductIds& subsIds, bool isSandbox) {
    PaymentCall call(PaymentAction::GET_PRODUCT_INFO, isSandbox);
    call.SetList("itemIds", itemIds);
    call.SetList("subsIds", subsIds);
    return call;
}

PaymentCall PaymentCall::ClearHistory(const std::string& orderId) {
    // No sandbox flag is given, so "testMode" is 0.
    PaymentCall call(PaymentAction::CLEAR_HISTORY);
    call._param.Set("orderId", orderId);
    return call;
}

void PaymentCall::SetList(const char* key, const ProductIds& ids) {
    // None leaves the key out altogether, while an empty list is still sent as [].
    if (!ids) return;
    Json list = Json::Array();
    for (const std::string& id : *ids) list.Add(id);
    _param.Set(key, list);
}
