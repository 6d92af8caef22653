#include "device/push/VellicorFcmHandler.h"

#include <utility>

#include "engine/values/Json.h"
#include "engine/values/Text.h"

void QorFcm::VellicorFcmHandler::OnFcmResponseComplete(const std::string& inRAW) {
    const Json answer = Json::Parse(inRAW);
    const std::string action = answer["action"].AsText();
    CompleteDelegate complete;
    if (action == "INITIALIZE") complete = std::exchange(initComplete, {});
    if (action == "GET_FCM_TOKEN") complete = std::exchange(getFcmTokenComplete, {});
    if (complete) complete(answer["result"]["status"].AsText(), answer["result"]);
}

void QorFcm::VellicorFcmHandler::OnFcmResponseError(const std::string& error) {
    const Json answer = Json::Parse(error);
    Log::Info(Text::Format("{0} : {1} : {2}", answer["error"]["status"].AsText(), answer["error"]["msg"].AsText(),
                           answer["action"].AsText()));
}
