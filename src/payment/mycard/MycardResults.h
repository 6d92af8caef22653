#pragma once

#include <string>

// What MyCard says about a trade, read from its JSON texts. A text that it didn't send is empty. The codes "MBP..."
// are its reasons for a failure; the game treats them all alike.

// Whether the trade may be paid. The game server has asked for it.
struct AuthCodeResult {
    enum class EReturnCode { NONE, SUCCESS, MBP005, MBP098, MBP099 };

    explicit AuthCodeResult(const std::string& text);

    EReturnCode ReturnCode;
    std::string ReturnMsg;
    std::string AuthCode;  // a secret: never log it
    std::string TradeSeq;  // MyCard's number of the trade
    std::string JsonStr;
};

// How the payment screen ended.
struct SDKCodeResult {
    enum class EReturnCode { NONE, SUCCESS, MBP001, MBP002, MBP003, MBP004, MBP099 };

    explicit SDKCodeResult(const std::string& text);
    bool IsPaid() const { return ReturnCode == EReturnCode::SUCCESS && PayResult == "3"; }

    EReturnCode ReturnCode;
    std::string ReturnMsg, PayResult;
    std::string FacTradeSeq;  // the game's number of the trade: its payment ticket
    std::string PaymentType;
    float Amount;
    std::string Currency, MyCardTradeNo, MyCardType, PromoCode, SerialId;
    std::string JsonStr;
};
