/*
 * Starts the crash tracing service and passes player details on to it once the start has
 * succeeded.
 */
#include "device/SoomlaTracebackHelper.h"

#include <utility>

#include "engine/platform/Traceback.h"

void SoomlaTracebackHelper::Initialize(const std::string& appKey, bool isTest, std::function<void(bool)> callback) {
    _initialized = false;
    _callback = std::move(callback);
    Traceback::Start(appKey, isTest, [](bool success) { Instance().onInitFinished(success); });
}

void SoomlaTracebackHelper::onInitFinished(bool success) {
    _initialized = success;
    // The member is emptied before the call, so the callback runs at most once per Initialize and
    // may itself call Initialize again.
    if (const auto callback = std::exchange(_callback, {})) callback(success);
}

void SoomlaTracebackHelper::ChangeUserId(const std::string& userId) const {
    if (_initialized) Traceback::ChangeUserId(userId);
}

void SoomlaTracebackHelper::SetRegisteredTime(const std::string& userId, const std::string& timeStamp) const {
    if (_initialized) Traceback::AddExtraUserId(userId + "_" + timeStamp);
}
