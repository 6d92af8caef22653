#pragma once

#include <functional>
#include <string>

#include "engine/Single.h"

// The service that traces crashes back to a player. What it is told before it has started is dropped.
class SoomlaTracebackHelper {
public:
    static SoomlaTracebackHelper& Instance() { return Single<SoomlaTracebackHelper>(); }

    void Initialize(const std::string& appKey, bool isTest, std::function<void(bool isSuccess)> callback = {});
    void ChangeUserId(const std::string& userId) const;
    void SetRegisteredTime(const std::string& userId, const std::string& timeStamp) const;

private:
    void onInitFinished(bool success);

    std::function<void(bool)> _callback;
    bool _initialized = false;
};
