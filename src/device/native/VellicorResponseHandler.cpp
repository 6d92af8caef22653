#include "device/native/VellicorResponseHandler.h"

#include "device/native/QorNativeCall.h"
#include "engine/Guard.h"

void VellicorResponseHandler::AddHandler(QorNativeAction action, CompleteDelegate complete, ErrorDelegate error,
                                         bool once) {
    _handlers[std::string(NameOf(action))].push_back({once, std::move(complete), std::move(error)});
}

// Before any of them runs, so that a handler that asks again waits for the next answer.
std::vector<VellicorResponseHandler::ActionHandler> VellicorResponseHandler::TakeHandlers(const std::string& action) {
    const auto waiting = _handlers.Get(action);
    if (!waiting.empty()) std::erase_if(_handlers[action], [](const ActionHandler& handler) { return handler.once; });
    return waiting;
}

void VellicorResponseHandler::OnVellicorResponseComplete(const std::string& answer) {
    const Json read = Json::Parse(answer), result = read["result"];
    const int status = result ? result["status"].AsInt() : -1;
    for (const ActionHandler& handler : TakeHandlers(read["action"].AsText())) {
        lastestStatus = status;
        lastestError.clear();
        if (handler.complete) Guarded("an answer of the native plugin", [&] { handler.complete(status, result); });
    }
}

void VellicorResponseHandler::OnVellicorResponseError(const std::string& answer) {
    const Json read = Json::Parse(answer), error = read["error"];
    const int status = error ? error["code"].AsInt() : -1;
    const std::string message = error["message"].AsText();
    for (const ActionHandler& handler : TakeHandlers(read["action"].AsText())) {
        lastestStatus = status;
        lastestError = message;
        if (handler.error) Guarded("an error of the native plugin", [&] { handler.error(status, message); });
    }
}
