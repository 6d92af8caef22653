#include "device/push/VellicorFcmExtension.h"

#include "engine/platform/Notifications.h"
#include "engine/values/Json.h"

namespace QorFcm {

void VellicorFcmExtension::Initialize(CompleteDelegate complete) {
    VellicorFcmHandler::Instance().initComplete = std::move(complete);
    _hasPlugin = true;
    request("INITIALIZE");
}

void VellicorFcmExtension::GetFcmToken(CompleteDelegate complete) const {
    Log::Info("[Vellicor] GetFcmToken!");
    if (!_hasPlugin) return;
    VellicorFcmHandler::Instance().getFcmTokenComplete = std::move(complete);
    request("GET_FCM_TOKEN");
}

void VellicorFcmExtension::request(const char* action) {
    Notifications::sendMessageToNative(
        Json::Object().Set("action", action).Write(),
        [](const std::string& answer) { VellicorFcmHandler::Instance().OnFcmResponseComplete(answer); },
        [](const std::string& error) { VellicorFcmHandler::Instance().OnFcmResponseError(error); });
}

}  // namespace QorFcm
