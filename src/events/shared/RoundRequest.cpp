/*
 * Sends calls on construction and keeps the result in a state shared with the callback, on which
 * routines can wait.
 */
#include "events/shared/RoundRequest.h"

#include <utility>

#include "core/routines/Unasked.h"
#include "events/shared/StagePoints.h"
#include "locale/ProjectExtensions.h"
#include "server/OfflineNotice.h"
#include "ui/SimpleLoading.h"

RoundRequest::RoundRequest(const Json& calls, float secondsUntilShown)
    : RoundRequest([&](const ServerCallback& answered) { StagePoints::Send(answered, calls); }, secondsUntilShown) {}

RoundRequest::RoundRequest(const std::function<void(const ServerCallback&)>& send, float secondsUntilShown) {
    // Holds the state and not the request, which may be gone when the answer comes. The result is
    // set before the signal, so that a woken routine reads the right one.
    const auto onAnswered = [state = _state](bool isSuccess) {
        state->hasSucceeded = isSuccess;
        state->answered.Signal();
    };
    if (Unasked::IsNow()) send(onAnswered);
    else send(SimpleLoading::ShowUntil(onAnswered, secondsUntilShown));
}

void RoundRequest::TellOffline(std::function<void()> again) {
    const std::string text = again ? ProjectExtensions::Locale("RANKING_OFFLINE") : "";
    OfflineNotice::Tell(std::move(again), text);
}
