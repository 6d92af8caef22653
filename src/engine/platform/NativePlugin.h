#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/values/Json.h"

// Does on this machine what the native plugin does on a phone. A call is a flat JSON text that names its "action"; the
// answer comes in a later frame. Every permission is granted, and an alert goes to the log and counts as confirmed.
namespace NativePlugin {

using Receiver = std::function<void(const std::string& answer)>;
void createInstance(Receiver onCompleted, Receiver onError);
void sendMessageToNative(const std::string& call);
void LookAtNetwork();  // sends CHANGED_NETWORK_STATUS when that has changed since INITIALIZE or the last look

// Answered at once.
std::string getNetworkStatus();
inline int getPermissionGrantStatus(const std::string& /*permission*/) { return 0; }
inline std::string getAllPermissions() { return ""; }
inline bool isAppInstalled(const std::string& /*package*/) { return true; }
inline void showAppDetail() {}

// Other outcomes, for tests. Each holds until the next one for that action.
void Refuse(const std::string& action, int code, const std::string& message);
void StaySilent(const std::string& action);
void AnswerWith(const std::string& action, const Json& result);
void AnswerAsUsual(const std::string& action);
std::optional<std::string> LastCall(const std::string& action);  // nullopt when it was never called

}  // namespace NativePlugin
