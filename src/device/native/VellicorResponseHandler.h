#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Single.h"
#include "engine/values/OrderedMap.h"

class Json;
enum class QorNativeAction;

// Takes the native plugin's answers to those who wait for them. An answer names only its action, so it ends every
// request of that action that is waiting. There is no time limit here: whoever needs one keeps their own.
class VellicorResponseHandler {
public:
    using CompleteDelegate = std::function<void(int status, const Json& result)>;  // -1 and none without a result
    using ErrorDelegate = std::function<void(int status, const std::string& message)>;

    static VellicorResponseHandler& Instance() { return Single<VellicorResponseHandler>(); }

    // Either kind of answer ends the wait, also when there is no delegate for it.
    void AddHandler(QorNativeAction action, CompleteDelegate complete, ErrorDelegate error = {}, bool once = true);

    void OnVellicorResponseComplete(const std::string& answer);  // {"action": NAME, "result": {"status": 0, ...}}
    void OnVellicorResponseError(const std::string& answer);  // {"action": NAME, "error": {"code": 1, "message": ""}}

    // Of the last answer that somebody was waiting for.
    int lastestStatus = 0;
    std::string lastestError;

private:
    struct ActionHandler {
        bool once;
        CompleteDelegate complete;
        ErrorDelegate error;
    };

    std::vector<ActionHandler> TakeHandlers(const std::string& action);

    OrderedMap<std::string, std::vector<ActionHandler>> _handlers;
};
