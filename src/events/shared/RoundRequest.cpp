#include "events/shared/RoundRequest.h"

#include "events/shared/StagePoints.h"
#include "locale/ProjectExtensions.h"
#include "server/PopupNetworkUnavailable.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"

RoundRequest::RoundRequest(const Json& calls, float secondsUntilShown)
    : RoundRequest([&](const ServerCallback& answered) { StagePoints::Send(answered, calls); }, secondsUntilShown) {}

RoundRequest::RoundRequest(const std::function<void(const ServerCallback&)>& send, float secondsUntilShown) {
    const auto onAnswered = [state = _state](bool isSuccess) {
        state->hasSucceeded = isSuccess;
        state->answered.Signal();
    };
    send(SimpleLoading::ShowUntil(onAnswered, secondsUntilShown));
}

void RoundRequest::TellOffline() {
    PopupManager::Instance().Show<PopupNetworkUnavailable>(
        {{PopupNetworkUnavailable::EParam::S_DESCRIPTION, ProjectExtensions::Locale("RANKING_OFFLINE")}});
}
