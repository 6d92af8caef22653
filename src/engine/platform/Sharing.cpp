#include "engine/platform/Sharing.h"

#include "engine/MainThread.h"

void Sharing::Share(std::string, std::string, std::function<void(bool)> done) {
    MainThread::Post([done = std::move(done)] { done(false); });
}
