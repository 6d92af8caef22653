#include "payment/Checkout.h"

#include <cmath>

#include "core/platform/QORCommon.h"
#include "core/platform/QorPaymentSettings.h"
#include "data/statics/Statics.h"
#include "data/statics/shop/MarketPrice.h"
#include "data/statics/shop/Payment.h"
#include "engine/Log.h"
#include "engine/platform/Store.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "payment/MycardManager.h"
#include "payment/PaymentManager.h"
#include "payment/PaymentService.h"
#include "payment/mycard/QorMycardSetting.h"
#include "payment/store/PaymentResponseHandler.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/SimplePopup.h"

namespace {

bool IsPaidByCard() { return QorPaymentSettings::Market() == QorPaymentSettings::MARKET::MYCARD; }

std::optional<float> CardPriceOf(const ServerStatics::Payment& payment) {
    const auto row = Statics::Instance().market_price.Get(payment.market_item_id());
    const float price = row ? row->GetMarketPrice(QorMycardSetting::CurrencyOfPlayer()) : -1;
    return price > 0 ? std::optional(price) : std::nullopt;
}

// "1,500", but "149.50"
std::string CardPriceText(float price) {
    return price == std::floor(price) ? Text::Format("{0:N0}", price) : Text::Format("{0:N2}", price);
}

}  // namespace

Checkout::Price Checkout::PriceOf(const ServerStatics::Payment& payment) {
    using ProjectExtensions::Locale;
    if (IsPaidByCard()) {
        const auto price = CardPriceOf(payment);
        return {price ? CardPriceText(*price) : "", Locale(QorMycardSetting::CurrencyOfPlayer() + "_CODE")};
    }
    const ProductInfo* product = PaymentService::Instance().GetProduct(payment.deployMarketItemId());
    if (!product || !QORCommon::CheckCurrentPriceCodeEanbled(QORCommon::priceCodes(), product->price_currency_code))
        return {Text::Format("{0:N2}", payment.price_US), payment.price_symbol};
    return {QORCommon::SeperatePriceString(product->price).number,
            Locale(Text::ToUpper(product->price_currency_code) + "_CODE_V2")};
}

void Checkout::Buy(const ServerStatics::Payment& payment, std::function<void(bool isBought)> onDone) {
    const auto finish = [waiting = SimpleLoading::Show(), onDone = std::move(onDone)](
                            bool isBought, int errorCode = PaymentManager::NO_ERROR_CODE) {
        waiting.Release();
        if (!isBought) PurchaseFailed(errorCode);
        if (onDone) onDone(isBought);
    };
    if (!IsPaidByCard())
        return PaymentManager::Instance().Purchase(
            [finish](bool isSuccess, int, int errorCode) { finish(isSuccess, errorCode); },
            PaymentManager::Campaign::normal, payment.id, payment.deployMarketItemId(), false, 0);

    const auto price = CardPriceOf(payment);
    if (!price) {
        Log::Error("[PAYMENT] market_price has no price in the player's currency for " + payment.market_item_id());
        return finish(false);
    }
    using EResult = MycardManager::EPurchaseResult;
    const auto onEnded = [finish](EResult result, int) {
        finish(result == EResult::SUCCESS,
               result == EResult::CANCELLED ? Store::CANCELLED : PaymentManager::NO_ERROR_CODE);
    };
    MycardManager::Instance().Purchase(onEnded, payment.id, ProjectExtensions::Locale(payment.name), *price);
}

void Checkout::PurchaseFailed(int errorCode) {
    if (errorCode == Store::CANCELLED) return;
    if (errorCode == PaymentManager::STILL_OPEN)
        return SimplePopup::Alert("POPUP_PAYMENT_STILL_OPEN_DESC", {}, "POPUP_PAYMENT_STILL_OPEN_TITLE", true);
    const auto lookForOrder = [errorCode] {
        if (errorCode != PaymentResponseHandler::ERROR_CODE_BAD_RESPONSE_RECEIVED) return;
        PaymentManager::Instance().CheckUnfinishedPaymentWithGettingProductInfo(SimpleLoading::ShowUntil([](bool) {}),
                                                                                true);
    };
    SimplePopup::Alert("POPUP_PAYMENT_FAIL_DESC", lookForOrder, "POPUP_PAYMENT_FAIL_TITLE", true,
                       PopupSimple::ESoundType::fail);
}
