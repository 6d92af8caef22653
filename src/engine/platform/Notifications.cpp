#include "engine/platform/Notifications.h"

#include "engine/MainThread.h"

void Notifications::FindPushToken(std::function<void(std::string)> done) {
    MainThread::Post([done = std::move(done)] { done(""); });
}

void Notifications::Plan(int, int, std::string, std::string) {}
void Notifications::Cancel(int) {}
void Notifications::CancelAll() {}
