#pragma once

#include <functional>
#include <string>

#include "core/objects/Singleton.h"

class Json;

namespace QorFcm {

// Hands the answers of the push plugin to whoever asked last. An error is only logged: the callback goes on waiting.
class VellicorFcmHandler : public Singleton<VellicorFcmHandler> {
public:
    using CompleteDelegate = std::function<void(const std::string& status, const Json& result)>;

    CompleteDelegate initComplete, getFcmTokenComplete;  // each is called once

    void OnFcmResponseComplete(const std::string& inRAW);
    void OnFcmResponseError(const std::string& error);

protected:
    void Awake() override { gameObject->name = "VellicorFcmHandler"; }
};

}  // namespace QorFcm
