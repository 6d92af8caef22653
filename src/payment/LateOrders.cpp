/*
 * Gathers the names and row ids of goods that came late and tells the player of them in one alert,
 * whose callback then refreshes the goods and publishes the ids.
 */
#include "payment/LateOrders.h"

#include <algorithm>
#include <utility>

#include "data/statics/shop/Payment.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "payment/BoughtGoods.h"
#include "ui/popup/SimplePopup.h"

void LateOrders::Add(const ServerStatics::Payment* payment) {
    // For a null payment an empty name is kept, so that IsEmpty turns false and the alert still
    // opens, though it can't name the product.
    _names.push_back(payment ? ProjectExtensions::Locale(payment->name) : "");
    if (payment) _payments.push_back(payment->id);
}

void LateOrders::Tell(std::function<void()> onRead) {
    auto names = std::exchange(_names, {});
    if (names.empty()) {
        if (onRead) onRead();
        return;
    }
    std::erase(names, "");
    std::string text = ProjectExtensions::Locale("E_PAYMENT_VALIDATION");
    if (!names.empty()) text += "\n\n" + Text::Join(names, ", ");
    const auto renew = [payments = std::exchange(_payments, {}), onRead = std::move(onRead)] {
        BoughtGoods::See();
        MessageBroker::Publish(MessageLateOrders{payments});
        if (onRead) onRead();
    };
    SimplePopup::Alert(text, renew, {}, true);
}
