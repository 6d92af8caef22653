#pragma once

#include <functional>
#include <string>

#include "engine/Single.h"

// The service that traces crashes back to a player.
// Not built: error reports
class SoomlaTracebackHelper {
public:
    static SoomlaTracebackHelper& Instance() { return Single<SoomlaTracebackHelper>(); }

    void Initialize(const std::string& /*appKey*/, bool /*isTest*/, std::function<void(bool isSuccess)> callback = {}) {
        if (callback) callback(false);
    }
    void ChangeUserId(const std::string& /*userId*/) {}
    void SetRegisteredTime(const std::string& /*userId*/, const std::string& /*timeStamp*/) {}
};
