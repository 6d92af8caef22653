/*
 * Writes what it is told to the log; Start reports success through the main thread's queue,
 * depending only on whether the key is empty.
 */
#include "engine/platform/Traceback.h"

#include "engine/Log.h"
#include "engine/MainThread.h"

void Traceback::Start(const std::string& appKey, bool isTest, std::function<void(bool)> done) {
    Log::Info(isTest ? "[Traceback] starts in test mode" : "[Traceback] starts");
    MainThread::Post([done = std::move(done), hasKey = !appKey.empty()] { done(hasKey); });
}

void Traceback::ChangeUserId(const std::string& userId) { Log::Info("[Traceback] user " + userId); }
void Traceback::AddExtraUserId(const std::string& userId) { Log::Info("[Traceback] also known as " + userId); }
