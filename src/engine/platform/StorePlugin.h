#pragma once

#include <functional>
#include <string>

// Does with this machine's Store what the payment plugins do on a phone. Every answer comes in a later frame.
namespace StorePlugin {

using Receiver = std::function<void(const std::string& answer)>;

// A call is a JSON text that names its "action". It is answered with {"action", "result"} or {"action", "error"}.
void sendPaymentMessageToNative(const std::string& call, Receiver onCompleted, Receiver onError);

// The card company's screen.
void StartPayment(const std::string& authCode, bool isTestServer, Receiver onCompleted, Receiver onCancelled);

}  // namespace StorePlugin
