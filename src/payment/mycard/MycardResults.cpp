/*
 * Reads MyCard's two kinds of JSON text into plain fields and keeps each text unchanged in
 * JsonStr. Both constructors turn the return code into their own enumeration through ReturnCodeOf.
 * The keys differ in case: "ReturnCode" in one text, "returnCode" in the other.
 */
#include "payment/mycard/MycardResults.h"

#include <algorithm>

#include "engine/values/Json.h"

// The names are in the order of the enumeration, which begins with NONE and SUCCESS.
template <class E> static E ReturnCodeOf(const Json& code, std::initializer_list<std::string_view> names) {
    if (code.View() == "1") return E::SUCCESS;
    const auto found = std::ranges::find(names, code.View());
    // The position becomes the enumeration value: in AuthCodeResult "MBP098" is at 3, which is
    // MBP098. A code not in the list becomes NONE, which is no success.
    return found == names.end() ? E::NONE : E(found - names.begin());
}

AuthCodeResult::AuthCodeResult(const std::string& text) : JsonStr(text) {
    const Json json = Json::Parse(text);
    ReturnCode = ReturnCodeOf<EReturnCode>(json["ReturnCode"], {"NONE", "SUCCESS", "MBP005", "MBP098", "MBP099"});
    ReturnMsg = json["ReturnMsg"].AsText();
    AuthCode = json["AuthCode"].AsText();
    TradeSeq = json["TradeSeq"].AsText();
}

SDKCodeResult::SDKCodeResult(const std::string& text) : JsonStr(text) {
    const Json json = Json::Parse(text);
    // MBP099 is 6 here but 4 in AuthCodeResult, so the lists can't be shared.
    ReturnCode = ReturnCodeOf<EReturnCode>(json["returnCode"],
                                           {"NONE", "SUCCESS", "MBP001", "MBP002", "MBP003", "MBP004", "MBP099"});
    ReturnMsg = json["returnMsg"].AsText();
    PayResult = json["payResult"].AsText();
    FacTradeSeq = json["facTradeSeq"].AsText();
    PaymentType = json["paymentType"].AsText();
    Amount = json["amount"].AsFloat();
    Currency = json["currency"].AsText();
    MyCardTradeNo = json["myCardTradeNo"].AsText();
    MyCardType = json["myCardType"].AsText();
    PromoCode = json["promoCode"].AsText();
    SerialId = json["serialId"].AsText();
}
