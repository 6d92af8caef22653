#pragma once

#include <functional>
#include <string>

namespace ServerStatics {
struct Payment;
}

// What every screen that sells for real money needs, whichever market this build is for. The screen asks for the
// player's consent first, and opens PopupPaymentSuccess itself.
//
//   Checkout::Buy(*payment, [](bool isBought) {
//       if (isBought) PopupManager::Instance().Show<PopupPaymentSuccess>();
//   });
namespace Checkout {

struct Price {
    std::string number;    // "4.99"; empty when the product has no price here, and can't be bought
    std::string currency;  // "$", as the player reads it
};
Price PriceOf(const ServerStatics::Payment& payment);

// Blocks the screen until the goods are in the model or the purchase has failed; then calls back, once. A failure has
// opened its alert by then, unless the player has cancelled the payment. What they have paid for this product before,
// and not got yet, is handed in instead of paying again.
void Buy(const ServerStatics::Payment& payment, std::function<void(bool isBought)> onDone);

// That alert. Nothing is said of a payment that the player has cancelled. When the store couldn't tell whether the
// player has paid, closing it looks for the order.
void PurchaseFailed(int errorCode);

}  // namespace Checkout
